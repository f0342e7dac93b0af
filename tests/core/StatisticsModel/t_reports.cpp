#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "StatisticsModel/ADStatistics.h"
#include "StatisticsModel/AuditBxrStatisticsData.h"
#include "StatisticsModel/Collector.h"
#include "StatisticsModel/KXStatisticsGUID.h"
#include "StatisticsModel/LiveDataReport.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "StatisticsModel/StatisticsModel.h"
#include "StatisticsModel/VODStatistics.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include "platform/Clock.h"
#include "platform/Device.h"
#include "platform/NotificationCenter.h"
#include "platform/Surroundings.h"
#include "platform/UserDefaults.h"
#include <QJsonArray>
#include <QMetaEnum>
#include <QUrlQuery>
#include <QtTest>

// The shipped resources, but each collector's address says who it is: "...?to=Quality".
class NamedCollectors
{
public:
    NamedCollectors()
    {
        const QDir shipped(Bundle::path());
        for (const QString &file : shipped.entryList(QDir::Files))
            if (file != "Collectors.plist")
                QFile::link(shipped.filePath(file), folder.filePath(file));
        QVariantMap collectors = Bundle::propertyList("Collectors");
        for (auto [name, url] : collectors.asKeyValueRange())
            url = url.toString() + "?to=" + name;
        Bundle::writePropertyList(folder.filePath("Collectors.plist"), collectors);
        Bundle::setPath(folder.path());
    }
private:
    QTemporaryDir folder;
};

static QVariantMap operator+(QVariantMap all, const QVariantMap &more)
{
    all.insert(more);
    return all;
}

// Fields that all say the same.
static QVariantMap all(const QString &names, const QVariant &value = "")
{
    QVariantMap fields;
    for (const QString &name : names.split(' '))
        fields[name] = value;
    return fields;
}

// What a report has and lacks of the wanted parameters, numbers told from texts. One dictionary counts as a list of one.
static QString differences(const QVariant &params, const QVariant &wanted)
{
    const auto list = [](const QVariant &value) {
        return value.typeId() == QMetaType::QVariantMap ? QVariantList{value} : value.toList();
    };
    const auto json = [](const QVariantMap &map, const QString &key) {
        const QJsonArray value{QJsonValue::fromVariant(map[key])};
        return map.contains(key) ? QJsonDocument(value).toJson(QJsonDocument::Compact) : "none";
    };
    const QVariantList got = list(params), want = list(wanted);
    QStringList found;
    for (int i = 0; i < std::max(got.size(), want.size()); ++i) {
        const QVariantMap one = got.value(i).toMap(), other = want.value(i).toMap();
        for (const QString &key : (one + other).keys())
            if (json(one, key) != json(other, key))
                found << QString("%1 %2: %3, not %4").arg(i).arg(key, json(one, key), json(other, key));
    }
    return found.join('\n');
}

class ReportsTest : public QObject
{
    Q_OBJECT
    TestHome home;
    TestService service;
    NamedCollectors collectors;
    std::atomic<double> now = 0;

    struct Report { QString topic, collector; QVariant params; };
    QList<Report> published;

    const qint64 evening = QDateTime({2016, 3, 21}, {18, 5}).toSecsSinceEpoch();     // "20160321180500"
    void setTime(int seconds) { now = evening + seconds; }

    const QVariantMap phone{{"mf", "Apple"}, {"mod", "iPhone"}};
    const QVariantMap common = phone + all("gps") + QVariantMap{
        {"guid", "issued"}, {"aver", "zoderi-iphone-5.0.1"}, {"sver", "iphone-9.30"}, {"uuid", "u-7"}, {"did", Device::installationId()},
        {"ch", "appstore"}, {"time", "20160321180500"}, {"net", 1}, {"isdebug", 0}};
    const QVariantMap session{{"sid", StatisticsModel::sessionId()}};
    const QVariantMap stream = phone + QVariantMap{
        {"p", "1"}, {"c", "1"}, {"sv", "iphone-9.30"}, {"m", Device::installationId()}, {"v", "zoderi-iphone-5.0.1"}, {"u", "issued"},
        {"cv", "20160531"}};
    const QVariantMap ad = phone + all("ur v ci s") + QVariantMap{
        {"pf", "010100"}, {"d", Device::installationId()}, {"u", "u-7"}, {"net", 1}, {"os", "iphone-9.30"}, {"app", "zoderi-iphone-5.0.1"},
        {"ts", QString::number(evening)}};

    // A play of video 12 and what every report of it says.
    OrvoStatisticsData play(const QString &act)
    {
        OrvoStatisticsData data;
        data.act = act;
        data.bid = "2.1.1";
        data.vid = "12";
        data.url = "http://cdn/a?ticket=secret&b=1";
        data.fpn = "40";
        setTime(-9);
        data.stateChangedTo(0, 0);
        setTime(-5);
        data.stateChangedTo(2, 3, "first");
        data.stateChangedTo(7, 60, 600, "seek");
        setTime(0);
        return data;
    }
    const QVariantMap played = common + session + all("suuid sovid cid pver purl cdnip tid ref")
        + all("ap pt pay def istry isrc rcsrc plid soplid", "0")
        + QVariantMap{{"bid", "2.1.1"}, {"vid", "12"}, {"url", "http://cdn/a?ticket=secret&b=1"}, {"lid", "-"}};
    const QVariantMap started = all("td et idx", "0")
        + QVariantMap{{"act", "aplay"}, {"time", "20160321180455"}, {"ra", "first"}, {"ct", "3"}, {"fpn", "40"}, {"fpid", ""}};
    const QVariantMap beaten = common + session + all("suuid sovid plid soplid lid cid pver tid ra ct et td purl")
        + all("pt ap pay def idx", "0") + QVariantMap{{"bid", "2.1.1"}, {"vid", "12"}};

    using Action = std::function<void(ReportsTest &)>;
    static void post(const char *name, const QVariant &object) { NotificationCenter::post(name, object); }
    template<class Record> static void postRecord(const std::function<void(Record &)> &fill)
    {
        const auto record = std::make_shared<Record>();
        fill(*record);
        post("ADMonitorNotification", objectOf(record));
    }

private slots:
    void initTestCase()
    {
        Bundle::setService(service.url());
        Surroundings::phone().setNetwork(Surroundings::WiFi);
        Clock::set([this] { return now.load(); });
        setTime(0);
        UserDefaults::set("GUID", "issued");
        const auto user = std::make_shared<UserInfoData>();
        user->uuid = "u-7";
        UserInfoAccesser::saveUserData(user);
        KXStatisticsGUID::sharedGUID();                 // starts the engine and the notifications

        for (const char *topic : {"StatisticsModelPlayerNotification", "StatisticsModelPlayerQualityNotification",
                                  "StatisticsModelSearchNotifification", "StatisticsModelADMonitorNotification",
                                  "StatisticsModelLiveADMonitorNotification", "StatisticsModelRealTimeReportNotification"})
            Bus::subscribe(this, topic, [=, this](const QVariantMap &data) {
                const bool isBare = !data.contains("params");
                published << Report{QString(topic).remove("StatisticsModel").remove("Notification"),
                                    data["log_url"].toString().section("?to=", 1), isBare ? data : data["params"]};
            });
    }
    void init() { published.clear(); }

    void everyCollectorHasAnAddress()
    {
        const auto names = QMetaEnum::fromType<Collector::Name>();
        for (int i = 0; i < names.keyCount(); ++i)
            QVERIFY2(Collector::url(Collector::Name(names.value(i))).startsWith(service.url().toString()), names.key(i));
    }

    // From the ads to the end of the play: what the collectors got.
    void aPlayInTheCollectorsLog()
    {
        service.clearLog();
        OrvoStatisticsConn::postADData({}, false);
        OrvoStatisticsConn::builVideoDemand(play("aplay"), {}, 0);
        postRecord<ADEventStatisticsData>([](ADEventStatisticsData &event) { event.e = "start"; });
        HeartbeatStatistics beat;
        for (int second = 0, ticks = 0; second < 60; ++second) {
            if (++ticks != beat.getHeartbeatPoint())
                continue;
            beat.ht = beat.getHTWithHeartbeat(ticks);
            OrvoStatisticsConn::postVODStatisticsWithDic(beat.getDictionaryParams());
            beat.idx = integer(beat.idx) + 1;
        }
        OrvoStatisticsConn::buildPlayCatonWithDic({{"t", "1"}, {"l", "/a?ticket=secret&b=1"}});
        post("ShareSuccessNotification", QVariantMap{{"videoid", "12"}, {"type", "qq"}});
        OrvoStatisticsConn::postVVData("12");
        OrvoStatisticsConn::builVideoDemand(play("play"), {}, 0);

        const QStringList wanted{
            "GET /hb.php VODHeartbeat hb 3", "GET /hb.php VODHeartbeat hb 4", "GET /hb.php VODHeartbeat hb 5",
            "GET /info.php Stall  ", "POST /dispatcher.do PlayLog aplay ", "POST /dispatcher.do PlayLog last_api ",
            "POST /dispatcher.do PlayLog md,play,drag ", "POST /dispatcher.do PlayLog share ",
            "POST /v1/bxr/postvvdata   ", "POST /v1/t ADTracking start "};
        QStringList got;
        const auto read = [&] {
            got.clear();
            for (const QJsonObject &entry : service.log()) {
                const QUrlQuery query(entry["query"].toString()), form(entry["body"].toString());
                const QJsonDocument body = QJsonDocument::fromJson(entry["body"].toString().toUtf8());
                QStringList acts{query.queryItemValue("act") + form.queryItemValue("e")};
                for (const QJsonValue &one : body.isArray() ? body.array() : QJsonArray{body.object()})
                    acts << one["act"].toString();
                acts.removeAll("");
                got << QString("%1 %2 %3 %4 %5").arg(entry["method"].toString(), entry["path"].toString(),
                                                     query.queryItemValue("to"), acts.join(','), query.queryItemValue("ht"));
            }
            got.sort();
            return got.size() >= wanted.size();
        };
        QTRY_VERIFY(read());
        QCOMPARE(got, wanted);
        for (const QJsonObject &entry : service.log())
            QVERIFY(!QJsonDocument(entry).toJson().contains("secret"));
    }

    void reports_data()
    {
        QTest::addColumn<Action>("report");
        QTest::addColumn<QString>("topic");
        QTest::addColumn<QString>("collector");
        QTest::addColumn<QVariant>("params");
        const auto row = [](const char *name, const char *topic, const char *collector, const QVariant &params,
                            const Action &report) {
            QTest::newRow(name) << report << QString(topic) << QString(collector) << params;
        };
        using Conn = OrvoStatisticsConn;

        row("a play begins, by a link", "Player", "PlayLog", played + started + QVariantMap{{"ext1", "schema"}, {"bid", "2"}},
            [](ReportsTest &t) {
                Conn::builVideoDemand(t.play("aplay"), {{"ext1", "schema"}, {"createTime", "20160321"}, {"bid", "2"}}, 0);
            });
        row("a play begins, but hasn't yet", "Player", "EventLog", played + QVariantMap{{"fpn", "40"}, {"fpid", ""}},
            [](ReportsTest &t) {
                OrvoStatisticsData data = t.play("aplay");
                data.playDataArray.clear();
                Conn::builVideoDemand(data, {}, 1);
            });
        const auto state = [](const QString &fields) {
            const QStringList values = fields.split(' ');
            return QVariantMap{{"idx", values[0]}, {"time", "201603211804" + values[1]}, {"act", values[2]}, {"ct", values[3]},
                               {"et", values[4]}, {"ra", values[5]}, {"td", "0"}};
        };
        row("a play ends", "Player", "PlayLog",
            QVariantList{played, state("1 51 md 0 0 "), state("2 55 play 3 0 first"), state("3 55 drag 60 600 seek")},
            [](ReportsTest &t) { Conn::builVideoDemand(t.play("play"), {{"ext1", "search"}}, 0); });
        row("a play at once", "RealTimeReport", "PlayLog", played + started,
            [](ReportsTest &t) { Conn::buildVideoDemandWithData(t.play("aplay")); });
        row("a live play begins, by a link of today", "Player", "EventLog",
            beaten + QVariantMap{{"act", "aplay"}, {"ext4", "x"}, {"fpn", "40"}, {"fpid", ""}}, [](ReportsTest &t) {
                const QVariantMap link{{"act", "schema"}, {"createTime", "20160321"}, {"ext4", "x"}, {"ext5", "y"}};
                Conn::builHeartbeat(t.play("aplay"), link, 1);
            });
        row("a heartbeat", "Player", "PlayLog", beaten + QVariantMap{{"act", "heartbeat"}},
            [](ReportsTest &t) { Conn::builHeartbeat(t.play("heartbeat"), {}, 0); });

        row("ads left", "Player", "PlayLog",
            common + session + all("adno adtt", 0)
                + QVariantMap{{"bid", "2.1.10"}, {"act", "ad_quit"}, {"apit", 7}, {"adnum", 2}, {"adstime", "15,30"}},
            [](ReportsTest &) {
                OrvoADInfo info;
                info.apit = 7;
                info.adnum = 2;
                info.adstime = "15,30,";
                Conn::postADData(info, true);
            });
        row("ads asked for", "Player", "PlayLog", common + session + QVariantMap{{"bid", "2.1.10"}, {"act", "last_api"}},
            [](ReportsTest &) { Conn::postADData({}, false); });
        row("shared", "Player", "PlayLog",
            common + session + QVariantMap{{"bid", "2.1.11"}, {"act", "share"}, {"ext1", "12"}, {"ext2", "qq"}, {"ext3", "a"}, {"ext4", ""}},
            [](ReportsTest &) { post("ShareSuccessNotification", QVariantMap{{"videoid", 12}, {"url", "a"}, {"type", "qq"}}); });
        row("bought", "Player", "PlayLog",
            common + session + QVariantMap{{"bid", "2.1.11"}, {"act", "pay"}, {"ext1", "12"}, {"ext2", "vip"}},
            [](ReportsTest &) { post("IAPPAYSuccessNotification", QVariantMap{{"videoid", "12"}, {"type", "vip"}}); });
        row("an event", "Player", "PlayLog",
            common + session + QVariantMap{{"bid", "2.2.1"}, {"act", "pv"}, {"type", "first"}, {"desc", 1}},
            [](ReportsTest &) { Conn::buildPlayEventWithAct("pv", "first"); });
        row("opened by a link", "Player", "PlayLog", common + session + QVariantMap{{"act", "schema"}, {"ch", "web"}},
            [](ReportsTest &) { Conn::postDataWithDic({{"act", "schema"}, {"ch", "web"}, {"sid", "x"}}); });

        row("quality", "PlayerQuality", "Quality", stream + QVariantMap{{"i", ""}, {"t", "1"}, {"l", "/a?"}},
            [](ReportsTest &) { Conn::buildPlayQualityWithDic({{"t", "1"}, {"l", "/a?"}, {"cv", "mine"}, {"i", "mine"}}); });
        row("quality of a download", "PlayerQuality", "ResourceQuality", stream + QVariantMap{{"i", ""}, {"t", "4"}},
            [](ReportsTest &) { post("DownloadStatisticsNotification", QVariantMap{{"t", "4"}}); });
        row("a failed download", "PlayerQuality", "ResourceStall", stream + QVariantMap{{"pt", "3"}, {"t", "4"}, {"i", "kept"}},
            [](ReportsTest &) { post("DownloadErrorNotification", QVariantMap{{"t", "4"}, {"i", "kept"}}); });
        row("a live stall", "PlayerQuality", "Stall",
            stream + all("ex o e") + QVariantMap{{"pt", "3"}, {"t", "1"}, {"h", "live.example"}, {"l", "/live/a.m3u8?"}, {"b", "2"},
                                                 {"r", "0"}, {"f", "1"}},
            [](ReportsTest &) {
                LiveDataReport report;
                report.currentVideoUrl = "http://live.example:81/live/a.m3u8";
                report.defineType = 2;
                report.bufferCountIncrement();
                report.bufferCountIncrement();
            });
        const QVariantMap vod = common + session + all("pay def plid ct cid istry cf vts bdid ap suuid") + all("idx pt", 0) + all("vid", 12);
        row("a film's heartbeat", "LiveADMonitor", "VODHeartbeat", vod + QVariantMap{{"act", "hb"}, {"ht", 3}},
            [](ReportsTest &) {
                HeartbeatStatistics beat;
                beat.vid = 12;
                beat.ht = beat.getHTWithHeartbeat(beat.getHeartbeatPoint());
                Conn::postVODStatisticsWithDic(beat.getDictionaryParams());
            });
        row("a film's stall", "LiveADMonitor", "VODBuffer", vod + QVariantMap{{"act", "buffer"}, {"td", 800}, {"bftype", ""}},
            [](ReportsTest &) {
                BufferEndStatistics buffer;
                buffer.vid = 12;
                buffer.td = 800;
                Conn::postVODStatisticsWithDic(buffer.getDictionaryParams());
            });

        row("searched", "SearchNotifification", "",
            common + all("isdebug isStar recommend liveshow", "0") + all("tp idx")
                + QVariantMap{{"net", "1"}, {"act", "click"}, {"query", "山"}, {"id", "5"}, {"_client", "mobile"}},
            [](ReportsTest &) {
                SearchResultClickReportData click;
                click.query = "山";
                click.cid = "5";
                Conn::buildSearchReportWithData(click);
            });
        row("recommended", "LiveADMonitor", "Recommendation", common + QVariantMap{{"bid", "2.2.0"}, {"ch", "mine"}},
            [](ReportsTest &) { Conn::buildRecommendWithDic({{"ch", "mine"}}); });
        row("pushed", "ADMonitor", "PushClick", QVariantMap{{"id", 3}},
            [](ReportsTest &) { Conn::buildPushClickWithDic({{"id", 3}}); });
        const QVariantMap noted{{"sovid", "s"}, {"cid", "c"}, {"plid", "p"}, {"isad", "1"}, {"lcid", ""}, {"videoid", "12"}};
        const QVariantMap audit = common + all("ext1 ext2 ext3 ext4 ext5") + QVariantMap{
            {"net", "1"}, {"bid", "2.1.1"}, {"pix", "375*667"}, {"vid", "12"}, {"sovid", "s"}, {"plid", "p"}, {"cid", "c"}};
        const QVariantMap order = audit + all("pp mcc", "0") + all("c lcid") + QVariantMap{{"act", "order"}, {"pagename", "Q"}};
        row("ordered", "PlayerQuality", "Audit", order + QVariantMap{{"p", "9"}, {"o", "77"}, {"source", "D"}, {"isad", "1"}},
            [=](ReportsTest &) {
                UserDefaults::set("VOD_SOVID", noted);
                UserDefaults::set("AUDIT_PAGENAME", "D");
                post("AuditBxrOrderNotification", QVariantMap{{"p", "9"}, {"o", "77"}, {"vid", "12"}, {"source", "U"}});
            });
        row("ordered another", "PlayerQuality", "Audit",
            order + all("p o cid plid") + all("isad sovid", "0") + QVariantMap{{"source", "U"}, {"vid", "13"}},
            [=](ReportsTest &) {
                UserDefaults::set("AUDIT_PAGENAME", "");
                post("AuditBxrOrderNotification", QVariantMap{{"vid", "13"}, {"source", "U"}});
            });
        row("paid", "PlayerQuality", "Audit", audit + QVariantMap{{"act", "result"}, {"pagename", "PP"}, {"r", "1"}, {"o", "77"}},
            [](ReportsTest &) { post("AuditBxrResultNotification", QVariantMap{{"r", "1"}, {"o", "77"}, {"vid", "12"}}); });
        row("ads counted", "LiveADMonitor", "ADPlayback",
            phone + all("pv cache proxy ext") + all("start cp0 cp1 cp2 cp3 error", 0)
                + QVariantMap{{"d", Device::installationId()}, {"u", "u-7"}, {"net", 1}, {"os", "iPhone"}, {"version", "9.30"},
                              {"app", "zoderi-iphone-5.0.1"}, {"ts", "20160321180500"}, {"pt", "rida"}, {"adtype", 1}},
            [](ReportsTest &) {
                ADPlayEventStatisticsData counters;
                counters.adtype = 1;
                counters.start = 5;
                counters.clearEvent();
                Conn::postADPlayEventWithDic(counters.getDictionaryParams());
            });
    }
    void reports()
    {
        QFETCH(Action, report);
        QFETCH(QString, topic);
        QFETCH(QString, collector);
        QFETCH(QVariant, params);
        report(*this);
        QCOMPARE(published.size(), 1);
        QCOMPARE(published[0].topic + ' ' + published[0].collector, topic + ' ' + collector);
        QCOMPARE(differences(published[0].params, params), "");
    }

    void whatIsntReported()
    {
        OrvoStatisticsData data = play("aplay");
        data.vid = "0";
        data.url = {};
        OrvoStatisticsConn::builVideoDemand(data, {{"ext1", "search"}}, 0);
        OrvoStatisticsConn::buildVideoDemandWithData(data);
        OrvoStatisticsConn::buildVideoDemandWithData(play("play"));     // more than one dictionary
        for (const char *name : {"ShareSuccessNotification", "IAPPAYSuccessNotification", "ADMonitorNotification",
                                 "DownloadStatisticsNotification", "DownloadErrorNotification"})
            post(name, {});
        post("ADMonitorNotification", QVariantMap{{"ADEXCEPTION", QVariantList{1, 2, 3, 4}}});
        QCOMPARE(published.size(), 0);
    }

    // Where a play came from is told once; a link of another day not at all.
    void attributions()
    {
        const auto given = [](const char *key, const QVariantMap &dic) {
            UserDefaults::set(key, dic);
            const QVariantMap extras = OrvoStatisticsConn::getExtDicWithOriginDic(dic);
            return QString("%1 %2").arg(extras.keys().join(','), UserDefaults::value(key).isValid() ? "kept" : "forgotten");
        };
        QCOMPARE(given("aplaysUri", {{"ext1", "schema"}, {"createTime", "20160321"}, {"act", "a"}}), "act,ext1 forgotten");
        QCOMPARE(given("SearchVv", {{"ext1", "search"}, {"createTime", "20160321"}}), "createTime,ext1 forgotten");
        QCOMPARE(given("schemasUri", {{"act", "schema"}, {"createTime", "20160321"}, {"ext4", "x"}, {"bid", "2"}}), "ext4 kept");
        QCOMPARE(given("schemasUri", {{"act", "schema"}, {"createTime", "20160320"}, {"ext4", "x"}}), " forgotten");

        // The end of a play has several dictionaries and takes none.
        UserDefaults::set("SearchVv", QVariantMap{{"ext1", "search"}});
        OrvoStatisticsConn::builVideoDemand(play("play"), {{"ext1", "search"}}, 0);
        QVERIFY(UserDefaults::value("SearchVv").isValid());
    }

    void aStateOfAPositionCountsOnce()
    {
        OrvoStatisticsData data;
        for (const auto &[state, position] : {std::pair(0, 0), {3, 30}, {4, 30}, {3, 30}, {9, 30}, {-1, 30}})
            data.stateChangedTo(state, position);
        QStringList entries;
        for (const BasePlayData &entry : data.playDataArray)
            entries << text(entry.idx) + text(entry.act) + text(entry.ct);
        QCOMPARE(entries, QStringList({"1md0", "3resume30", "3pause30"}));
    }

    void advertisements()
    {
        const QStringList three{"http://a/?sp=x,y", "no address", "http://a/?cb=%X&sp=p%2Cq,r,s"};
        const auto last = [this] { return published.last().params.toMap(); };
        postRecord<ADMonitorStatisticsData>([&](ADMonitorStatisticsData &request) {
            request.b = "4880";
            request.rs = "0";
            request.setAdListWithArray(three);
        });
        const QString first = last()["si"].toString();
        QCOMPARE(first.size(), 36);
        const QVariantMap asked{{"ty", "e"}, {"b", "4880"}, {"rs", "0"}, {"l", "x,y|p,q,r,s"}, {"td", ""}, {"req", ""}, {"si", first}};
        QCOMPARE(differences(last(), ad + asked), "");
        QCOMPARE(text(UserDefaults::value("ADSessionIDRequest")), first);

        // The next request begins a session; the advertisement at launch stays with its own.
        postRecord<ADMonitorStatisticsData>([](ADMonitorStatisticsData &request) { request.b = "4880"; request.rs = "1"; });
        const QString second = last()["si"].toString();
        QVERIFY(second != first);
        QCOMPARE(text(UserDefaults::value("ADSessionIDRequest")), first);
        const auto shown = [&](const char *position) {
            postRecord<ADEventStatisticsData>([&](ADEventStatisticsData &event) { event.b = position; });
            return last()["si"].toString();
        };
        QCOMPARE(shown("4880"), second);
        UserDefaults::set("ADSessionIDEvent", first);
        QCOMPARE(shown("4880"), first);
        QCOMPARE(shown("4580"), second);
        QCOMPARE(published.last().collector, "ADTracking");

        const QVariantList error{"404", "http://a/", "gone", three, QVariantMap{{"v", "12"}, {"o", "1"}}};
        post("ADMonitorNotification", QVariantMap{{"ADEXCEPTION", error}});
        QCOMPARE(published.last().collector, "ADError");
        const QVariantMap failed{{"code", "404"}, {"url", "http://a/"}, {"errorMsg", "gone"}, {"b", "4580"}, {"s", "p"}, {"cp", "q"},
                                 {"c", "s"}, {"ct", ""}, {"o", "1"}, {"v", "12"}, {"si", second}};
        QCOMPARE(differences(last(), ad + failed), "");
    }

    void stallsAreCountedForFiveMinutes()
    {
        LiveDataReport report;
        const auto play = [&](int seconds) {
            while (seconds--)
                report.bufferHeartbeatIncrement();
            return published.size();
        };
        report.bufferCountIncrement();
        report.bufferCountIncrement();
        QCOMPARE(play(299), 1);
        QCOMPARE(play(1), 2);
        QCOMPARE(published.last().params.toMap()["r"].toString() + published.last().params.toMap()["f"].toString(), "12");
        report.isPostError = true;
        QCOMPARE(play(300), 2);
        report.isPostError = false;
        QCOMPARE(play(300), 2);                         // not before the page begins anew
        report.resetCatonReport();
        QCOMPARE(play(300), 3);
    }

    void heartbeatsGetRarer()
    {
        QList<int> points;
        HeartbeatStatistics beat;
        for (const int sent : {0, 1, 2, 3, 10}) {
            beat.idx = sent;
            points << beat.getHeartbeatPoint() << beat.getHTWithHeartbeat(beat.getHeartbeatPoint());
        }
        QCOMPARE(points, QList<int>({15, 3, 45, 4, 60, 5, 120, 6, 120, 6}));
    }

    void whatThePhoneSaysOfItself()
    {
        const auto said = [] {
            const QVariantMap common = OrvoStatisticsConn::getCommDictionary();
            return text(common["net"]) + ' ' + text(common["aver"]);
        };
        OrvoStatisticsConn::isP2PEnabled = [] { return true; };
        Surroundings::phone().setNetwork(Surroundings::Cellular);
        QCOMPARE(said(), "5 zoderi-iphone-5.0.1.1");
        OrvoStatisticsConn::isP2PEnabled = [] { return false; };
        Surroundings::phone().setNetwork(Surroundings::NoNetwork);
        QCOMPARE(said(), "0 zoderi-iphone-5.0.1");
        Surroundings::phone().setNetwork(Surroundings::WiFi);
    }

    void anArchivedSearchKeepsItsFields()
    {
        const auto search = std::make_shared<SearchRequestReportData>();
        search->query = "山";
        search->act = {};
        const auto back = record<SearchRequestReportData>(*Archive::value(*Archive::bytes(objectOf(search))));
        QCOMPARE(differences(back->reportDataToDictionary(), search->reportDataToDictionary()), "");
        QVERIFY(!isPresent(back->act));
    }

    void sources()
    {
        SourceStatisticsConn &sources = SourceStatisticsConn::sharedInstance();
        QCOMPARE(sources.getVVSource(), QVariantMap({{"VS7", "11"}}));
        sources.setVVSourceWithDic({{"VS1", "1001"}});
        sources.setVVSourceWithDic({{"VS7", "13"}});
        QCOMPARE(sources.getVVSource(), QVariantMap({{"VS7", "13"}}));
        sources.setPVSourceWithDic({{"PS1", "1"}});
        sources.setPVSourceWithDic({});
        QCOMPARE(sources.getPVSource(), QVariantMap({{"PS7", "11"}}));
        QCOMPARE(sources.getFromPageSource(), QVariantMap({{"fromPageNumber", ""}, {"fromPageId", ""}}));
    }
};

QTEST_GUILESS_MAIN(ReportsTest)
#include "t_reports.moc"
