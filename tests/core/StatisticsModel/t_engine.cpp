#include "BaseKit/FailureRecord.h"
#include "LogModel/RIVOLogFormatter.h"
#include "NetworkModel/ApiPath.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "ServiceApi/ModuleConfig.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "StatisticsModel/Collector.h"
#include "unused/core/ExceptionConn.h"
#include "StatisticsModel/KXStatisticsGUID.h"
#include "StatisticsModel/ReportText.h"
#include "StatisticsModel/StatisticsDataSender.h"
#include "StatisticsModel/StatisticsEngine.h"
#include "StatisticsModel/StatisticsMemoryCache.h"
#include "StatisticsModel/StatisticsModel.h"
#include "unused/core/StatisticsPoint.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include "platform/Clock.h"
#include "platform/Folders.h"
#include "platform/Log.h"
#include "platform/UserDefaults.h"
#include <QJsonArray>
#include <QJsonDocument>
#include <QUrlQuery>
#include <QtTest>

class RankPage : public QObject
{
    Q_OBJECT
    Q_PROPERTY(int channel MEMBER channel)
    Q_PROPERTY(QString name MEMBER name)
public:
    int channel = 42;
    QString name = "rank";
};

class HotRankPage : public RankPage
{
    Q_OBJECT
};

class t_engine : public QObject
{
    Q_OBJECT
    TestHome home;
    TestService service;
    const std::shared_ptr<StatisticsConfig> config = [this] {
        Bundle::setService(service.url());
        return StatisticsConfig::sharedConfig();
    }();

    QList<QJsonObject> arrived(const QString &path, int count = 1)
    {
        QList<QJsonObject> found;
        if (!QTest::qWaitFor([&] { return (found = service.log(path)).size() >= count; }))
            qWarning() << path << "got" << found;
        return found;
    }
    static QUrlQuery query(const QJsonObject &request) { return QUrlQuery(request["query"].toString()); }
    static QString value(const QJsonObject &request, const QString &name)
    {
        return query(request).queryItemValue(name, QUrl::FullyDecoded);
    }
    static QJsonValue body(const QJsonObject &request)
    {
        const QJsonDocument json = QJsonDocument::fromJson(request["body"].toString().toUtf8());
        return json.isArray() ? QJsonValue(json.array()) : QJsonValue(json.object());
    }
    static QString header(const QJsonObject &request, const QString &name)
    {
        const QJsonObject headers = request["headers"].toObject();
        for (auto one = headers.begin(); one != headers.end(); ++one)
            if (one.key().compare(name, Qt::CaseInsensitive) == 0)
                return one->toString();
        return {};
    }
    static qsizetype stored(const QString &event = "APLAY") { return StatisticsModel::objectsForEvent(event).size(); }
    static void sendBatch() { Bus::publish("StatisticsModelBatchReportNotification"); }

private slots:
    void initTestCase()
    {
        Surroundings::phone().setNetwork(Surroundings::WiFi);
        service.set({{"/mobile/distribute.do", QJsonObject{{"body", R"({"data":714000123456789012})"}, {"times", 1}}}});
        QTRY_COMPARE(KXStatisticsGUID::sharedGUID()->guid(), "714000123456789012");     // a number will do
        QCOMPARE(UserDefaults::value("GUID").toString(), KXStatisticsGUID::sharedGUID()->guid());
        QCOMPARE(value(arrived("/mobile/distribute.do").first(), "deviceid").size(), 36);
    }

    void cleanup()
    {
        Surroundings::phone().setNetwork(Surroundings::WiFi);
        service.set({});
        service.clearLog();
        StatisticsModel::removeObjectsForEvent("APLAY");
        StatisticsModel::removeObjectsForEvent("HRC");
        config->maxRecordCount = 100;
        config->useLocalDB = true;
    }

    void identifiers()
    {
        KXStatisticsGUID *const holder = KXStatisticsGUID::sharedGUID();
        QVERIFY(QRegularExpression("^[0-9a-f]{32}$").match(holder->getUUID()).hasMatch());
        QVERIFY(holder->getUUID() != holder->getUUID());
        const QString session = holder->getAdSessionIdWithChange(false);
        QCOMPARE(holder->getAdSessionIdWithChange(false), session);
        QVERIFY(holder->getAdSessionIdWithChange(true) != session);
    }

    void sendsFailures()
    {
        publishInstallNotification("u-1", "17", "远山");
        publishRecordNotification("01.100001", "reason:连接 断了____url:http://a/?ticket=secret&b=1", false);
        const QJsonObject request = arrived("/data.cgi").first();
        QCOMPARE(request["method"], "POST");
        const QUrlQuery form(request["body"].toString());
        const QByteArray data = form.queryItemValue("data", QUrl::FullyDecoded).toUtf8();
        const QJsonObject record = QJsonDocument::fromJson(data).object();
        QCOMPARE(record["error_code"], "01.100001");
        QCOMPARE(QUrl::fromPercentEncoding(record["error_detail"].toString().toUtf8()), "reason:连接 断了____url:http://a/?ticket=&b=1");
        QVERIFY(record["error_detail"].toString().startsWith("reason:%E8%BF%9E%E6%8E%A5%20"));
        QCOMPARE(record["user_account"], "远山");
        QCOMPARE(record["user_id"], "17");
        QCOMPARE(record["apk_version"], "zoderi_iPhone_5.0.1");
        QCOMPARE(record["network"], "WIFI");
        QCOMPARE(record["error_time"].toString().size(), 19);

        service.clearLog();
        Surroundings::phone().setNetwork(Surroundings::NoNetwork);
        publishRecordNotification("01.", "lost", false);
        Surroundings::phone().setNetwork(Surroundings::WiFi);
        publishRecordNotification("01.", "waited for", true);      // has arrived when this returns
        QCOMPARE(service.log("/data.cgi").size(), 1);

        ExceptionConn::configCommonParams("17", "远山");
        ExceptionConn::buildExceptionOperation("03.", "direct", false);
        QVERIFY(arrived("/data.cgi", 2).last()["body"].toString().contains("\"error_detail\": \"direct\""));
    }

    void noFailedCallTellsTheTicket_data()
    {
        QTest::addColumn<QJsonObject>("fault");
        QTest::newRow("refused") << QJsonObject{{"status", 500}};
        QTest::newRow("echoed") << QJsonObject{{"body", "<p>&quot;ticket&quot;:&quot;c0ffee5ecret&quot; name=\"ticket\"\r\n\r\nc0ffee5ecret"}};
    }
    void noFailedCallTellsTheTicket()
    {
        QFETCH(QJsonObject, fault);
        struct Witness : Log::Logger, JsonHttpOperationDelegate
        {
            void write(const QString &line) override { lines += line; }
            QString lines;
        };
        const auto witness = std::make_shared<Witness>();
        witness->formatter = &RIVOLogFormatter::formatLogMessage;
        Log::add(witness);
        UserInfoAccesser::saveUserTicket("c0ffee5ecret");
        QList<OperationPtr> calls{YFConfigData::buildYFStatusOperation()};
        for (const QString &key : Bundle::propertyList("ApiPath").keys())
            calls << ZoderiJsonHttpOperation::buildOperation(ApiPath::methodForKey(key), ApiPath::absolutePathForKey(key), {}, nullptr);
        QJsonObject faults;
        for (const OperationPtr &call : std::as_const(calls))
            faults.insert(call->request.url.path(), fault);
        service.set(faults);
        for (const OperationPtr &call : std::as_const(calls)) {
            call->delegate = witness.get();
            call->startOperation();
        }
        UserInfoAccesser::saveUserTicket({});           // they fail all the same

        QTRY_COMPARE_WITH_TIMEOUT(service.log("/data.cgi").size(), calls.size(), 40000);
        for (const QJsonObject &record : service.log("/data.cgi"))
            QVERIFY2(!record["body"].toString().contains("c0ffee5ecret"), qPrintable(record["body"].toString()));
        Log::flush();
        Log::remove(witness);
        QVERIFY(!witness->lines.isEmpty() && !witness->lines.contains("c0ffee5ecret"));
    }

    void blankingLeavesTheJsonWhole()
    {
        const QVariantMap report{{"a", "ticket=x''"}, {"b", QVariantList{QVariantMap{{"ticket", QVariant()}}, "u?ticket=t&v"}}, {"ticket", 12}};
        QCOMPARE(reportJson(report), R"({"a":"ticket=''","b":[{"ticket":""},"u?ticket=&v"],"ticket":""})");
    }

    void sendsReports()
    {
        const auto publish = [](const char *topic, const QVariant &params, Collector::Name collector) {
            Bus::publish(topic, {{"params", params}, {"log_url", Collector::url(collector)}});
        };
        publish("StatisticsModelPlayerNotification", QVariantMap{{"vid", "7"}, {"url", "http://a/v?ticket=secret"}}, Collector::PlayLog);
        const QJsonObject single = arrived("/dispatcher.do").first();
        QCOMPARE(body(single), (QJsonObject{{"vid", "7"}, {"url", "http://a/v?ticket="}, {"sid", StatisticsModel::sessionId()}}));
        QCOMPARE(header(single, "Content-Type"), "application/json");
        publish("StatisticsModelPlayerNotification", QVariantList{QVariantMap{{"vid", "7"}}}, Collector::PlayLog);
        const QJsonObject several = arrived("/dispatcher.do", 2).last();
        QCOMPARE(body(several), (QJsonArray{QJsonObject{{"vid", "7"}}}));
        QCOMPARE(header(several, "Content-Type"), "text/plain");
        QCOMPARE(header(several, "special"), "true");
        publish("StatisticsModelPlayerNotification", QVariantMap{{"page", QVariant::fromValue(this)}}, Collector::PlayLog);

        publish("StatisticsModelPlayerQualityNotification", QVariantMap{{"l", "0"}, {"t", 4}, {"z", "a b"}}, Collector::Quality);
        QCOMPARE(arrived("/info.php").first()["query"], "t=4&z=a%20b&l=0");
        Bus::publish("StatisticsModelSearchNotifification", {{"kw", "晚间"}, {"net", "1"}});
        QCOMPARE(value(arrived("/a.gif").first(), "kw"), "晚间");
        Bus::publish("RelevantModelNotification", {{"vid", "7"}});
        QCOMPARE(arrived("/rpt").first()["query"], "vid=7");
        publish("StatisticsModelADMonitorNotification", QVariantMap{{"net", 1}, {"d", ""}}, Collector::ADTracking);
        QCOMPARE(arrived("/v1/t").first()["body"], "d=&net=1");
        publish("StatisticsModelLiveADMonitorNotification", QVariantMap{{"net", 1}}, Collector::ADError);
        QCOMPARE(arrived("/v1/r").first()["query"], "net=1");
        QCOMPARE(service.log("/dispatcher.do").size(), 2);         // what has no form in JSON isn't sent
        QVERIFY(service.log("/data.cgi").isEmpty());
    }

    void playsWaitForTheNetwork()
    {
        Surroundings::phone().setNetwork(Surroundings::NoNetwork);
        for (const char *video : {"1", "2", "3"})
            QVERIFY(StatisticsModel::realTimeEvent("APLAY", {{"vid", video}}));
        QVERIFY(!StatisticsModel::addEvent("APLAY", {{"page", QVariant::fromValue(this)}}));
        QVERIFY(!StatisticsModel::addEvent("APLAY", {}));
        sendBatch();
        QCOMPARE(stored(), 3);
        Surroundings::phone().setNetwork(Surroundings::WiFi);
        sendBatch();
        sendBatch();                                    // the first is on its way
        QTRY_COMPARE(stored(), 0);
        const QList<QJsonObject> requests = service.log("/dispatcher.do");
        QCOMPARE(requests.size(), 1);
        QCOMPARE(body(requests.first()), (QJsonArray{QJsonObject{{"vid", "1"}}, QJsonObject{{"vid", "2"}}, QJsonObject{{"vid", "3"}}}));
        QCOMPARE(header(requests.first(), "special"), "true");
    }

    void anEventIsQueuedOrSent()
    {
        QVERIFY(StatisticsModel::event("LIKE", {{"vid", "kept"}}));
        config->useLocalDB = false;
        QVERIFY(!StatisticsModel::event("LIKE", {{"vid", "sent"}}));
        const auto isSent = [](const QJsonObject &request) { return body(request)["vid"] == "sent"; };
        QTRY_VERIFY_WITH_TIMEOUT(std::ranges::any_of(service.log("/dispatcher.do"), isSent), 20000);
        QCOMPARE(stored("LIKE"), 1);
        StatisticsModel::removeObjectsForEvent("LIKE");
    }

    void theMemoryKeepsLists()
    {
        StatisticsMemoryCache::setObject("no list", "text");
        for (const char *key : {"list", "text"}) {
            StatisticsMemoryCache::setArrayObject(1, key);
            StatisticsMemoryCache::setArrayObject(2, key);
            StatisticsMemoryCache::removeArrayObject(1, key);
        }
        QCOMPARE(StatisticsMemoryCache::objectForKey("list").toList(), QVariantList{2});
        QCOMPARE(StatisticsMemoryCache::objectForKey("text"), "no list");
    }

    void batchesAreLimitedAndRepeated()
    {
        for (int i = 0; i < 5; ++i)
            StatisticsModel::addEvent("APLAY", {{"vid", i}});
        Database database(Folders::library() + "/statistics.database.sqlite");
        QVERIFY(database.execute("UPDATE `statistics.events` SET attributes = '{' WHERE primaryKey = ?",
                                 {StatisticsModel::objectsForEvent("APLAY").first().primaryKey}));
        QVERIFY(StatisticsModel::objectsForEvent("APLAY", -1).isEmpty());
        config->maxRecordCount = {};
        sendBatch();
        QTest::qWait(50);
        QCOMPARE(stored(), 5);
        config->maxRecordCount = 3;
        service.set({{"/dispatcher.do", QJsonObject{{"status", 500}, {"times", 1}}}});
        sendBatch();
        QTRY_COMPARE(stored(), 2);                      // one of the three was unreadable
        QList<QJsonObject> requests = service.log("/dispatcher.do");
        QCOMPARE(requests.size(), 2);
        QCOMPARE(requests[0]["body"], requests[1]["body"]);
        QCOMPARE(body(requests[0]), (QJsonArray{QJsonObject{{"vid", 1}}, QJsonObject{{"vid", 2}}}));

        service.set({{"/dispatcher.do", QJsonObject{{"body", "html"}}}});           // a hotel's sign-in page
        QTRY_VERIFY((sendBatch(), service.log("/dispatcher.do").size() >= 4));
        service.set({{"/dispatcher.do", QJsonObject{{"status", 500}, {"times", 2}}}});
        QTRY_VERIFY((sendBatch(), service.log("/dispatcher.do").size() >= 6));
        QCOMPARE(stored(), 2);
        QTRY_VERIFY((sendBatch(), stored() == 0));
    }

    void playsAreStoredWhenTheCollectorFails()
    {
        service.set({{"/dispatcher.do", QJsonObject{{"status", 500}}}});
        QVERIFY(!StatisticsModel::realTimeEvent("APLAY", {{"vid", "1"}}));
        QTRY_COMPARE(stored(), 1);
        QCOMPARE(service.log("/dispatcher.do").size(), 2);
        config->useLocalDB = false;
        StatisticsModel::realTimeEvent("APLAY", {{"vid", "2"}});
        arrived("/dispatcher.do", 4);
        QTest::qWait(50);
        QCOMPARE(stored(), 1);
    }

    void timesRequestsForSources()
    {
        StatisticsModel *const engine = StatisticsModel::sharedModel();
        engine->registNetworkingStatistics();
        engine->registNetworkingStatistics();
        std::atomic<double> now = 1000.5;
        Clock::set([&] { return now.load(); });
        service.set({{"/v6/video/getSource", QJsonObject{{"delay", 300}}}});
        HttpManager manager;
        const auto ask = [&](const QString &path) {
            const auto operation = std::make_shared<HttpOperation>(
                manager.request("GET", service.url().resolved(path), {{"ticket", "secret"}}, HttpManager::Form));
            manager.queue.add(operation);
            QTest::qWait(100);
            now = now + 0.2501;
            QTRY_VERIFY(operation->isFinished());
        };
        ask("/v1/filter");
        ask("/v6/video/getSource");
        QTRY_COMPARE(stored("HRC"), 1);
        const QVariantMap time = StatisticsModel::objectsForEvent("HRC").first().attributesObject;
        QCOMPARE(time["addtime"].toInt(), 1001);
        QCOMPARE(time["usetime"].toInt(), 251);
        QCOMPARE(QUrl(time["url"].toString()).query(), "ticket=");
        service.set({{"/v6/video/getSource", QJsonObject{{"delay", 300}, {"drop", true}}}});
        now = 2000.9;
        ask("/v6/video/getSource");
        QTRY_COMPARE(stored("HRC"), 2);
        QCOMPARE(StatisticsModel::objectsForEvent("HRC").last().attributesObject["usetime"].toInt(), 0);
        QCOMPARE(StatisticsModel::objectsForEvent("HRC").last().attributesObject["addtime"].toInt(), 2000);
        Clock::set({});

        int ticks = 0;
        QObject listener;
        Bus::subscribe(&listener, "StatisticsModelHttpRequestConsumingBatchReportNotification", [&](const QVariantMap &) { ++ticks; });
        engine->startBatchReportTimer(30);
        DelayedCalls::elapse(89);
        QCOMPARE(ticks, 1);
        DelayedCalls::elapse(2);
        QCOMPARE(ticks, 2);
        QTRY_COMPARE(stored("HRC"), 0);
        QCOMPARE(body(arrived("/v1.gif").first()).toArray().size(), 2);
        config->useLocalDB = false;
        DelayedCalls::elapse(1000);
        QCOMPARE(ticks, 3);
        engine->unregistNetworkingStatistics();
    }

    void reportsPages()
    {
        publishInstallNotification("u-1", "17", "");
        const auto show = [](const char *number, const char *id, const char *back = "") {
            StatisticsModel::postPageViewStatisticsNotification(number, id, "", "", back);
        };
        int count = 0;
        const auto last = [&] { return arrived("/pv.php", ++count).last(); };
        show("1", "a", "0");
        const QJsonObject first = last();
        const std::pair<const char *, QString> expected[] = {
            {"fpn", ""}, {"fpid", ""}, {"cpn", "1"}, {"cpid", "a"}, {"av", "zoderi-iphone-5.0.1"}, {"sv", "iphone-9.30"}, {"nt", "1"},
            {"act", "pvs"}, {"uuid", "u-1"}, {"sid", StatisticsModel::sessionId()}, {"guid", KXStatisticsGUID::sharedGUID()->guid()}};
        for (const auto &[name, text] : expected)
            QCOMPARE(value(first, name), text);
        show("1", "a");                                 // the same page
        StatisticsModel::sharedModel()->setP2PEnable(true);
        show("1", "b", "1");                            // keeps no way back
        QCOMPARE(value(last(), "av"), "zoderi-iphone-5.0.1.1");
        StatisticsModel::sharedModel()->setP2PEnable(false);
        show("2", "c", "1");
        QCOMPARE(value(last(), "fpid"), "b");
        QCOMPARE(StatisticsModel::getFromPage(), (QVariantMap{{"fromPageNumber", "2"}, {"fromPageId", "c"}}));
        StatisticsModel::postBackStatisticsNotification("3");
        StatisticsModel::postBackStatisticsNotification("2");
        const QJsonObject back = last();
        QCOMPARE(value(back, "cpid"), "b");
        QCOMPARE(value(back, "fpid"), "c");
    }

    void reportsHookedPages()
    {
        StatisticsModel::setupPageViewStatisticsWithSPOCs(
            {QVariantMap{{"class", "RankPage"}, {"selector", "viewDidAppear:"}, {"pageNumber", "5.1"}, {"pageId", "self/channel"},
                         {"cid", "self/list/name"}, {"plid", "17"}},
             QVariantMap{{"class", "RankPage"}, {"selector", "viewDidAppear:"}}, "nonsense"});
        HotRankPage page;
        StatisticsEngine::methodHasRun(&page, "viewDidLoad");
        StatisticsEngine::methodHasRun(&page, "viewDidAppear:");
        const QJsonObject view = arrived("/pv.php").first();
        QCOMPARE(value(view, "cpn"), "5.1");
        QCOMPARE(value(view, "cpid"), "42");
        QCOMPARE(value(view, "cid"), "rank");
        QCOMPARE(value(view, "plid"), "");
        QCOMPARE(service.log("/pv.php").size(), 1);
    }
};

QTEST_GUILESS_MAIN(t_engine)
#include "t_engine.moc"
