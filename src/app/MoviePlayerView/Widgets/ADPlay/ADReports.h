#pragma once
#include "StatisticsModel/ADStatistics.h"
#include "StatisticsModel/OrvoStatisticsData.h"
#include "Vast/DVVideoAdServingTemplate.h"

// What the statistics hear of the ads of one video. The ads' own servers hear of them from the ads (DVVideoAd).
class ADReports
{
public:
    using Ad = std::shared_ptr<const DVInlineVideoAd>;

    void begin(qint64 videoID, qint64 collectionId, const QString &requestUrl);
    qint64 videoID() const { return m_videoID; }
    qint64 collectionId = 0;
    qint64 currentTime = 0;                             // where the film is, in seconds
    int bufferCount = 0;                                // stalls of the ad that plays

    QVariantMap buildPostDict(int index) const;         // what the ads' own reports of failures say of the video

    // A request has led to ads ("0") or not ("1"); `found` has them.
    void postADMonitorWithResult(const QString &result, const DVVideoAdServingTemplate *found) const;
    void postADEvent(const QString &event, int index, const Ad &ad) const;
    void postADException(const QString &code, const QString &message, const QString &url, int index, const Ad &ad) const;

    static void postPlayQuality(const QString &event, const QString &status, const QUrl &url, const QString &errorCode = {},
                                const QString &ex = {});
    void postPlayCaton(
        const QString &type, const QUrl &url, double position, const QString &error = {}, const QString &ex = {}) const;
    static void postPlayEvent(const QString &type);

    // Counters of a break: started, played to the end, left, skipped for stalling, broken off, not playable.
    enum Counter { Start, Complete, Left, Stalled, Broken, Error };
    void count(Counter counter);
    void setMidRoll(bool midRoll) { m_counters.adtype = int(midRoll); }
    void postADPlayEvent();                             // and begins anew; nothing when nothing was counted

    void setAds(const DVVideoAdServingTemplate &found); // those before the film
    bool hasAds() const { return integer(m_info.adnum) != 0; }
    void postADQuit(int index, qint64 secondsPlayed);

private:
    template<class Report> std::shared_ptr<Report> reportOn(int index, const Ad &ad) const;    // counted from 1

    qint64 m_videoID = 0;
    QString m_requestUrl;
    double m_startTime = 0;
    ADPlayEventStatisticsData m_counters;
    OrvoADInfo m_info;
};
