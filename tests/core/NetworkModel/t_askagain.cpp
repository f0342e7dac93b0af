/*
 * Checks when a failed request is asked again, first on AskAgain alone and then through Ask,
 * service calls and a local server. DelayedCalls::elapse() brings on the waits, while real
 * requests still need the event loop. m_answer decides what the server says next, and an empty one
 * makes it cut the connection, so a test sets it before it starts a call.
 */
#include "NetworkModel/Ask.h"
#include "NetworkModel/JsonDataCache.h"
#include "NetworkModel/ServiceCall.h"
#include "Server.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include "platform/Log.h"
#include "platform/NotificationCenter.h"
#include "platform/Surroundings.h"
#include <QtTest>
#include <atomic>

class Page : public JsonData
{
    Q_GADGET
    RECORD(Page, JsonData)
};

class t_askagain : public QObject
{
    Q_OBJECT

    TestHome home;
    QByteArray m_answer;
    Server m_server{[this](QTcpSocket *socket, const Server::Request &) {
        m_answer.isEmpty() ? socket->abort() : void(socket->write(m_answer));
    }};

private slots:
    void initTestCase() { Bundle::setService(m_server.url()); }
    void cleanup() { Surroundings::phone().setNetwork(std::nullopt); }

    // What asks again fails each time.
    void asksAtGrowingDistancesAndWhenSomethingChanges()
    {
        AskAgain again;
        int asked = 0;
        // An ask leaves word for the next one, like a request that fails without end; askedIn()
        // counts the asks that an event and the time after it bring.
        const Call ask = [&] { ++asked, again.leaveWord([&] { ask(); }); };
        const auto askedIn = [&](double seconds, const Call &event = [] {}) {
            const int before = asked;
            event();
            DelayedCalls::elapse(seconds);
            return asked - before;
        };
        Surroundings &phone = Surroundings::phone();
        // Taken before the trouble begins: an answer to a call this old proves nothing about the
        // present, so further down it must not set off another ask.
        const int earlierCall = AskAgain::callBegins();
        ask();
        QCOMPARE(askedIn(9), 0);
        QCOMPARE(askedIn(2), 1);
        // The numbers fit waits that double from 10 s: 10 + 20 + 40 + 80 + 160 + 320 = 630, with
        // one ask after each wait and then silence.
        QCOMPARE(askedIn(3600), 5);                     // until 630 s have passed

        QCOMPARE(askedIn(0, [&] { AskAgain::callAnswered(earlierCall); }), 0);
        QCOMPARE(askedIn(0, [] { AskAgain::callAnswered(AskAgain::callBegins()); }), 1);
        QCOMPARE(askedIn(0, [] { AskAgain::callAnswered(AskAgain::callBegins()); }), 0);      // once for each trouble

        QCOMPARE(askedIn(3600, [&] { phone.setNetwork(Surroundings::NoNetwork); }), 0);
        // The change of network and the notification come together and may lead to one ask, not
        // two.
        QCOMPARE(askedIn(0, [&] { phone.setNetwork(Surroundings::WiFi), NotificationCenter::post("NetworkStatusChanged"); }), 1);
        QCOMPARE(askedIn(3600, [&] { phone.setState(Surroundings::Background); }), 0);
        // Seven are one at once on the return and six after the growing waits.
        QCOMPARE(askedIn(3600, [&] { phone.setState(Surroundings::Active); }), 7);

        again.cancel();
        QCOMPARE(askedIn(3600, [] { AskAgain::callAnswered(AskAgain::callBegins()); }), 0);
    }

    void aFailureLeavesALineInTheLog()
    {
        struct Lines : Log::Logger
        {
            void write(const QString &line) override { all << line; }
            QStringList all;
        };
        const auto lines = std::make_shared<Lines>();
        Log::add(lines);
        m_answer = reply(R"({"err_code":10002,"err_msg":"no"})");
        bool isRefused = false;
        ask<Page>(serviceCall<Page>("media", {{"mobile", "13800000001"}}, ReplyCache::Off), {}, [&](const NoAnswer &why) { isRefused = why.isRefused(); });
        QTRY_VERIFY(isRefused);
        // The logger's lines are counted right afterwards, so they have to be written out first.
        Log::flush();
        Log::remove(lines);
        QCOMPARE(lines->all.size(), 1);
        QVERIFY2(lines->all[0].endsWith("-> 10002 no") && !lines->all[0].contains("138"), qPrintable(lines->all[0]));
    }

    // A page that has a kept copy. The trouble is recorded once, but for a lost connection.
    void asksAgainOnlyWithoutAnAnswer_data()
    {
        // Seven calls are the first one and six repeats. A refusal with an err_code is an answer
        // too, so it ends the asking.
        QTest::addColumn<QByteArray>("sent");
        QTest::addColumn<int>("callsInAnHour");
        QTest::addColumn<int>("records");
        QTest::newRow("answered") << reply(R"({"err_code":200,"data":{}})") << 1 << 0;
        QTest::newRow("refused") << reply(R"({"err_code":10011,"err_msg":"no"})") << 1 << 0;
        QTest::newRow("an HTTP error") << reply("{}", "500 Internal Server Error") << 7 << 1;
        QTest::newRow("a hotel's sign-in page") << reply("<html>") << 7 << 1;
        QTest::newRow("a lost connection") << QByteArray() << 7 << 0;
    }
    void asksAgainOnlyWithoutAnAnswer()
    {
        QFETCH(QByteArray, sent);
        QFETCH(int, records);
        std::atomic<int> told = 0;                          // the bus has a thread of its own
        int calls = 0;
        Bus::subscribe(this, "StatisticsModelRecordNotification", [&](const QVariantMap &) { ++told; });
        Ask<Page> page;
        const auto load = [&] {
            page.askTillAnswered([&] { return ++calls, serviceCall<Page>("media", {}, ReplyCache::On); }, {}, {});
        };
        const auto hasEnded = [&] { return !page.operation()->success; };
        // The good answer at the start of a round fills the cache and ends the earlier trouble, so
        // the second round may record again: an HTTP error gives 1, then 2.
        for (int trouble = 1; trouble <= 2; ++trouble) {
            m_answer = reply(R"({"err_code":200,"data":"kept"})");
            load();
            QTRY_VERIFY(hasEnded());
            m_answer = sent;
            calls = 0;
            load();
            for (int seconds = 0; seconds < 3600; seconds += 5) {
                // The request must end before time moves on, as the next wait begins with its
                // failure.
                QTRY_VERIFY(hasEnded());
                DelayedCalls::elapse(5);
            }
            QTEST(calls, "callsInAnHour");
            QTRY_COMPARE(told, records * trouble);
        }
        Bus::unsubscribe(this);
    }
};

QTEST_GUILESS_MAIN(t_askagain)
#include "t_askagain.moc"
