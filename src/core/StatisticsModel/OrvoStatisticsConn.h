#pragma once
#include "StatisticsModel/OrvoStatisticsData.h"
#include "StatisticsModel/SearchReportData.h"
#include <functional>

// Reports: each call adds what its collector expects and hands the parameters to the statistics engine, which sends them.
// None fails towards its caller, and whatever is missing goes out as a default.
class OrvoStatisticsConn
{
public:
    static QVariantMap getCommDictionary();             // time, device and user
    static QString getAppVersion();                     // "zoderi-iphone-5.0.1", and ".1" with peer-to-peer on

    // Filled by the player kit.
    static inline std::function<bool()> isP2PEnabled = [] { return false; };

    // Plays. `dic` says which link or search led there ("aplaysUri", "schemasUri" or "SearchVv" of the user defaults);
    // it is reported once and then forgotten. Play type 0 goes to the play log, any other to the event log.
    // A play without a video id and without an address isn't reported.
    static void builVideoDemand(const OrvoStatisticsData &data, const QVariantMap &dic, int playType);
    static void buildVideoDemandWithData(const OrvoStatisticsData &data);      // at once, or kept until there is a network
    static void builHeartbeat(const OrvoStatisticsData &data, const QVariantMap &dic, int playType);
    static void postVVData(const QString &videoId);     // counts a play at the service
    static QList<QVariantMap> objectToDictionary(const OrvoStatisticsData &data);
    static QVariantMap getExtDicWithOriginDic(const QVariantMap &dic);

    // What the viewer did.
    static void postShareWithVideoId(const QString &videoId, const QString &url, const QString &type, const QString &action);
    static void postIAPWithVideoId(const QString &videoId, const QString &type);
    static void buildPlayEventWithAct(const QString &act, const QString &type, const QVariant &desc = {});     // 1 without `desc`
    static void postDataWithDic(const QVariantMap &dic);                        // opened by a link
    static void buildPushClickWithDic(const QVariantMap &dic);
    static void buildSearchReportWithData(const SearchReportData &data);
    static void buildRecommendWithDic(const QVariantMap &dic);
    static void buildAuditBxrWithDic(const QVariantMap &dic);                   // purchases; see AuditBxrStatisticsData

    // How a stream plays. With "t" = "4" the first two go to the collectors for resources.
    static void buildPlayQualityWithDic(const QVariantMap &dic);
    static void buildPlayCatonWithDic(const QVariantMap &dic);                  // stalls
    static void postVODStatisticsWithDic(const QVariantMap &dic);               // see VODStatistics

    // Ads; see ADStatistics.h.
    static void postADData(const OrvoADInfo &info, bool isQuit);                // left early, or else a reply has come
    // Type 1 for what happened, any other for errors. A change begins a new ad session.
    static void postADMonitorWithDic(const QVariantMap &dic, int type, bool sidChange);
    static void postADPlayEventWithDic(const QVariantMap &dic);

    // Page views; see StatisticsDataSender.
    static void postPageViewStatisticsWithNumber(const QString &number, const QString &pageId, const QString &cid,
                                                 const QString &plid, const QString &needback);
    static void postPageViewBackStatisticsWithNumber(const QString &number);
    static void comeBackFromPage(const QString &number);        // notes it as the page left last, then reports the one below
    static QVariantMap getFromPage();                   // the current page: "fromPageNumber", "fromPageId"
    static void setP2PEnable(bool enable);              // marks the version in page views
};
