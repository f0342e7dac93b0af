/*
 * Checks how stream addresses are fetched, judged and rewritten, and which error codes come back
 * when a step fails. The network tests run against small local servers, and the calls under test
 * return their result directly, so it can be compared without waiting. A failure may show up
 * twice, as a code in the result and as a notification on the bus that lands in record, which has
 * to be cleared before the next call is judged.
 */
#include "NetworkModel/CDNApi.h"
#include "NetworkModel/CDNErrorCode.h"
#include "unused/core/HostPolicy.h"
#include "NetworkModel/SourceAddresses.h"
#include "Server.h"
#include "platform/Bus.h"
#include <QTest>

class t_dispatch : public QObject
{
    Q_OBJECT

    QVariantMap record;                                 // the last failure

    // A map without errorCode gives an empty string, which the tables use for success.
    static QString codes(const QVariantMap &error) { return error.value("errorCode").toString(); }

private slots:
    void init()
    {
        record.clear();
        Bus::subscribe(this, "StatisticsModelRecordNotification", [this](const QVariantMap &data) { record = data; });
    }
    void cleanup() { Bus::unsubscribe(this); }

    // The codes begin with the step. Some URL errors have a number of their own: step 2 with -1003
    // or -1006, both failures to find a host, gives 203001. An error without one, such as 7 in
    // step 1, gives 11.7 and carries words joined as domain, reason, description.
    void codesFailedSteps()
    {
        const auto url = [](int code) { return Error{urlErrorDomain, code, "words", "why"}; };
        const struct { int step; Error error; QString code, words; } cases[] = {
            {2, {}, "22.0", ""},
            {3, url(-1001), "303000", ""},
            {2, url(-1003), "203001", ""},
            {2, url(-1006), "203001", ""},
            {2, url(-1004), "203009.-1004", ""},
            {2, url(-1009), "203009.-1009", ""},
            {2, url(-1000), "22.-1000", "NSURLErrorDomain_why_words"},
            {1, url(7), "11.7", "NSURLErrorDomain_why_words"},
            {3, {"AVFoundationErrorDomain", -11800, "x", "y"}, "3.0.-11800", ""},
            {1, {"other", 5, "words", "why"}, "11.5", "other_why_words"},
        };
        for (const auto &[step, error, code, words] : cases) {
            QCOMPARE(CDNErrorCode::getErrorDesWithStep(step, error).errorCode, code);
            QCOMPARE(CDNErrorCode::getErrorDesWithStep(step, error).errorDes, words);
        }
    }

    void dispatches()
    {
        // After the answer come the result of getUrl(), the codes from getCDNDic() and
        // getCDNUrl(), and the ends of the recorded codes, one for the first two calls and one for
        // the last; an empty one means no notification. getCDNUrl() looks for err_code and reads
        // the number at the start of a text, so "200 or so" puts 200 in the record.
        struct { const char *answer; QString url, reply, live, record, liveRecord; } cases[] = {
            {R"({"info":"/1.m3u8","npuk":"k"})", "/1.m3u8", "", "204000", "", "0"},
            {R"({"info":"/1.m3u8","status":"ok"})", "/1.m3u8", "", "204000", "", "0"},
            {R"({"info":"/1.m3u8","status":"busy"})", "204000", "204000", "204000", "200003", "0"},
            {R"({"info":""})", "202000", "202000", "204000", "200002", "0"},
            {R"({"info":["/1"]})", "202000", "202000", "204000", "200002", "0"},
            {R"({"err_code":"200","data":{"info":"/live"}})", "202000", "202000", "", "200002", ""},
            {R"({"err_code":10007,"err_msg":"refused"})", "202000", "202000", "204000", "200002", "10007"},
            {R"({"err_code":"200 or so","data":{}})", "202000", "202000", "204000", "200002", "200"},
            {"[1]", "202000", "202000", "202000", "200002", "200002"},
            {"<html>", "202000", "202000", "202000", "200002", "200002"},
            {"", "202000", "202000", "202000", "200004", "200004"},
        };
        QByteArray answer, status = "200 OK", target;
        Server server([&](QTcpSocket *socket, const Server::Request &request) {
            target = request.target;
            socket->write(reply(answer, status));
        });
        // Mixes raw text, a space, an escape and a ticket: the server must see the first two
        // escaped, %2F not escaped twice and the ticket whole, while the recorded detail must not
        // show it.
        const QString address = server.url("/dispatch").toString() + "?name=中 文&in=%2F&ticket=secret";
        // Empties the record after reading, since a call that succeeds publishes nothing and would
        // leave the previous failure in place.
        const auto recorded = [this] {
            const QString code = record.value("error_code").toString();
            const bool leaks = record.value("error_detail").toString().contains("secret");
            record.clear();
            return leaks ? "leaks the ticket" : code;
        };
        for (const auto &expected : cases) {
            answer = expected.answer;
            QCOMPARE(CDNApi::getUrl(address, "7", "name", true), expected.url);
            QCOMPARE(recorded(), expected.record.isEmpty() ? QString() : "05." + expected.record);
            QCOMPARE(codes(CDNApi::getCDNDic(address, "7", "name", false)), expected.reply);
            QCOMPARE(recorded(), expected.record.isEmpty() ? QString() : "02." + expected.record);
            QCOMPARE(codes(CDNApi::getCDNUrl(address, "7", "name", false)), expected.live);
            QCOMPARE(recorded(), expected.liveRecord.isEmpty() ? QString() : "02." + expected.liveRecord);
        }
        QCOMPARE(target, "/dispatch?name=%E4%B8%AD%20%E6%96%87&in=%2F&ticket=secret");

        answer = R"({"info":"/1.m3u8","npuk":"k"})";
        QCOMPARE(CDNApi::getCDNDic(address, {}, {}, false).value("npuk"), QVariant("k"));
        answer = R"({"err_code":200,"data":{"info":"/live"}})";
        QCOMPARE(CDNApi::getCDNUrl(address, {}, {}, false), (QVariantMap{{"info", "/live"}}));

        status = "404 Not Found";
        QCOMPARE(CDNApi::getUrl(address), "201404");
        QCOMPARE(record.value("error_code"), QVariant("02.200404"));
        QVERIFY(!CDNApi::isValidUrl(address));
        status = "206 Partial Content";
        QVERIFY(CDNApi::isValidUrl(address));
        answer = QByteArray(1 << 21, 'x');
        QVERIFY(CDNApi::isValidUrl(address));           // the whole film, which nobody waits for
        status = "404 Not Found";
        QVERIFY(!CDNApi::isValidUrl(address));

        record.clear();
        // Without an address there is no request, so neither an error code nor a record; an
        // unreachable address gives both.
        QCOMPARE(CDNApi::getUrl({}), "");
        QVERIFY(CDNApi::getCDNDic({}, {}, {}, false).isEmpty() && record.isEmpty());
        QCOMPARE(codes(CDNApi::getCDNDic("http://127.0.0.1:1/", {}, {}, false)), "203009.-1004");
        QCOMPARE(record.value("error_code"), QVariant("02.200005"));
        QVERIFY(!CDNApi::isValidUrl("http://127.0.0.1:1/"));
        QVERIFY(CDNApi::getUrl("no address at all").startsWith("22"));
    }

    void sniffsTheNetwork()
    {
        Server server([](QTcpSocket *socket, const Server::Request &) { socket->write(reply("<p>we are 在线</p>")); });
        QVariantMap settings{{"switcher", "1"}, {"url", server.url().toString()}, {"keyword", "在线"}};
        const auto verdict = [&] { CDNApi::setNetSnifferDic(settings); return CDNApi::isNetConnect(); };
        QVERIFY(verdict());
        settings["keyword"] = "elsewhere";
        QVERIFY(!verdict());
        settings["url"] = "http://127.0.0.1:1/";
        QVERIFY(!verdict());
        Server endless([](QTcpSocket *socket, const Server::Request &) {
            socket->write("HTTP/1.1 200 OK\r\n\r\n");
            // One byte every 100 ms makes a body of about 2.5 s, and the header names no length
            // that could end it sooner. The verdict has to fall before that, so it can't wait for
            // the whole page.
            for (int i = 0; i < 25 && socket->flush(); ++i) {
                QThread::msleep(100);
                socket->write("x");
            }
        });
        settings["url"] = endless.url().toString();
        QElapsedTimer clock;
        clock.start();
        QVERIFY(!verdict());
        QVERIFY(clock.elapsed() < 2400);                // the viewer waits for the answer
        // Sniffing switched off, or no keyword to look for, counts as connected, even with an
        // address that doesn't answer.
        settings["switcher"] = 0;
        QVERIFY(verdict());
        settings = {{"switcher", true}, {"url", "http://127.0.0.1:1/"}};
        QVERIFY(verdict());
    }

    void keepsTimeoutsInBounds()
    {
        // A value below 15 isn't raised to the bound; reading gives 45 instead.
        CDNApi::savePlayerTimeout("14.9");
        QCOMPARE(CDNApi::getPlayerTimeout(), 45.);
        CDNApi::savePlayerTimeout(15);
        QCOMPARE(CDNApi::getPlayerTimeout(), 15.);
        CDNApi::saveCDNTimeout(61);
    }

    void cutsTheHostOut()
    {
        QCOMPARE(CDNApi::getCDNIP("http://10.0.0.1:80/a/b"), "10.0.0.1:80");
        QCOMPARE(CDNApi::getCDNIP("http://host"), "host");
        QCOMPARE(CDNApi::getCDNIP("https://host/a"), "");
        QCOMPARE(CDNApi::getCDNIP("http://h"), "");
    }

    void prefersHostsThatFailLess()
    {
        HostPolicy policy;
        QCOMPARE(policy.sortedHosts({"b", "a", "c"}), (QStringList{"b", "a", "c"}));
        policy.recordFailedHost("b");
        policy.recordFailedHost("b");
        policy.recordFailedHost("a");
        // Fewer failures come first and ties keep the given order: c 0, a 1, b 2. Once b is reset,
        // b and c tie at 0 and stay in their order before a.
        QCOMPARE(policy.sortedHosts({"b", "a", "c"}), (QStringList{"c", "a", "b"}));
        policy.resetForHost("b");
        QCOMPARE(policy.sortedHosts({"b", "a", "c"}), (QStringList{"b", "c", "a"}));
        policy.reset();
        QCOMPARE(policy.sortedHosts({"a", "b"}), (QStringList{"a", "b"}));
    }

    void asksForTheStreamItselfOverIPv6()
    {
        // The old fmt is dropped and 4 is added behind the remaining parameter, whose escapes stay
        // as written, even %2b in lower case. The version varies, so the comparison stops before
        // it.
        const QString address = applyIPv6From("http://h/%7Efilm?fmt=2&sign=%2b%3D");
        QVERIFY2(address.startsWith("http://h/%7Efilm?sign=%2b%3D&fmt=4&osType=iOS&appVersion="), qPrintable(address));
    }
};

QTEST_GUILESS_MAIN(t_dispatch)
#include "t_dispatch.moc"
