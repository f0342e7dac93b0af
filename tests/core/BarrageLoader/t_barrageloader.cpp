/*
 * Runs a loader through its token request, pushed messages, polling and writing, and compares the
 * delegate's lists with the requests that the sample service logged. The test object is the
 * delegate itself. Delayed calls are held, so their time moves only when a test calls
 * DelayedCalls::elapse, while network replies arrive in real time. steer and change script the
 * service; waits and passes measure the loader's next delayed step. The tests of
 * NewBarrageDataManager's lists hand it bodies directly, with no network between.
 */
#include "BarrageLoader/BarrageOperation.h"
#include "BarrageLoader/NewBarrageDataManager.h"
#include "BaseKit/Addresses.h"
#include "NetworkModel/Ask.h"
#include "NetworkModel/DictionaryMapping.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "Soon.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include "platform/Clock.h"
#include "platform/HeldTime.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include <QTcpServer>
#include <QtTest>

static const QString tokenPath = "/provider/v1/token", readPath = "/barrage/v2/client/liveRead", writePath = "/barrage/v2/client/liveWrite";

// The transport of bullet comments against the sample service and its broker, and the manager's lists.
class BarrageLoaderTest : public QObject, public BarrageLoaderDelegate
{
    Q_OBJECT
    TestHome home;
    TestService service;
    std::unique_ptr<BarrageLoader> loader;
    QStringList received;
    QList<Error> tokenErrors, writeErrors;
    // A member and not a local variable, so a reply that comes after the wait was given up still
    // has a place to go.
    std::shared_ptr<BarrageOperation> anchorReply;

    void didReceiveMessage(BarrageLoader *, const QList<std::shared_ptr<BarrageLiveBody>> &bodies) override
    {
        for (const auto &body : bodies)
            received << text(body->barrageContent);
    }
    void didWriteMessageFailed(BarrageLoader *, const Error &error) override { writeErrors << error; }

    // Sets the delegate before asking for the token, so no message can come too early to be
    // collected. A loader from before is destroyed by the assignment.
    void start(const QString &camera = "7011")
    {
        loader = std::make_unique<BarrageLoader>(camera);
        loader->delegate = this;
        loader->getTokenWithUUID("u1", "live", {}, [this](const Error &error) { tokenErrors << error; });
    }
    void steer(const QJsonObject &wishes) { service.set({{"barrage", wishes}}); }
    // Overrides fields in the reply to one path. A dotted key such as data.ping names a field
    // inside data.
    void change(const QString &path, const QJsonObject &values) { service.set({{path, QJsonObject{{"values", values}}}}); }
    static QString json(const QJsonObject &object) { return QJsonDocument(object).toJson(); }
    // The content is encoded twice: datas is a string that holds JSON, not an object. A message
    // with a plain object there is one of the bad ones tested below.
    static QString message(const QString &content) { return json({{"id", 1}, {"datas", json({{"barrageContent", content}})}}); }
    qsizetype count(const QString &path) { return service.log(path).size(); }
    bool isWaiting() const { return DelayedCalls::isWaiting(loader.get()); }
    // Waits in real time, up to 20 seconds, until the loader has a delayed call pending. Held time
    // stands still meanwhile.
    bool waits() { return QTest::qWaitFor([this] { return isWaiting(); }, 20000); }
    // What it waits for comes after so many seconds and no sooner.
    bool passes(double seconds)
    {
        if (!waits())
            return false;
        // For passes(2) this goes to 1.9 seconds, where the call must still be pending, and then
        // to 2.0, where it must be gone. The step itself must not plan the next one at once; that
        // has to follow from a later reply or failure.
        DelayedCalls::elapse(seconds - 0.1);
        const bool wasWaiting = isWaiting();
        DelayedCalls::elapse(0.1);
        return wasWaiting && !isWaiting();
    }
    // Publishes the same message again on each try, because one sent before the loader listens
    // would be missed. Old messages are cleared first so that a former hello doesn't count, and
    // isPushMode rules out that it came by polling. Several copies may be left in received.
    bool isPushed()
    {
        received.clear();
        const bool isHeard = QTest::qWaitFor([this] {
            steer({{"room", 7011}, {"publish", QJsonArray{message("hello")}}});
            return received.contains("hello");
        }, 20000);
        return isHeard && loader->isPushMode();
    }
    static void receive(NewBarrageDataManager &manager, const QVariantMap &body)
    {
        manager.didReceiveMessage(nullptr, {recordFromDictionary<BarrageLiveBody>(body)});
    }

private slots:
    void initTestCase()
    {
        Bundle::setService(service.url());
        Surroundings::phone().setNetwork(Surroundings::WiFi);
        // Holds the delayed calls for the whole class, so waits of 10 seconds cost no real time.
        DelayedCalls::hold();
    }
    void init()
    {
        service.set({});
        // With perSecond at 0 the tests see only the comments they send themselves.
        steer({{"broker", true}, {"perSecond", 0}});
        service.clearLog();
        received.clear();
        tokenErrors.clear();
    }
    // The loader goes before the next init changes the service, so it can't add requests to the
    // next test's log.
    void cleanup() { loader.reset(); }

    void pushedCommentsArriveAndBadOnesAreDropped()
    {
        change(tokenPath, {{"data.ping", 3}});
        start();
        QVERIFY2(isPushed(), "Is there a broker? ./test unpacks one.");
        QCOMPARE(service.log(tokenPath)[0]["query"].toString(), "flag=live&key=7011&uuid=u1");
        // Goes to a different room and must not arrive.
        steer({{"room", 7012}, {"publish", QJsonArray{message("another camera's")}}});
        // Each bad message breaks one rule: empty, not JSON, not an object, datas not a string,
        // datas holding a list, no id, or far too long. The good one comes at the end, so its
        // arrival shows that the others were passed over and the connection survived them.
        steer({{"room", 7011}, {"publish", QJsonArray{"", "no JSON", "[1]", json({{"id", 1}, {"datas", QJsonObject()}}),
                                                      json({{"id", 1}, {"datas", "[]"}}), json({{"datas", "{}"}}),
                                                      message(QString(200000, u'x')), message("last")}}});
        SOON(received.contains("last"));
        received.removeAll("hello");
        QCOMPARE(received, QStringList{"last"});
    }

    void pollsWhileTheBrokerIsAwayAndReturnsToPush()
    {
        start();
        QVERIFY(isPushed());
        steer({{"broker", false}});
        QVERIFY(passes(2));
        QVERIFY(passes(10));
        // By now the loader has dropped its session and polled, starting from cursor 0.
        QVERIFY(waits() && !loader->isPushMode() && !loader->session());
        QCOMPARE(service.log(readPath)[0]["body"].toString(), "category=live&currentTimeKey=0&device=phone&videoId=7011");

        BarrageLiveWriteData comment;
        comment.videoId = "7011";
        // These characters have a meaning in a form body, so the text comes back whole only if it
        // was encoded.
        comment.barrageContent = "a&b=c+d 100%";
        // Three writes leave two entries in the log. Without a ticket nothing is sent, the stale
        // ticket brings the one error, and the comment of the signed-in user returns through a
        // poll.
        loader->writeBarrage(comment);
        comment.ticket = "stale";
        loader->writeBarrage(comment);
        SOON(writeErrors.size() == 1);
        comment.ticket = service.signIn();
        loader->writeBarrage(comment);
        // Each try moves held time on by 2 seconds, which keeps the polls coming until the comment
        // is there.
        SOON((DelayedCalls::elapse(2), received.contains("a&b=c+d 100%")));
        QCOMPARE(count(writePath), 2);
        QVERIFY(!service.log(writePath)[1]["body"].toString().contains("ticket"));

        // A reply without a cursor is a failed poll.
        QVERIFY(waits());
        const QString cursor = loader->currentTimeKey;
        // The failed reply also carries an interval of 5, which must not be adopted: the next step
        // still comes after 2 seconds, and the next poll asks with the cursor saved above. The
        // comment must not arrive a second time either.
        change(readPath, {{"data.currentTimeKey", QJsonValue()}, {"data.interval", 5}});
        QVERIFY(passes(2) && waits());
        service.set({});
        steer({{"broker", true}});
        QVERIFY(passes(2) && waits() && loader->isPushMode());
        QCOMPARE(parameters('?' + service.log(readPath).last()["body"].toString())["currentTimeKey"], cursor);
        QCOMPARE(received.count("a&b=c+d 100%"), 1);
        QVERIFY(passes(2) && isPushed() && !isWaiting());
    }

    void comesBackAfterTheServiceWasAway()
    {
        start();
        QVERIFY(isPushed());
        service.set({{tokenPath, QJsonObject{{"status", 500}}}});
        steer({{"broker", false}});
        for (int request = 0; request < 4; ++request)
            QVERIFY(passes(2));
        // One request from start and one after each of the four waits make five.
        SOON(count(tokenPath) == 5);
        // Leaves real time for the last reply to be handled, so the check below isn't passed
        // merely by looking too early.
        QTest::qWait(100);
        QVERIFY(!isWaiting());                          // it neither polls nor tries by itself
        service.set({});
        steer({{"broker", true}});
        DelayedCalls::elapse(10);
        QVERIFY(isPushed());
    }

    void eachFailedConnectionCostsOneRetry_data()
    {
        QTest::addColumn<QJsonObject>("values");
        QTest::newRow("refused") << QJsonObject();
        QTest::newRow("closed port") << QJsonObject{{"data.syringe_port", 1}};
        QTest::newRow("no port") << QJsonObject{{"data.syringe_port", 70000}};
        QTest::newRow("no host") << QJsonObject{{"data.syringe_addr", ""}};
    }
    void eachFailedConnectionCostsOneRetry()
    {
        QFETCH(QJsonObject, values);
        QTcpServer refusing;
        QVERIFY(refusing.listen(QHostAddress::LocalHost));
        // The length is given because the reply contains a zero byte, where a plain C string would
        // end.
        connect(&refusing, &QTcpServer::newConnection, &refusing,
                [&] { refusing.nextPendingConnection()->write("\x20\x02\0\x05", 4); }); // not authorised
        // The row without values stands for the refusing server, whose port is known only once it
        // listens.
        change(tokenPath, values.isEmpty() ? QJsonObject{{"data.syringe_port", refusing.serverPort()}} : values);
        start();
        QVERIFY(passes(2) && passes(2) && waits());
        QVERIFY(!loader->isPushMode());
        // The token is asked for at the start and after each of two waits. The third failure ends
        // push mode, and no fourth request follows.
        QCOMPARE(count(tokenPath), 3);
    }

    void aSilentBrokerIsGivenUp()
    {
        QTcpServer silent;
        QVERIFY(silent.listen(QHostAddress::LocalHost));
        change(tokenPath, {{"data.syringe_port", silent.serverPort()}, {"data.ping", 1}});
        start();
        // The server accepts the connection but never answers. No held time is moved here, so the
        // loader must give up by itself within 20 real seconds; the pending connection shows that
        // it did reach the server.
        QVERIFY(waits() && silent.hasPendingConnections());
    }

    void retriesWithoutALimitEndWithTheLoader()
    {
        // A tryCount of 0 sets no limit, and with a tryInterval of -1 the retries come 10 seconds
        // apart.
        change(tokenPath, {{"data.syringe_port", 1}, {"data.tryCount", 0}, {"data.tryInterval", -1}});
        start();
        for (int retry = 0; retry < 5; ++retry)
            QVERIFY(passes(10));
        QVERIFY(waits() && loader->isPushMode());
        loader.reset();
        // A retry was pending when the loader was destroyed. If it still fired now, the count
        // below would be too high.
        DelayedCalls::elapse(100);
        start("7012");
        QVERIFY(waits());
        // One request at the start, five retries and one from the second loader make seven.
        QCOMPARE(count(tokenPath), 7);
    }

    void aTokenIsAskedForFourTimesAndAgainInTheForeground_data()
    {
        QTest::addColumn<QJsonObject>("values");
        QTest::addColumn<QString>("domain");
        QTest::newRow("refused") << QJsonObject{{"err_code", 403}} << urlErrorDomain;
        QTest::newRow("no topic") << QJsonObject{{"data.topic", QJsonValue()}} << mappingErrorDomain;
        QTest::newRow("no err_msg") << QJsonObject{{"err_msg", QJsonValue()}} << mappingErrorDomain;
    }
    void aTokenIsAskedForFourTimesAndAgainInTheForeground()
    {
        QFETCH(QJsonObject, values);
        QFETCH(QString, domain);
        change(tokenPath, values);
        start();
        // Three waits of 10 seconds lie between the four requests, and a single error is reported
        // after the last.
        QVERIFY(passes(10) && passes(10) && passes(10));
        SOON(tokenErrors.size() == 1);
        QCOMPARE(tokenErrors[0].domain, domain);
        QVERIFY(!isWaiting() && count(tokenPath) == 4);
        service.set({});
        // Leaving and returning to the foreground is what starts a new round of requests.
        Surroundings::phone().setState(Surroundings::Background);
        Surroundings::phone().setState(Surroundings::Active);
        QVERIFY(isPushed());
    }

    void pushesOverTheNextNetwork()
    {
        start();
        QVERIFY(isPushed());
        Surroundings::phone().setNetwork(Surroundings::NoNetwork);
        Surroundings::phone().setNetwork(Surroundings::WiFi);
        // Checked without running the event loop in between, so the return of the network itself
        // must have begun the connection. The count below shows that the old token is used again.
        QCOMPARE(loader->session()->status(), MqttSession::Connecting);
        QVERIFY(isPushed() && count(tokenPath) == 1);
    }

    void nothingRunsInTheBackground()
    {
        start();
        Surroundings::phone().setState(Surroundings::Background);
        // The token still arrives in the background, but no session is opened with it until the
        // app is active.
        SOON(loader->authToken);
        QVERIFY(!loader->session());
        Surroundings::phone().setState(Surroundings::Active);
        QVERIFY(isPushed() && count(tokenPath) == 1);

        // Away and back while a poll is under way leaves one chain.
        steer({{"broker", false}});
        QVERIFY(passes(2) && passes(10));
        Surroundings::phone().setState(Surroundings::Background);
        QVERIFY(!isWaiting());
        Surroundings::phone().setState(Surroundings::Active);
        SOON(count(readPath) == 1);
        QVERIFY(passes(10) && passes(2) && waits());
        // The poll that was under way counts as one, and the waits of 10 and 2 seconds add one
        // each. A second chain of polls would give more than three.
        QCOMPARE(count(readPath), 3);
    }

    void filesByTypeAndLevel_data()
    {
        QTest::addColumn<QVariantMap>("body");
        QTest::addColumn<int>("list");
        QTest::addColumn<QString>("title");
        QTest::newRow("plain") << QVariantMap{} << 0 << "text";
        QTest::newRow("negative") << QVariantMap{{"userLevel", -5}} << 0 << "text";
        // The last level of the first list; one more opens the second, and 0x8000000 the third.
        // From 0x10000000 on a comment is dropped, which the table writes as list -1.
        QTest::newRow("top of the first") << QVariantMap{{"userLevel", 0x3FFFFFF}} << 0 << "text";
        QTest::newRow("second") << QVariantMap{{"userLevel", 0x4000000}} << 1 << "text";
        QTest::newRow("third") << QVariantMap{{"userLevel", 0x8000000}} << 2 << "text";
        QTest::newRow("too high") << QVariantMap{{"userLevel", 0x10000000}} << -1 << "";
        // The type outranks the level: type 1 goes to the third list even at level 0, and type 2
        // to the first even at a high level. Type 3 takes its title from tip, and only for product
        // 1.
        QTest::newRow("type 1") << QVariantMap{{"type", 1}, {"userLevel", 0}} << 2 << "text";
        QTest::newRow("type 2") << QVariantMap{{"type", 2}, {"userLevel", 0x8000000}} << 0 << "";
        QTest::newRow("notice") << QVariantMap{{"type", 3}, {"productId", 1}} << 0 << "tip";
        QTest::newRow("other product") << QVariantMap{{"type", 3}, {"productId", 2}} << -1 << "";
        // Values of an unfitting kind count as a plain comment at level 0.
        QTest::newRow("other types") << QVariantMap{{"type", QVariantList{1}}, {"userLevel", QVariantMap()}} << 0 << "text";
    }
    void filesByTypeAndLevel()
    {
        QFETCH(QVariantMap, body);
        QFETCH(int, list);
        QFETCH(QString, title);
        NewBarrageDataManager manager(7011, "live", "name");
        body.insert({{"barrageContent", "text"}, {"tip", "tip"}});
        receive(manager, body);
        // All three lists are checked, so a comment filed twice is noticed. For list -1 each must
        // be empty.
        for (int level = 0; level < 3; ++level)
            QCOMPARE(manager.levelArray(level).size(), level == list ? 1u : 0u);
        QCOMPARE(manager.barrageShouldToAdd(true).value_or(NewBarrageData()).title, title);
    }

    void capsAndPicks()
    {
        NewBarrageDataManager manager(7011, "live", "name");
        const auto fill = [&](int level, int from, int to) {
            for (int number = from; number <= to; ++number)
                receive(manager, {{"barrageContent", number}, {"userLevel", level}});
        };
        // New comments go in at the front, so index 99 is the oldest of a full list of 100.
        const auto oldest = [&](int list) { return manager.levelArray(list)[99].title + ',' + manager.levelArray(list)[98].title; };
        fill(0x8000000, 1, 101);
        // The 101st comment pushes out number 2 and leaves number 1; below, the 102nd pushes out
        // number 1.
        QCOMPARE(oldest(2), "1,3");
        fill(0, 1001, 1101);
        QCOMPARE(oldest(0), "1001,1003");
        fill(0x8000000, 102, 102);
        QCOMPARE(oldest(2), "3,4");
        // Both calls give number 3, the oldest of the highest list, although the first list is
        // full too. Afterwards the first and the third list are each one shorter.
        QCOMPARE(manager.barrageShouldToAdd(false)->title, "3");
        QCOMPARE(manager.barrageShouldToAdd(true)->title, "3");
        QVERIFY(manager.levelArray(0).size() == 99 && manager.levelArray(2).size() == 99);

        Clock::set([] { return 1000.5; });
        // A missing time counts as over. At 1000.5 a comment from 994 is 6.5 seconds old and over,
        // while one from 995, at 5.5 seconds, still counts.
        QVERIFY(manager.isBarrageOverTime({}) && manager.isBarrageOverTime("994") && !manager.isBarrageOverTime("995"));
        // Gives the real clock back to the tests that follow.
        Clock::set({});
    }

    void sendsAndHidesTheEchoForTwentySeconds()
    {
        auto user = std::make_shared<UserInfoData>();
        user->uuid = "me";
        UserInfoAccesser::saveUserData(user);
        UserInfoAccesser::saveUserTicket("t1");
        NewBarrageDataManager manager(7011, "live", "盛典");
        // Files a comment from the given user and tries to take it out again at once; a hidden
        // echo gives no value.
        const auto isShown = [&](const QString &uuid) {
            receive(manager, {{"barrageContent", "x"}, {"uuid", uuid}});
            return manager.barrageShouldToAdd(true).has_value();
        };
        manager.sendBarrageWithMessage("你好");
        SOON(count(writePath) == 1);
        // Comparing the whole map also shows that the ticket isn't sent in the body.
        QCOMPARE(parameters('?' + service.log(writePath)[0]["body"].toString()),
                 QVariantMap({{"uuid", "me"}, {"channel", "live"}, {"category", "live"}, {"videoId", "7011"}, {"videoName", "盛典"},
                              {"pos", "0"}, {"barrageContent", "你好"}, {"device", "phone"}}));
        DelayedCalls::elapse(15);
        // The second message starts the twenty seconds anew. After 19 more the echo is still
        // hidden, though 34 have passed since the first, and one second later it shows.
        manager.sendBarrageWithMessage("再来");
        DelayedCalls::elapse(19);
        QVERIFY(!isShown("me") && isShown("other"));
        DelayedCalls::elapse(1);
        QVERIFY(isShown("me"));
    }

    void anAnchorsRoomIsPolled()
    {
        steer({{"perSecond", 100}});
        // Reads one page of comments from the given cursor. A request that fails or takes over 20
        // seconds gives an empty record, so callers can read datas without a check for null.
        const auto read = [this](const QString &cursor) {
            anchorReply = nullptr;
            ask<BarrageOperation>(BarrageOperation::buildOperationWithParams({{"videoId", "801"}, {"category", "live"}, {"currentTimeKey", cursor}}),
                                  [this](const auto &reply) { anchorReply = reply; }, {});
            return QTest::qWaitFor([this] { return bool(anchorReply); }, 20000) ? anchorReply->dataRecord() : std::make_shared<BarrageData>();
        };
        QCOMPARE(read("0")->datas.count(), 0);
        // The service needs a moment to make comments, so the read is repeated until there are
        // some. Cursor 0 brings none, and neither does one far ahead.
        SOON(read("1")->datas.count() > 0);
        const auto first = read("1");
        QVERIFY(integer(first->total) == first->datas.count() && !text(first->datas.all()[0]->barrageContent).isEmpty());
        QCOMPARE(read("999999999")->datas.count(), 0);
    }
};

QTEST_MAIN(BarrageLoaderTest)
#include "t_barrageloader.moc"
