#include "MainView/LaunchAd/LaunchAdRequest.h"
#include "MainView/LaunchAd/LaunchADDataManager.h"
#include "StatisticsModel/ADStatistics.h"
#include "platform/Clock.h"
#include "platform/NotificationCenter.h"

constexpr int launchAdSlot = 102813;

static QString launchAdFailureCode(const HttpResponse &response)
{
    if (response.status == 0)
        return QStringLiteral("50.100001");
    if (response.status != 200)
        return QStringLiteral("50.100%1").arg(response.status);
    return response.body.isEmpty() ? QStringLiteral("50.100004") : QStringLiteral("50.100010");
}

void LaunchAdRequest::startLaunchAdRequest()
{
    const OperationPtr operation = AppLaunchAd::buildOperation(launchAdSlot, {}, 0);
    m_adRequestDate = Clock::now();
    m_adRequestUrl = operation->tag;
    m_request.ask(operation, [this](const auto &reply) { adArrived(reply); }, [this](const NoAnswer &why) {
        if (why.refusal)
            fail(QStringLiteral("50.100010"), QString::number(why.code()) + u'_' + why.message);
        else
            fail(launchAdFailureCode(m_request.operation()->response()), why.error.description);
    });
}

void LaunchAdRequest::adArrived(const std::shared_ptr<AppLaunchAd> &reply)
{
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
