/*
 * Builds the parameters of reports as maps and hands them over, for the greater part through
 * publish(), which puts them on the bus with the collector's address. Page views and real-time
 * plays go straight to StatisticsModel, and postVVData() starts an operation of the service. The
 * order of the inserts matters throughout: a later insert replaces equal keys, so it settles
 * whether the caller's values or the ones added here win. Notes about links, searches and ad
 * sessions pass between calls through the user defaults.
 */
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "BaseKit/DeviceInfo.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "ServiceApi/Videos.h"
#include "StatisticsModel/Collector.h"
#include "StatisticsModel/KXStatisticsGUID.h"
#include "StatisticsModel/ReportFields.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "StatisticsModel/StatisticsModel.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include "platform/Clock.h"
#include "platform/UserDefaults.h"

using ReportFields::given;

// The engine's topics; each is sent in its own way.
static constexpr char asJSON[] = "StatisticsModelPlayerNotification";
static constexpr char inQuery[] = "StatisticsModelPlayerQualityNotification";          // "l" comes last
static constexpr char inPlainQuery[] = "StatisticsModelLiveADMonitorNotification";
static constexpr char asForm[] = "StatisticsModelADMonitorNotification";

// The topic picks the way of sending and the collector only the address, so a report needs a pair
// that fits together.
static void publish(const char *topic, const QVariant &params, Collector::Name collector)
{
    Bus::publish(QString::fromLatin1(topic), {{"params", params}, {"log_url", Collector::url(collector)}});
}

// For reports that carry the engine's session; the callers insert their own fields over the
// result.
static QVariantMap commonWithSession()
{
    QVariantMap common = OrvoStatisticsConn::getCommDictionary();
    common["sid"] = StatisticsModel::sessionId();
    return common;
}

QVariantMap OrvoStatisticsConn::getCommDictionary()
{
    const QString network = RIVONetworkManager::currentReachabilityStatus();
    // "net" is 1 for "WIFI", 0 for "NONetwork" and 5 for any other status. It is a number here;
    // the search and audit reports put text in its place.
    return {
        {"time", ReportFields::time()},
        {"guid", KXStatisticsGUID::sharedGUID()->guid()},
        {"gps", ""},
        {"mf", "Apple"},
        {"mod", DeviceInfo::getDeviceModel()},
        {"aver", getAppVersion()},
        {"sver", ReportFields::system()},
        {"uuid", text(UserInfoAccesser::getUserInfo()->uuid)},
        {"did", Device::installationId()},
        {"net", network == u"WIFI" ? 1 : network == u"NONetwork" ? 0 : 5},
        {"isdebug", 0},
        {"ch", "appstore"},
    };
}

QString OrvoStatisticsConn::getAppVersion()
{
    return QStringLiteral("zoderi-iphone-") + Bundle::shortVersion() + (isP2PEnabled() ? QStringLiteral(".1") : QString());
}

// Plays

static bool isPlay(const OrvoStatisticsData &data) { return integer(data.vid) >= 1 || !text(data.url).isEmpty(); }

// The result has two shapes. An "aplay" gives one map, the play merged with its first "play"
// entry; any other act gives the play followed by a map for each entry, so three entries make four
// maps. Callers go by the size of the list, and a play without entries also gives a list of one.
QList<QVariantMap> OrvoStatisticsConn::objectToDictionary(const OrvoStatisticsData &data)
{
    // The second of each pair goes out when the record has no value, so a missing "lid" becomes
    // "-".
    static constexpr std::pair<const char *, const char *> fields[] = {
        {"bid", ""}, {"suuid", ""}, {"url", ""}, {"vid", ""}, {"sovid", ""}, {"cid", ""}, {"pver", ""}, {"purl", ""},
        {"ap", "0"}, {"pt", "0"}, {"pay", "0"}, {"lid", "-"}, {"def", "0"}, {"istry", "0"}, {"isrc", "0"}, {"cdnip", ""},
        {"rcsrc", "0"}, {"plid", "0"}, {"soplid", "0"}, {"tid", ""}, {"ref", ""},
    };
    QVariantMap play = commonWithSession();
    for (const auto &[name, otherwise] : fields)
        play[name] = given(data.value(QString::fromLatin1(name)), otherwise);

    // Every field of an entry goes out as text.
    const auto dictionary = [](const BasePlayData &entry) {
        QVariantMap texts = entry.getDictionaryParams();
        for (QVariant &value : texts)
            value = text(value);
        return texts;
    };
    if (text(data.act) != u"aplay") {
        QList<QVariantMap> all{play};
        for (const BasePlayData &entry : data.playDataArray)
            all << dictionary(entry);
        return all;
    }
    for (const BasePlayData &entry : data.playDataArray) {
        if (text(entry.act) != u"play")
            continue;
        // The entry's values replace those of the same name, so "act" and "idx" are set after it;
        // set earlier, they would be lost to the entry's own.
        play.insert(dictionary(entry));
        play["act"] = "aplay";
        play["idx"] = "0";
        break;
    }
    play["fpn"] = given(data.fpn);
    play["fpid"] = given(data.fpid);
    return {play};
}

// Picks the extra fields for a report and forgets their source on the way: what is removed from
// the user defaults here is gone for later reports, so call it only for a report that goes out.
QVariantMap OrvoStatisticsConn::getExtDicWithOriginDic(const QVariantMap &dic)
{
    if (text(dic["act"]) == u"schema") {                // holds for the day it was written
        // For a link of the same day only "ext4" is passed on and the note stays stored. On any
        // other day the note is removed and nothing is added.
        if (text(dic["createTime"]) == Clock::dateTime().toString(QStringLiteral("yyyyMMdd")))
            return dic.contains("ext4") ? QVariantMap{{"ext4", dic["ext4"]}} : QVariantMap();
        UserDefaults::remove(QStringLiteral("schemasUri"));
        return {};
    }
    QVariantMap extras = dic;
    if (text(dic["ext1"]) == u"schema") {
        extras.remove("createTime");
        UserDefaults::remove(QStringLiteral("aplaysUri"));
    } else if (text(dic["ext1"]) == u"search") {
        UserDefaults::remove(QStringLiteral("SearchVv"));
    }
    return extras;
}

static Collector::Name collectorOf(int playType) { return playType == 0 ? Collector::PlayLog : Collector::EventLog; }

void OrvoStatisticsConn::builVideoDemand(const OrvoStatisticsData &data, const QVariantMap &dic, int playType)
{
    if (!isPlay(data))
        return;
    QList<QVariantMap> plays = objectToDictionary(data);
    // Only a single map takes the extras. For a longer list getExtDicWithOriginDic() isn't called,
    // so the stored link or search stays for a later report.
    if (plays.size() == 1)
        plays[0].insert(getExtDicWithOriginDic(dic));
    publish(asJSON, QVariantList(plays.cbegin(), plays.cend()), collectorOf(playType));
}

void OrvoStatisticsConn::buildVideoDemandWithData(const OrvoStatisticsData &data)
{
    if (!isPlay(data))
        return;
    const QList<QVariantMap> plays = objectToDictionary(data);
    // A list of several maps isn't sent this way; the call then does nothing.
    if (plays.size() == 1)
        StatisticsModel::realTimeEvent(QStringLiteral("APLAY"), plays[0]);
}

void OrvoStatisticsConn::builHeartbeat(const OrvoStatisticsData &data, const QVariantMap &dic, int playType)
{
    QVariantMap beat;
    for (const char *name : {"act", "bid", "suuid", "vid", "sovid", "plid", "soplid", "lid", "cid", "pver"})
        beat[name] = given(data.value(QString::fromLatin1(name)));
    for (const char *name : {"pt", "ap", "pay", "def"})
        beat[name] = given(data.value(QString::fromLatin1(name)), "0");
    for (const char *name : {"tid", "ra", "ct", "et", "td", "purl"})
        beat[name] = "";
    beat["idx"] = QString::number(integer(data.idx));
    // The common fields replace those of the play, and the extras replace both. "sid" follows
    // after them, so nothing in dic can change the session.
    beat.insert(getCommDictionary());
    beat.insert(getExtDicWithOriginDic(dic));
    beat["sid"] = StatisticsModel::sessionId();
    if (text(data.act) == u"aplay") {
        beat["fpn"] = given(data.fpn);
        beat["fpid"] = given(data.fpid);
    }
    publish(asJSON, beat, collectorOf(playType));
}

void OrvoStatisticsConn::postVVData(const QString &videoId)
{
    if (!videoId.isEmpty())
        PostVVDataOperation::postVVDataById({{"videoId", videoId}})->startOperation();
}

// What the viewer did

void OrvoStatisticsConn::postShareWithVideoId(const QString &videoId, const QString &url, const QString &type,
                                              const QString &action)
{
    QVariantMap share = commonWithSession();
    share.insert({{"bid", "2.1.11"}, {"act", "share"}, {"ext1", videoId}, {"ext2", type}, {"ext3", url},
                  {"ext4", action}});
    publish(asJSON, share, Collector::PlayLog);
}

void OrvoStatisticsConn::postIAPWithVideoId(const QString &videoId, const QString &type)
{
    QVariantMap purchase = commonWithSession();
    purchase.insert({{"bid", "2.1.11"}, {"act", "pay"}, {"ext1", videoId}, {"ext2", type}});
    publish(asJSON, purchase, Collector::PlayLog);
}

void OrvoStatisticsConn::buildPlayEventWithAct(const QString &act, const QString &type, const QVariant &desc)
{
    QVariantMap event = commonWithSession();
    event.insert({{"bid", "2.2.1"}, {"act", act}, {"type", type}, {"desc", isPresent(desc) ? desc : 1}});
    publish(asJSON, event, Collector::PlayLog);
}

void OrvoStatisticsConn::postDataWithDic(const QVariantMap &dic)
{
    QVariantMap link = getCommDictionary();
    link.insert(dic);
    // Set after dic, whose own "sid" would otherwise win.
    link["sid"] = StatisticsModel::sessionId();
    publish(asJSON, link, Collector::PlayLog);
}

void OrvoStatisticsConn::buildPushClickWithDic(const QVariantMap &dic) { publish(asForm, dic, Collector::PushClick); }

void OrvoStatisticsConn::buildSearchReportWithData(const SearchReportData &data)
{
    QVariantMap search = data.reportDataToDictionary();
    // The common fields win over those of the record. Two of them are then turned from numbers
    // into text: a "net" of 5 becomes "5".
    search.insert(getCommDictionary());
    search["isdebug"] = "0";
    search["net"] = text(search["net"]);
    // This topic gets the map itself, without "params" and "log_url" around it.
    Bus::publish(QStringLiteral("StatisticsModelSearchNotifification"), search);
}

void OrvoStatisticsConn::buildRecommendWithDic(const QVariantMap &dic)
{
    QVariantMap recommendation = getCommDictionary();
    // Set before dic goes in, so a caller may give another "bid".
    recommendation["bid"] = "2.2.0";
    recommendation.insert(dic);
    publish(inPlainQuery, recommendation, Collector::Recommendation);
}

void OrvoStatisticsConn::buildAuditBxrWithDic(const QVariantMap &dic)
{
    QVariantMap audit = getCommDictionary();
    // Takes the place of the number from getCommDictionary(), but a "net" in dic still wins.
    audit["net"] = QString::number(ReportFields::network());
    audit.insert(dic);
    publish(inQuery, audit, Collector::Audit);
}

// How a stream plays

static QVariantMap streamReport(QVariantMap report)
{
    // The values here win over the caller's: an "m", "u" or "v" in the report is replaced, while
    // keys not listed pass through, such as the "t", "r" and "f" of LiveDataReport.
    report.insert({
        {"p", "1"},
        {"c", "1"},
        {"sv", ReportFields::system()},
        {"mf", "Apple"},
        {"mod", DeviceInfo::getDeviceModel()},
        {"m", Device::installationId()},
        {"v", OrvoStatisticsConn::getAppVersion()},
        {"u", KXStatisticsGUID::sharedGUID()->guid()},
        {"cv", "20160531"},
    });
    return report;
}

static bool isResource(const QVariantMap &dic) { return text(dic["t"]) == u"4"; }

void OrvoStatisticsConn::buildPlayQualityWithDic(const QVariantMap &dic)
{
    QVariantMap quality = streamReport(dic);
    quality["i"] = "";
    publish(inQuery, quality, isResource(dic) ? Collector::ResourceQuality : Collector::Quality);
}

void OrvoStatisticsConn::buildPlayCatonWithDic(const QVariantMap &dic)
{
    QVariantMap stall = streamReport(dic);
    stall["pt"] = "3";
    publish(inQuery, stall, isResource(dic) ? Collector::ResourceStall : Collector::Stall);
}

void OrvoStatisticsConn::postVODStatisticsWithDic(const QVariantMap &dic)
{
    QVariantMap report = getCommDictionary();
    report.insert(dic);
    // "act" can only come from dic, as the common fields have none. Without it the report goes to
    // the heartbeat collector.
    publish(inPlainQuery, report, text(report["act"]) == u"buffer" ? Collector::VODBuffer : Collector::VODHeartbeat);
}

// Ads

void OrvoStatisticsConn::postADData(const OrvoADInfo &info, bool isQuit)
{
    QVariantMap phase = commonWithSession();
    phase.insert({{"bid", "2.1.10"}, {"act", isQuit ? "ad_quit" : "last_api"}});
    // Only an early exit carries the counters; "last_api" goes out without them.
    if (isQuit) {
        for (const char *name : {"apit", "adnum", "adno", "adtt"})
            phase[name] = integer(info.value(QString::fromLatin1(name)));
        // Drops the comma at the end: "15,30," becomes "15,30". Text of fewer than three
        // characters leaves the key out.
        if (const QString durations = text(info.adstime); durations.size() >= 3)
            phase["adstime"] = durations.chopped(1);
    }
    publish(asJSON, phase, Collector::PlayLog);
}

// The advertisement at launch is shown long after it was asked for; its events carry the session of that request.
static QString adSession(const QVariantMap &dic, bool sidChange)
{
    // This branch ignores sidChange, so it never replaces a session that exists. Without a kept id
    // it falls back to the current ad session, which is made if there is none yet.
    if (text(dic["b"]) == u"4880" && text(dic["ty"]) == u"p") {
        const QString kept = text(UserDefaults::value(QStringLiteral("ADSessionIDEvent")));
        return kept.isNull() ? KXStatisticsGUID::sharedGUID()->getAdSessionIdWithChange(false) : kept;
    }
    return KXStatisticsGUID::sharedGUID()->getAdSessionIdWithChange(sidChange);
}

void OrvoStatisticsConn::postADMonitorWithDic(const QVariantMap &dic, int type, bool sidChange)
{
    // Asked for once and used twice: with sidChange a second call would make another id, and the
    // stored one has to equal the "si" of the report.
    const QString session = adSession(dic, sidChange);
    QVariantMap report = dic;
    // These replace equal keys of the caller. "ts" is rounded to a whole number: 12.7 goes out as
    // "13".
    report.insert({
        {"ur", ""},
        {"pf", "010100"},
        {"d", Device::installationId()},
        {"u", text(UserInfoAccesser::getUserInfo()->uuid)},
        {"net", ReportFields::network()},
        {"os", ReportFields::system()},
        {"mf", "Apple"},
        {"mod", DeviceInfo::getDeviceModel()},
        {"app", getAppVersion()},
        {"ts", QString::asprintf("%.f", Clock::now())},
        {"si", session},
    });
    if (text(dic["b"]) == u"4880" && text(dic["ty"]) == u"e" && text(dic["rs"]) == u"0") {
        UserDefaults::set(QStringLiteral("ADSessionIDRequest"), session);
        UserDefaults::synchronize();
    }
    publish(asForm, report, type == 1 ? Collector::ADTracking : Collector::ADError);
}

void OrvoStatisticsConn::postADPlayEventWithDic(const QVariantMap &dic)
{
    QVariantMap event = dic;
    // No common fields here: only the version and the time are added, and they replace the
    // caller's.
    event.insert({{"app", getAppVersion()}, {"ts", ReportFields::time()}});
    publish(inPlainQuery, event, Collector::ADPlayback);
}

// Page views

void OrvoStatisticsConn::postPageViewStatisticsWithNumber(const QString &number, const QString &pageId, const QString &cid,
                                                          const QString &plid, const QString &needback)
{
    StatisticsModel::postPageViewStatisticsNotification(number, pageId, cid, plid, needback);
}

void OrvoStatisticsConn::postPageViewBackStatisticsWithNumber(const QString &number)
{
    StatisticsModel::postBackStatisticsNotification(number);
}

void OrvoStatisticsConn::comeBackFromPage(const QString &number)
{
    // The order matters: getFromPage() names the current page, so it has to be read before the
    // step back is reported.
    SourceStatisticsConn::sharedInstance().setFromPageSourceWithDic(getFromPage());
    postPageViewBackStatisticsWithNumber(number);
}

QVariantMap OrvoStatisticsConn::getFromPage() { return StatisticsModel::getFromPage(); }
// Sets the engine's flag only; getAppVersion() goes by isP2PEnabled instead.
void OrvoStatisticsConn::setP2PEnable(bool enable) { StatisticsModel::sharedModel()->setP2PEnable(enable); }
