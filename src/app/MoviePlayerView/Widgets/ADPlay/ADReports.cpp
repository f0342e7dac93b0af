#include "MoviePlayerView/Widgets/ADPlay/ADReports.h"
#include "BaseKit/Addresses.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "platform/Clock.h"

static const QString reportedPlace = QStringLiteral("4580");

static QVariantList addresses(const QList<Url> &urls) { return {urls.begin(), urls.end()}; }

template<class Ads>
static void addImpressions(const Ads &ads, QVariantList &impressions)
{
    for (const auto &ad : ads)
        impressions += addresses(ad->impressionURLs);
}

void ADReports::begin(qint64 videoID, qint64 collection, const QString &requestUrl)
{
    m_videoID = videoID;
    collectionId = collection;
    currentTime = 0;
    bufferCount = 0;
    m_requestUrl = requestUrl;
    m_startTime = Clock::now();
    m_info = {};
    setMidRoll(false);
}

QVariantMap ADReports::buildPostDict(int index) const
{
    return {{QStringLiteral("v"), QString::number(m_videoID)},
            {QStringLiteral("ci"), QString::number(collectionId)},
            {QStringLiteral("o"), QString::number(index + 1)}};
}

void ADReports::postADMonitorWithResult(const QString &result, const DVVideoAdServingTemplate *found) const
{
    const auto report = std::make_shared<ADMonitorStatisticsData>();
    report->rs = result;
    report->req = m_requestUrl;
    report->td = QString::number((Clock::now() - m_startTime) * 1000, 'f', 0);
    report->b = reportedPlace;
    report->v = QString::number(m_videoID);
    report->ci = QString::number(collectionId);
    if (found) {
        QVariantList impressions;
        for (const auto &ads : {found->ads, found->midAds, found->endAds, found->imageAds})
            addImpressions(ads, impressions);
        report->setAdListWithArray(impressions);
    }
    postADMonitorRecord(report);
}

template<class Report>
std::shared_ptr<Report> ADReports::reportOn(int index, const Ad &ad) const
{
    const auto report = std::make_shared<Report>();
    report->b = reportedPlace;
    report->v = QString::number(m_videoID);
    report->ci = QString::number(collectionId);
    report->ct = QString::number(currentTime * 1000);
    report->o = index > 0 ? QString::number(index) : QStringLiteral("");
    if (ad)
        report->setAdListWithArray(addresses(ad->impressionURLs));
    return report;
}

void ADReports::postADEvent(const QString &event, int index, const Ad &ad) const
{
    const auto report = reportOn<ADEventStatisticsData>(index, ad);
    report->e = event;
    postADMonitorRecord(report);
}

void ADReports::postADException(const QString &code, const QString &message, const QString &url, int index, const Ad &ad) const
{
    const auto report = reportOn<ADExceptionStatisticsData>(index, ad);
    report->code = code;
    report->errorMsg = message;
    report->url = url;
    postADMonitorRecord(report);
}

void ADReports::postPlayQuality(const QString &event, const QString &status, const QUrl &url, const QString &errorCode,
                                const QString &ex)
{
    OrvoStatisticsConn::buildPlayQualityWithDic({
        {"t", "4"}, {"s", event}, {"f", status}, {"e", errorCode}, {"si", ""}, {"h", url.host()}, {"l", pathAndQuery(url, false)},
        {"ex", ex}, {"n", ""}, {"a", "0"}, {"b", "1"}, {"pt", "3"}, {"z", "1"},
    });
}

void ADReports::postPlayCaton(
    const QString &type, const QUrl &url, double position, const QString &error, const QString &ex) const
{
    OrvoStatisticsConn::buildPlayCatonWithDic({
        {"t", "4"}, {"h", url.host()}, {"l", pathAndQuery(url, false)}, {"b", "1"}, {"ex", ex}, {"r", type},
        {"o", QString::number(qint64(position) * 1000)}, {"e", error}, {"f", QString::number(bufferCount)},
    });
}

void ADReports::postPlayEvent(const QString &type) { OrvoStatisticsConn::buildPlayEventWithAct(QStringLiteral("ad"), type, 1); }

void ADReports::count(Counter counter)
{
    QVariant *const counters[] = {
        &m_counters.start, &m_counters.cp0, &m_counters.cp1, &m_counters.cp2, &m_counters.cp3, &m_counters.error};
    *counters[counter] = counters[counter]->toInt() + 1;
}

void ADReports::postADPlayEvent()
{
    int all = 0;
    for (const QVariant &counter :
        {m_counters.start, m_counters.cp0, m_counters.cp1, m_counters.cp2, m_counters.cp3, m_counters.error})
        all += counter.toInt();
    if (all == 0)
        return;
    OrvoStatisticsConn::postADPlayEventWithDic(m_counters.getDictionaryParams());
    m_counters.clearEvent();
}

void ADReports::setAds(const DVVideoAdServingTemplate &found)
{
    QString durations;
    for (const auto &ad : found.ads)
        durations += QString::number(qint64(ad->duration)) + u',';
    m_info.adnum = int(found.ads.size());
    m_info.adstime = durations;
}

void ADReports::postADQuit(int index, qint64 secondsPlayed)
{
    m_info.apit = int(Clock::now() - m_startTime);
    m_info.adno = index;
    m_info.adtt = secondsPlayed;
    OrvoStatisticsConn::postADData(m_info, true);
}
