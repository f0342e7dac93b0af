#include "BaseKit/Addresses.h"
#include "unused/core/HexColor.h"
#include "platform/Url.h"
#include <QtTest>

class AddressesTest : public QObject
{
    Q_OBJECT
private slots:
    void blanksTickets_data()
    {
        QTest::addColumn<QString>("text");
        QTest::addColumn<QString>("blanked");
        const auto row = [](const char *name, const char *text, const char *blanked) {
            QTest::newRow(name) << QString::fromUtf8(text) << QString::fromUtf8(blanked);
        };
        row("last of a query", "http://a/b?seqId=1&ticket=t%26Z_%2B", "http://a/b?seqId=1&ticket=");
        row("amid a query", "http://a/b?ticket=tZ&b=2#c", "http://a/b?ticket=&b=2#c");
        row("in a report", "url:http://a/b?ticket=tZ____errorMessage:no http://a/b?ticket=tZ@",
            "url:http://a/b?ticket=____errorMessage:no http://a/b?ticket=@");
        row("inside another address", "http://a/b?url=http%3A%2F%2Fc%3Fticket%3DtZ%2526%26d%3D1&e=2",
            "http://a/b?url=http%3A%2F%2Fc%3Fticket%3D%26d%3D1&e=2");
        row("inside that", "x=a%253Fb%253D1%2526ticket%253DtZ%2526c&d", "x=a%253Fb%253D1%2526ticket%253D%2526c&d");
        row("JSON", R"({"ticket": "t\"Z", "uid":1,"user_ticket":"k"})", R"({"ticket": "", "uid":1,"user_ticket":"k"})");
        row("JSON with a number", R"({"uid":1,"ticket":12})", R"({"uid":1,"ticket":})");
        row("an address in JSON", R"({"url":"http:\/\/a?c=1\u0026ticket\u003dtZ","d":1})", R"({"url":"http:\/\/a?c=1\u0026ticket\u003d","d":1})");
        row("JSON in a text", R"(t {\"ticket\":\"tZ\",\"a\":1})", R"(t {\"ticket\":\"\",\"a\":1})");
        row("JSON in a query", "list=%7B%22ticket%22%3A%22tZ%22%2C%22a%22%3A1%7D&b", "list=%7B%22ticket%22%3A%22%22%2C%22a%22%3A1%7D&b");
        row("indented JSON in a query", "args=%7B%0A%20%22ticket%22%3A%20%22tZ%22%0A%7D", "args=%7B%0A%20%22ticket%22%3A%20%22%22%0A%7D");
        row("on a line of its own in JSON", R"({"log":"a\nticket=tZ\r\nb"})", R"({"log":"a\nticket=\r\nb"})");
        row("after a Chinese word", "登录票ticket=tZ 完", "登录票ticket= 完");
        row("other names", "http://a/v1/user/getTicket?ticketState=1&myticket=2", "http://a/v1/user/getTicket?ticketState=1&myticket=2");
        row("no value", "ticket", "ticket");
        row("broken escapes", "%ticket=tZ%&%2&ticket%3", "%ticket=&%2&ticket%3");
    }
    void blanksTickets()
    {
        QFETCH(QString, text);
        QFETCH(QString, blanked);
        QCOMPARE(withoutTicket(text), blanked);
        QCOMPARE(withoutTicket(blanked), blanked);                          // what went through once stays
    }

    void blanksAKnownTicketWhereverItStands()
    {
        for (const char *ticket : {"k9/Qx+7=", "ticket", "1"})
            keepTicketSecret(ticket);
        QCOMPARE(withoutTicket("&quot;ticket&quot;:&quot;k9/Qx+7=&quot;"), "&quot;ticket&quot;:&quot;&quot;");
        QCOMPARE(withoutTicket("name=\"ticket\"\r\n\r\nk9/Qx+7=\r\n--1"), "name=\"ticket\"\r\n\r\n\r\n--1");
        QCOMPARE(withoutTicket(R"(a k9%2FQx%2B7%3D b k9%252fQx%252b7%253d c k9\/Qx+7\u003d d k9/Qx)"), "a  b  c  d k9/Qx");
    }

    void readsLongRowsOfEscapesOnce()                   // else this takes minutes
    {
        for (const char *escape : {"\\", "%25", "%"})
            QCOMPARE(withoutTicket("ticket=" + QString(escape).repeated(1000000) + "x&a"), "ticket=&a");
    }

    void writesQueries()
    {
        QCOMPARE(parametersString({{"Z", "ü"}, {"q", "a b&c"}, {"n", 5}}), "q=a%20b%26c&Z=%C3%BC");
        QCOMPARE(parametersString({{"a", "~.-_/:?#+%"}}), "a=~.-_%2F%3A%3F%23%2B%25");
        const QUrl url("http://a/b?c=1");
        QCOMPARE(URLByAppendingParameters(url, {}), url);
        QCOMPARE(URLByAppendingParameters(url, {{"d", "x=y"}}).toString(QUrl::FullyEncoded), "http://a/b?c=1&d=x%3Dy");
        QCOMPARE(URLByAppendingParameters(QUrl("http://a/b"), {{"d", ""}}).toString(), "http://a/b?d=");
    }

    void readsQueries()
    {
        QCOMPARE(parameters(QUrl("http://a/?a=1&b&c=x=y&&a=2")), (QVariantMap{{"a", "2"}, {"c", "x"}}));
        QCOMPARE(parameters(QString("x?a=%E4%BD%A0+%2B&b=%zz&c=%FF&d=")), (QVariantMap{{"a", "你++"}, {"d", ""}}));
        QVERIFY(parameters(QUrl("file:///a?b=1")).isEmpty());
        QVERIFY(parameterForKey(QUrl("http://a/?b=1"), "c").isNull());
        QCOMPARE(decodedCookieValue("a+%E4%BD%A0%2B"), "a 你 ");
        QVERIFY(decodedCookieValue("%E4").isNull());
        QCOMPARE(encodedCookieValue("a b=\"你\"&%"), "a%20b=%22%E4%BD%A0%22&%25");
    }

    void escapesStraySignsAlone()
    {
        const std::pair<const char *, const char *> cases[] = {
            {"http://a/?cb=%%X%%&u=http%3A%2F%2Fx", "http://a/?cb=%25%25X%25%25&u=http%3A%2F%2Fx"},
            {" http://a/100%/%E4%BD%A0 好.png\n", "http://a/100%25/%E4%BD%A0%20%E5%A5%BD.png"},
            {"http://a/?q=%2B%26%4", "http://a/?q=%2B%26%254"},
        };
        for (const auto &[given, sent] : cases) {
            QCOMPARE(urlFromText(given).toEncoded(), QByteArray(sent));
            QCOMPARE(urlFromText(sent).toEncoded(), QByteArray(sent));
        }
    }

    void readsColours()
    {
        QCOMPARE(colorValue(" #ff8000 "), QColor(255, 128, 0));
        QCOMPARE(colorValue("1g-1 2"), QColor(1, 0, 0));
        for (const char *none : {"", "#FFF", "12345678", "#12345"})
            QVERIFY(!colorValue(none).isValid());
    }
};

QTEST_GUILESS_MAIN(AddressesTest)
#include "t_addresses.moc"
