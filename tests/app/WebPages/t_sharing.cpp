#include "FaceWindow.h"
#include "MainView/MainViewController.h"
#include "MoviePlayerView/VODPlayer/VideoView/LargeControlView.h"
#include "MoviePlayerView/Widgets/Panels/FullscreenShareView.h"
#include "TestService.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Alerts/HUDLoading.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pictures/ImageDownloader.h"
#include "WebPages/Share/ShareView.h"
#include "WebPages/Share/ShareWebViewController.h"
#include "platform/NotificationCenter.h"
#include "platform/SocialKit.h"
#include "platform/UserDefaults.h"
#include <QClipboard>
#include <QDesktopServices>

class SharingTest : public QObject
{
    Q_OBJECT
    TestHome home;
    TestService service;
    KeyWindow &key = KeyWindow::shared();
    QStringList reported, outside;
    QString picture;

    bool share(Sharing::Target target, Sharing::Panel panel, const QString &url = "http://x/v")
    {
        const auto isDone = std::make_shared<bool>();
        Sharing::share({"about", "name", picture, url, "7"}, target, panel, [isDone] { *isDone = true; });
        return QTest::qWaitFor([&] { return *isDone; }, 20000);
    }
    // What the viewer faces now: an alert, or the other program with the message.
    QString outcome() const
    {
        if (const auto *alert = qobject_cast<AlertView *>(key.topView()))
            return QStringList{alert->title, alert->message, alert->cancelButtonTitle}.join('|');
        const auto request = SocialKit::pendingRequest();
        if (!request || request->kind == SocialRequest::Install)
            return request ? "install" : "nothing";
        const SocialMessage &message = request->message;
        return QStringList{request->kit->name(), QString::number(message.destination), message.text, message.title, message.description}.join('|');
    }

public slots:
    void openedOutside(const QUrl &url) { outside << url.toString(); }

private slots:
    void initTestCase()
    {
        picture = service.url().resolved(QUrl("/pictures/still/101001.jpg")).toString();
        SocialKit::of(SocialKit::Weibo).registerApp(SocialKit::setting("WeiboAppKey"));
        NotificationCenter::observe(this, "ShareSuccessNotification", [this](const Notification &posted) {
            const QVariantMap record = posted.object.toMap();
            reported << QStringList{text(record["videoid"]), text(record["url"]), text(record["type"]), text(record["action"])}.join(' ');
        });
        for (const char *scheme : {"http", "other"})
            QDesktopServices::setUrlHandler(scheme, this, "openedOutside");
    }
    void cleanup()
    {
        if (const auto request = SocialKit::pendingRequest())
            request->answer(SocialAnswer::Cancelled);
        while (key.topView())
            key.removeSubview(key.topView());
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        for (const auto platform : {SocialKit::QQ, SocialKit::WeChat, SocialKit::Weibo})
            SocialKit::of(platform).isInstalled = true;
        key.rootViewController = nullptr;
        reported.clear();
    }

    void eachTargetGetsItsMessage_data()
    {
        QTest::addColumn<int>("target");
        QTest::addColumn<int>("panel");
        QTest::addColumn<QString>("type");
        QTest::addColumn<QString>("sent");
        QTest::addColumn<QString>("withoutTheProgram");
        using namespace Sharing;
        const auto row = [](Target target, Panel panel, const char *type, const char *sent, const char *without) {
            QTest::addRow("%d from %d", target, panel) << int(target) << int(panel) << type << sent << without;
        };
        row(WeChatTimeline, Strip, "1", "微信|1||name|about", "未安装微信客户端||确认");
        row(WeChatFriend, Fullscreen, "2", "微信|0||name|", "未安装微信客户端||确认");
        row(WeChatFriend, WebSheet, "2", "微信|0||name|", "|未安装微信客户端|确定");
        row(Weibo, Strip, "3", "微博|0|name (分享自 @岚朵TV)|name|about", "未安装微博客户端||确认");
        row(Weibo, WebSheet, "3", "微博|0|name (分享自 @岚朵TV)|name|", "install");
        row(QQ, Strip, "5", "QQ|0||「name」|about", "未安装QQ客户端||确认");
        row(QQ, Fullscreen, "5", "QQ|0||「name」|http://x/v", "未安装QQ客户端||确认");
        row(QZone, Strip, "4", "QQ|1||「name」|http://x/v", "未安装QQ客户端||确认");
    }
    void eachTargetGetsItsMessage()
    {
        QFETCH(int, target);
        QFETCH(int, panel);
        QFETCH(QString, type);
        const QString tapped = "7 http://x/v " + type + " 1";
        QVERIFY(share(Sharing::Target(target), Sharing::Panel(panel)));
        QTEST(outcome(), "sent");
        const auto request = SocialKit::pendingRequest();
        QVERIFY(!QImage::fromData(request->message.thumbnail, "JPG").isNull());
        QCOMPARE(request->message.url, "http://x/v");
        request->answer(SocialAnswer::Done);
        QCOMPARE(std::exchange(reported, {}), QStringList({tapped, "7 http://x/v " + type + " 2"}));
        QVERIFY(!UserDefaults::value("ShareMessage").isValid());

        request->kit->isInstalled = false;
        QVERIFY(share(Sharing::Target(target), Sharing::Panel(panel)));
        QTEST(outcome(), "withoutTheProgram");
        QCOMPARE(reported, QStringList{tapped});
    }

    void whatFailsIsNotConfirmed()
    {
        QVERIFY(share(Sharing::QQ, Sharing::Strip));
        SocialKit::pendingRequest()->answer(SocialAnswer::Failed);
        QCOMPARE(reported, QStringList{"7 http://x/v 5 1"});
        QVERIFY(share(Sharing::QZone, Sharing::WebSheet, {}));
        QCOMPARE(outcome(), "|发送参数错误|取消");
        QCOMPARE(UserDefaults::value("ShareMessage").toMap()["type"], "4");
    }

    void aThumbnailTakesTheBestQualityThatFits()
    {
        const auto noise = [](int side) {
            QImage image(side, side, QImage::Format_RGB32);
            QRandomGenerator(1).fillRange(reinterpret_cast<quint32 *>(image.bits()), side * side);
            return image;
        };
        const qsizetype size = Sharing::thumbnail(noise(300)).size();
        QVERIFY2(size <= 32768 && size > 30000, QByteArray::number(size));
        const QByteArray large = Sharing::thumbnail(noise(1600));      // too large even at the lowest
        QVERIFY(large.size() > 32768);
        QCOMPARE(QImage::fromData(large).width(), 1600);
    }

    void theStripHoldsThePlayerUntilItCloses()
    {
        MainViewController *root = MainViewController::singleton();
        auto *player = new BaseViewController;
        root->presentMoviePlayer(player);
        FaceWindow window(&key);
        ShareView::showVerticalShareView({}, "name", picture, "http://x/v", {});
        QVERIFY(OrvoPlayerUtils::shareInstance().isRotateLock() && !key.isRootShrunk);
        key.goBack();
        QVERIFY(!OrvoPlayerUtils::shareInstance().isRotateLock());
        QTRY_VERIFY(!key.topView());

        ShareView::showVerticalShareView({}, "name", picture + ".none/at/all", "http://x/v", {});
        QTRY_COMPARE(window.shown("bottomSheet")->y(), 667 - 110);
        QVERIFY(window.tap("share 微博"));
        QTRY_VERIFY_WITH_TIMEOUT(!key.topView(), 20000);
        QCOMPARE(hudOn(player), "");
        QVERIFY(reported.isEmpty());

        // The film is left while the picture is on its way.
        ShareView::showHorizontalShareView({}, "name", picture, "http://x/v", {});
        QCOMPARE(window.shown("bottomSheet")->width(), 350);
        qobject_cast<ShareView *>(key.topView())->clickShareButton(4);
        QCOMPARE(hudOn(player), "正在分享");
        root->clearForNewPlayer();
        bool hasCome = false;
        ImageDownloader::download(picture, [&](const QImage &, const Error &) { hasCome = true; });
        QTRY_VERIFY_WITH_TIMEOUT(hasCome, 20000);
        QTRY_VERIFY(!key.topView());
        QCOMPARE(reported, QStringList());

        // So is a web page, for a film.
        bool isDone = false;
        Sharing::share({{}, "name", picture + "?2", "http://x/p", {}}, Sharing::QQ, Sharing::WebSheet, [&] { isDone = true; });
        root->presentMoviePlayer(new BaseViewController);
        QTRY_VERIFY_WITH_TIMEOUT(isDone, 20000);
        QCOMPARE(reported, QStringList());
        root->clearForNewPlayer();
    }

    void theFullScreenPanelGoesWithItsShare()
    {
        LargeControlView controls;
        (new FullscreenShareView)->slideFrom(SlideChoiceView::FromBottom, &controls);
        key.goBack();
        QTRY_VERIFY(controls.sheets.views().isEmpty());

        auto *panel = FullscreenShareView::shareViewWithContent("about", "name", picture, "http://x/v", "9");
        panel->slideFrom(SlideChoiceView::FromBottom, &controls);
        panel->onButtonClicked(0);
        panel->onButtonClicked(1);
        QTRY_VERIFY_WITH_TIMEOUT(controls.sheets.views().isEmpty(), 20000);
        QCOMPARE(reported, QStringList{"9 http://x/v 1 1"});
    }

    void aPagesSheetTellsItsHost()
    {
        auto *host = new BaseViewController;
        PhoneNavigationViewController stack(host);
        QString told;
        host->setBackButton([&] { told += "left "; });
        QPointer<ShareWebViewController> sheet;
        host->setRightButtonImage("web-more", {}, [&] {
            sheet = new ShareWebViewController(2, "name", picture, "http://x/p", {});
            sheet->showOver(host);
        });
        key.rootViewController = &stack;
        FaceWindow window(&key);
        const auto open = [&](int note, const QString &url = "http://x/p") {
            told.clear();
            auto *sheet = new ShareWebViewController(note, "name", picture, url, [&](bool reload) { told += reload ? "reload " : "gone "; });
            sheet->showOver(host);
            QQuickItem *row = window.shown(note == 0 ? "shareView" : "othershareView");
            return row && QTest::qWaitFor([&] { return row->mapToScene({0, row->height()}).y() == 667; });
        };
        QVERIFY(open(1));
        QVERIFY(!window.shown("shareView") && !window.shown("tool 复制链接") && !window.shown("tool 浏览器打开"));
        QVERIFY(window.tap("tool 刷新"));
        QTRY_COMPARE(told, "reload gone ");

        QVERIFY(open(0));
        QVERIFY(!window.shown("tool 刷新") && window.tap("share QQ"));
        QTRY_COMPARE_WITH_TIMEOUT(reported, QStringList{" http://x/p 5 1"}, 20000);
        QTRY_COMPARE(told, "gone ");

        QVERIFY(open(2) && window.tap("tool 复制链接"));
        QCOMPARE(QGuiApplication::clipboard()->text(), "http://x/p");
        QTRY_COMPARE(told, "gone ");
        for (const char *url : {"other://x/p", "http://x/p"}) {
            QVERIFY(open(2, url) && window.tap("tool 浏览器打开"));
            QTRY_COMPARE(told, "gone ");
        }
        QCOMPARE(outside, QStringList{"http://x/p"});

        QVERIFY(open(2));
        QTest::mouseClick(&window, Qt::LeftButton, {}, {20, 20});      // on the back button, which lies below
        QTRY_COMPARE(told, "gone ");
        QVERIFY(open(2));
        key.goBack();
        QTRY_COMPARE(told, "gone ");
        key.goBack();
        QCOMPARE(told, "gone left ");

        QTest::mouseDClick(&window, Qt::LeftButton, {}, {355, 22});     // whose second click falls on the sheet
        QVERIFY(sheet && !sheet->isLeaving);
        key.rootViewController = nullptr;
    }
};

QTEST_MAIN(SharingTest)
#include "t_sharing.moc"
