#include "MainView/LaunchAd/LaunchAdRequest.h"
#include "MainView/LaunchAd/LaunchADDataManager.h"
#include "StatisticsModel/ADStatistics.h"
#include "platform/Clock.h"
#include "platform/NotificationCenter.h"

constexpr int launchAdSlot = 102813;

void LaunchAdRequest::startLaunchAdRequest()
{
    const OperationPtr operation = AppLaunchAd::buildOperation(this, launchAdSlot, {}, 0);
    m_request.start(operation);
    m_adRequestDate = Clock::now();
    m_adRequestUrl = operation->tag;
}

static QString launchAdFailureCode(const HttpResponse &response)
{
    if (response.status == 0)
        return QStringLiteral("50.100001");
    if (response.status != 200)
        return QStringLiteral("50.100%1").arg(response.status);
    return response.body.isEmpty() ? QStringLiteral("50.100004") : QStringLiteral("50.100010");
}

void LaunchAdRequest::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object,
                                            const Error &error)
{
    if (!m_request.accepts(sender))
        return;
    const auto reply = record<AppLaunchAd>(object);
    if (!reply || error)
        return fail(launchAdFailureCode(sender->response()), error.description);
    if (integer(reply->err_code) != 200)
        return fail(QStringLiteral("50.100010"), QString::number(integer(reply->err_code)) + u'_' + text(reply->err_msg));
    launchAd = reply;
    if (const auto ad = reply->dataRecord(); ad && integer(ad->type) == 1) {
        launchAdUrlString = text(ad->url);
        if (!launchAdUrlString.isEmpty())
            LaunchADDataManager::shareInstance().saveLaucnADData(ad->cacheDictionary());
    }
    postADMonitorWithResult(QStringLiteral("0"));
}

void LaunchAdRequest::fail(const QString &code, const QString &message)
{
    postADMonitorWithResult(QStringLiteral("1"));
    LaunchADDataManager::postADExceptionWithErrorCode(code, message, m_adRequestUrl);
}

void LaunchAdRequest::postADMonitorWithResult(const QString &result)
{
    if (result == QLatin1String("0"))
        isLaunchAdRequestSuccess = true;
    const auto report = std::make_shared<ADMonitorStatisticsData>();
    report->rs = result;
    report->req = m_adRequestUrl;
    report->td = QString::number((Clock::now() - m_adRequestDate) * 1000, 'f', 0);
    report->b = LaunchADDataManager::position;
    report->s = QString::number(launchAdSlot);
    postADMonitorRecord(report);
    NotificationCenter::post(QStringLiteral("ADLoadFinished"));
}
