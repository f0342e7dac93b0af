#include "StatisticsModel/FailureReport.h"
#include "BaseKit/DeviceInfo.h"
#include "BaseKit/Value.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "StatisticsModel/Collector.h"
#include "platform/Bundle.h"
#include "platform/Clock.h"
#include "platform/Http.h"

QUrl FailureReport::collector(const QString &base)
{
    const QUrl server(base.isEmpty() ? Collector::url(Collector::FailureRecord) : base);
    return HttpManager(server).resolved(QStringLiteral("data.cgi"));
}

QVariantMap FailureReport::commonFields()
{
    const QString model = DeviceInfo::getDeviceModel();
    return {
        {QStringLiteral("manufacturers"), QStringLiteral("Apple")},
        {QStringLiteral("model"), model},
        {QStringLiteral("apk_version"),
         QStringLiteral("zoderi_%1_%2").arg(model == u"iPad" ? model : QStringLiteral("iPhone"), Bundle::shortVersion())},
        {QStringLiteral("system_version"), Device::systemVersion()},
        {QStringLiteral("mac"), Device::installationId()},
        {QStringLiteral("platform"), QStringLiteral("mobile")},
        {QStringLiteral("data_type"), QStringLiteral("error")},
        {QStringLiteral("os"), QStringLiteral("iOS")},
    };
}

QVariantMap FailureReport::fields(const QVariantMap &common, const QVariantMap &failure)
{
    QVariantMap all = common;
    const QString code = QStringLiteral("error_code"), detail = QStringLiteral("error_detail");
    if (failure.contains(code))
        all.insert(code, failure[code]);
    if (failure.contains(detail))                       // as it would stand in an address
        all.insert(detail, QString::fromLatin1(QUrl::toPercentEncoding(text(failure[detail]), "!$&'()*+,/:;=?@")));
    all.insert(QStringLiteral("error_time"), Clock::dateTime().toString(QStringLiteral("yyyy-MM-dd HH:mm:ss")));
    all.insert(QStringLiteral("network"), RIVONetworkManager::currentReachabilityStatus());
    return all;
}
