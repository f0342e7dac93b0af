#include "BaseKit/Addresses.h"
#include "unused/core/HexColor.h"
#include "platform/Url.h"
#include <QtTest>

class AddressesTest : public QObject
{
    Q_OBJECT
private slots:
    void blanksTickets()
    {
        for (const char *ticket : {"k9/Qx+7=", "ticket", "1"})
            keepTicketSecret(ticket);
        const std::pair<const char *, const char *> cases[] = {
            {R"(a k9/Qx+7= b k9%2FQx%2B7%3D c k9%252fQx%252b7%253d d k9/Qx)", "a  b  c  d k9/Qx"},
            {"name=\"ticket\"\r\n\r\nk9/Qx+7=\r\n--1", "name=\"ticket\"\r\n\r\n\r\n--1"},
            {"http://a/b?seqId=1&ticket=t%26Z_%2B", "http://a/b?seqId=1&ticket="},
            {"http://a/b?Ticket=tZ&b=2#c", "http://a/b?Ticket=&b=2#c"},
            {"url:http://a/b?ticket=t_Z____errorMessage:no", "url:http://a/b?ticket=____errorMessage:no"},
            {R"({"ticket": "tZ", "uid":1})", R"({"ticket": "", "uid":1})"},
            {"http://a/v1/user/getTicket?ticketState=1&myticket=2", "http://a/v1/user/getTicket?ticketState=1&myticket=2"},
        };
        for (const auto &[text, blanked] : cases)
            QCOMPARE(withoutTicket(text), blanked);
        QCOMPARE(withoutTicket("ticket=" + QString("%25_").repeated(1000000) + "x&a"), "ticket=&a");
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
