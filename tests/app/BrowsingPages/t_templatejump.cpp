#include "BrowsingPages/RecommendViewController.h"
#include "BrowsingPages/TemplateJump.h"
#include "NetworkModel/ZoderiJsonHttpOperationConfig.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "TestService.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "UIHelpper/Ways.h"
#include "platform/Bundle.h"
#include <QDesktopServices>
#include <QtTest>

static QString opened;

static void noteWays()
{
    const auto page = [](const QString &text) { opened = text; return new BaseViewController; };
    Ways::openVideo = [](qint64 id) { opened = QStringLiteral("video %1").arg(id); };
    Ways::openActivityLive = [](qint64 id, bool pays) { opened = QStringLiteral("%1 %2").arg(pays ? "paid" : "live").arg(id); };
    Ways::openAnchorRoom = [](const QVariantMap &room) { opened = "room " + room["videoId"].toString(); };
    Ways::openTVChannel = [](const auto &card) { opened = "station " + text(card->videoId); };
    Ways::makeWebPage = [=](const QString &url, const QString &title, const std::optional<QString> &sharePicture) {
        return page(QStringLiteral("web [%1] %2").arg(title, url) + (sharePicture ? " shares [" + *sharePicture + ']' : QString()));
    };
    Ways::makeTopicPage = [=](const QVariant &lib, const QString &title, qint64 id) {
        return page(QStringLiteral("topic %1 %2 %3").arg(id).arg(title, text(lib)));
    };
    Ways::makeMediaLibrary = [=](const QVariant &type, const QString &filter) { return page("library " + text(type) + ' ' + filter); };
}

class Browser : public QObject
{
    Q_OBJECT
public slots:
    void open(const QUrl &url) { opened = "browser " + url.toString(); }
};

class TemplateJumpTest : public QObject
{
    Q_OBJECT
    TestHome home;
    Browser browser;
    QTemporaryDir programs;
private slots:
    void initTestCase()
    {
        noteWays();
        ZoderiJsonHttpOperationConfig::singleton().base_url = QUrl("http://service.test");
        qputenv("XDG_CONFIG_HOME", programs.path().toLocal8Bit());
        QFile list(programs.filePath("mimeapps.list"));
        QVERIFY(list.open(QFile::WriteOnly));
        list.write("[Default Applications]\nx-scheme-handler/kidsfilms=kids.desktop\nx-scheme-handler/elsewhere=\n"
                   "x-scheme-handler/javascript=browser.desktop\n");
        for (const char *scheme : {"http", "https", "file", "javascript", "kidsfilms", "elsewhere"})
            QDesktopServices::setUrlHandler(scheme, &browser, "open");
    }

    void cardsLeadSomewhere_data()
    {
        QTest::addColumn<QVariantMap>("fields");
        QTest::addColumn<QString>("fromChannel");
        QTest::addColumn<QString>("fromTopic");         // empty: the same
        const QString error = "http://service.test/mobile/playerror?&code=10021&osType=ios&appVersion=" + Bundle::shortVersion()
            + "&osVersion=9.300000&";
        const auto row = [](const char *what, const QVariantMap &fields, const QString &channel, const QString &topic = {}) {
            QTest::newRow(what) << fields << channel << (topic.isEmpty() ? channel : topic);
        };
        row("video", {{"jumpType", "VIDEOplayer"}, {"videoId", 5}, {"jumpChannel", 0}}, "video 5");
        row("free live", {{"jumpType", "concertliveplayer"}, {"activityId", 123}}, "live 123");
        row("paid live", {{"jumpType", "concertliveplayer"}, {"activityId", "123"}, {"ext", "1"}}, "paid 123");
        row("no type", {{"activityId", 7}}, "live 7");
        row("nothing at all", {{"name", "a"}}, "web [] " + error);
        row("room", {{"jumpType", "concertliveplayer"}, {"activityId", 0}, {"webUrl", "http://x/y?type=2&videoId=9"}}, "room 9");
        row("live by link", {{"webUrl", "http://x/y?type=0&activityId=8"}, {"ext", 1}}, "paid 8");
        row("link without one", {{"webUrl", "http://x/y?type=0"}}, "web [] " + error);
        row("station", {{"jumpType", "liveplayer"}, {"videoId", 601}}, "station 601");
        row("topic", {{"jumpType", "subjectpage"}, {"subjectId", 3}, {"name", "a"}}, "topic 3 a 4");
        row("library", {{"jumpType", "videolibrary"}, {"libId", 2}, {"splitItem", "b"}}, "library 2 b");
        row("own library", {{"jumpType", "videolibrary"}, {"libId", 0}}, "library 4 ");
        row("page", {{"jumpType", "webview"}, {"webUrl", "http://x/y"}, {"name", "a"}, {"picUrl", "p"}}, "web [a] http://x/y");
        row("shared page", {{"jumpType", "webview"}, {"webUrl", "http://x/y"}, {"picUrl", "p"}, {"canShare", 1}}, "web [] http://x/y shares [p]");
        row("shared page without a picture", {{"jumpType", "webview"}, {"webUrl", "http://x/y"}, {"canShare", 1}}, "web [] http://x/y shares []");
        row("browser", {{"jumpType", "browser"}, {"webUrl", "http://x/y"}}, "browser http://x/y");
        row("browser, a file", {{"jumpType", "browser"}, {"webUrl", "file:///etc/passwd"}}, "nothing");
        row("program, a file", {{"jumpType", "otherapp"}, {"playUrl", "file:///etc/passwd"}}, "nothing");
        row("program, a script", {{"jumpType", "otherapp"}, {"playUrl", "JavaScript:alert(1)"}}, "nothing");
        row("browser, partly escaped", {{"jumpType", "browser"}, {"webUrl", "http://a.test/?to=%2Fb&off=5%"}}, "browser http://a.test/?to=%2Fb&off=5%25");
        row("program", {{"jumpType", "otherapp"}, {"playUrl", "kidsfilms://start"}}, "browser kidsfilms://start");
        row("program that isn't there", {{"jumpType", "otherapp"}, {"playUrl", "elsewhere://start"}}, "nothing");
        row("undefined", {{"jumpType", "Undefined"}, {"name", "a"}}, "web [] " + error, "nothing");
        row("unknown", {{"jumpType", "hologram"}, {"name", "a"}}, "web [] " + error, "browser " + error);
    }
    void cardsLeadSomewhere()
    {
        QFETCH(QVariantMap, fields);
        QFETCH(QString, fromChannel);
        QFETCH(QString, fromTopic);
        const auto card = std::make_shared<TemplateData>();
        card->decode(fields);
        auto *page = new BaseViewController;
        PhoneNavigationViewController stack(page);
        ChannelItem channel;
        channel.channelId = 1;
        channel.libId = 4;
        ChannelJump fromAChannel(page, channel);
        TemplateJump fromATopic(page, QVariant(4));
        for (const auto &[jump, expected] : {std::pair<TemplateJump *, QString>{&fromAChannel, fromChannel}, {&fromATopic, fromTopic}}) {
            opened = "nothing";
            jump->jumpHandle(card);
            QCOMPARE(opened, expected);
            QCOMPARE(text(card->name), fields["name"].toString());      // the card stays as it is
        }
    }

    void aPageStatesItsDifferences()
    {
        auto *page = new BaseViewController;
        PhoneNavigationViewController stack(page);
        TemplateJump jump(page);
        jump.missingType = "undefined";
        jump.targets["liveplayer"] = &TemplateJump::jumpToConcertLive;
        const auto target = [&](const QVariantMap &fields) {
            const auto card = std::make_shared<TemplateData>();
            card->decode(fields);
            opened = "nothing";
            jump.jumpHandle(card);
            return opened;
        };
        QCOMPARE(target({{"activityId", 7}}), "nothing");
        QCOMPARE(target({{"jumpType", "liveplayer"}, {"activityId", 7}}), "live 7");
        QCOMPARE(target({{"jumpType", "subjectpage"}, {"subjectId", 3}, {"name", "a"}, {"libId", 2}}), "topic 3 a 2");
        QCOMPARE(target({{"jumpType", "videolibrary"}}), "nothing");
    }

    void playsSayWhereTheyCameFrom()
    {
        auto &sources = SourceStatisticsConn::sharedInstance();
        BaseViewController page;
        ChannelItem channel;
        channel.channelId = 6;
        ChannelJump(&page, channel).jumpToVideoPlayer(std::make_shared<TemplateData>());
        QCOMPARE(sources.getVVSource(), QVariantMap({{"VS1", "6"}}));
        QCOMPARE(sources.getPVSource(), QVariantMap({{"PS1", "6"}}));
        TemplateJump topic(&page);
        topic.setSources(2, "9");
        topic.jumpToLive(std::make_shared<TemplateData>());
        QCOMPARE(sources.getVVSource(), QVariantMap({{"VS1", "6"}}));
        topic.jumpToVideoPlayer(std::make_shared<TemplateData>());
        QCOMPARE(sources.getVVSource(), QVariantMap({{"VS2", "9"}}));
    }
};

QTEST_MAIN(TemplateJumpTest)
#include "t_templatejump.moc"
