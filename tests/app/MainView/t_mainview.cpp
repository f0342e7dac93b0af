#include "FaceWindow.h"
#include "MainView/AppLinks.h"
#include "MainView/AppStoreUtil.h"
#include "PlainPages.h"
#include "MainView/MainViewController.h"
#include "Soon.h"
#include "TestService.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "UIHelpper/Ways.h"
#include "platform/NotificationCenter.h"
#include "platform/Surroundings.h"

static QStringList told;

class Player : public BaseViewController
{
    Q_OBJECT
public:
    ~Player() override { told << "player gone"; }
    void clean() override { told << "player clean"; }
    int supportedInterfaceOrientations() const override { return orientations; }
    bool shouldAutorotate() const override { return false; }
    int orientations = 1 << Surroundings::Portrait;
};

// The root controller with its window, without the service.
class MainViewTest : public QObject
{
    Q_OBJECT
    TestHome home;
    std::unique_ptr<ModalStack> pages;
    MainViewController *view = nullptr;
private slots:
    void initTestCase() { fillWaysWithPlainPages(); }

    void init()
    {
        view = MainViewController::singleton();
        pages = std::make_unique<ModalStack>(view);
        told.clear();
    }
    void cleanup() { pages.reset(); }

    void eachTabKeepsItsPages()
    {
        FaceWindow window(pages.get());
        BaseViewController *first = view->contentController()->topViewController();
        view->contentController()->pushViewController(new BaseViewController, false);
        int continued = 0;
        NotificationCenter::observe(this, "showContinueVideo", [&](const Notification &) { ++continued; });

        view->addRedViewAtIndex(3);
        QVERIFY(view->tabBar()->item(3)->hasRedView);
        QVERIFY(window.tap("tab3"));
        QCOMPARE(view->currentIndex(), 3);
        QVERIFY(!view->tabBar()->item(3)->hasRedView);
        QCOMPARE(first->navigationController()->appearance(), BaseViewController::Disappeared);
        QCOMPARE(view->contentController()->topViewController()->appearance(), BaseViewController::Appeared);
        QCOMPARE(continued, 0);

        QVERIFY(window.tap("tab0"));
        QCOMPARE(view->contentController()->viewControllers().size(), 2);
        QCOMPARE(continued, 1);
        NotificationCenter::remove(this);
    }

    void theBarMakesRoom()
    {
        FaceWindow window(pages.get());
        view->hideTabBar(false);
        QVERIFY(view->isHideTabBar());
        QVERIFY(!window.shown("tab1"));
        view->showTabBar(true);
        QTRY_VERIFY(window.shown("tab1"));
        const QQuickItem *tab = window.shown("tab1");
        view->hideTabBar(true);
        QVERIFY(!tab->isEnabled());                     // while it slides away
    }

    // A list that grew for a moment would be pushed back from its end.
    void aCoveredPageKeepsItsHeightWhileTheTabBarIsAway()
    {
        FaceWindow window(pages.get());
        PhoneNavigationViewController *stack = view->contentController();
        QQuickItem *first = window.faceOf(stack->topViewController());
        QVERIFY(first);
        SOON_EQUAL(first->height(), 617);
        SOON_EQUAL(stack->appearance(), BaseViewController::Appeared);
        QSignalSpy resized(first, &QQuickItem::heightChanged);

        const QPointer pushed = new BaseViewController;
        view->hideTabBar(true);
        stack->pushViewController(pushed);
        SOON(!window.shown("tab1") && first->mapToScene({}).x() < -100 && !pushed->isMoving);
        view->showTabBar(true);
        stack->popViewController();
        SOON(!pushed && first->mapToScene({}).x() == 0);
        QCOMPARE(resized.count(), 0);

        view->hideTabBar(false);
        SOON_EQUAL(first->height(), 667);
    }

    void onePlayerAtATime()
    {
        auto *player = new Player;
        view->presentMoviePlayer(player);
        QCOMPARE(view->topViewController(), player);
        view->presentMoviePlayer(player);               // it is there already
        view->presentMoviePlayer(new Player);
        QTRY_COMPARE(told, QStringList{"player gone"});
        QCOMPARE(view->topViewController(), player);
        QTRY_COMPARE(view->contentController()->appearance(), BaseViewController::Disappeared);

        bool isDismissed = false;
        NotificationCenter::observe(this, "DissmissMoviePlayer", [&](const Notification &) { isDismissed = true; });
        view->dissmissMoviePlayer(player);
        QCOMPARE(view->topViewController(), nullptr);
        QTRY_VERIFY(isDismissed);
        QCOMPARE(view->contentController()->appearance(), BaseViewController::Appeared);
        QTRY_COMPARE(told.size(), 2);
        NotificationCenter::remove(this);
    }

    void theWindowLiesOnItsSideWithAPlayerThatDoes()
    {
        for (const bool isClosedByLink : {false, true}) {
            auto *player = new Player;
            player->orientations = 1 << Surroundings::LandscapeLeft | 1 << Surroundings::LandscapeRight;
            view->presentMoviePlayer(player);
            QCOMPARE(pages->get_interfaceOrientation(), 3);
            for (const auto held : {Surroundings::LandscapeRight, Surroundings::Portrait, Surroundings::LandscapeLeft}) {
                Surroundings::phone().setOrientation(held);
                QCOMPARE(pages->get_interfaceOrientation(), 3);
            }
            isClosedByLink ? view->clearForNewPlayer() : view->dissmissMoviePlayer(player);
            QCOMPARE(pages->get_interfaceOrientation(), 1);
            Surroundings::phone().setOrientation(Surroundings::Portrait);
        }
        QTRY_COMPARE(told.count("player gone"), 2);
    }

    void linksLeadToTheirPages_data()
    {
        QTest::addColumn<QString>("link");
        QTest::addColumn<QString>("opened");
        QTest::newRow("video") << "zoderi://player?videoId=12" << "video 12";
        QTest::newRow("any case") << "ZODERI://Player?videoId=12" << "video 12";
        QTest::newRow("second scheme") << "orvotvapp://player?videoId=12" << "video 12";
        QTest::newRow("live") << "zoderi://concertPlayer?activityId=7" << "live 7";
        QTest::newRow("live, lower case, paid") << "zoderi://concertplayer?activityId=7&isNeedPay=1" << "live 7 paid";
        QTest::newRow("type 0") << "zoderi://concertPlayer?activityId=7&type=0" << "live 7";
        QTest::newRow("anchor") << "zoderi://concertPlayer?videoId=5&type=2" << "room 5";
        QTest::newRow("page") << "zoderi://webview?url=https%3A%2F%2Fexample.org%2Fa%3Fb%3D1" << "page https://example.org/a?b=1";
        QTest::newRow("file") << "zoderi://webview?url=file%3A%2F%2F%2Fetc%2Fpasswd" << "";
        QTest::newRow("no id") << "zoderi://player" << "";
        QTest::newRow("video 0") << "zoderi://player?videoId=0&activityId=3" << "";
        QTest::newRow("home") << "zoderi://home?videoId=3" << "";
        QTest::newRow("another's") << "https://player?videoId=12" << "";
    }

    void linksLeadToTheirPages()
    {
        QFETCH(QString, link);
        QFETCH(QString, opened);
        QString found;
        Ways::openVideo = [&](qint64 id) { found = QString("video %1").arg(id); };
        Ways::openActivityLive = [&](qint64 id, bool paid) { found = QString("live %1%2").arg(id).arg(paid ? " paid" : ""); };
        Ways::openAnchorRoom = [&](const QVariantMap &given) { found = "room " + given["videoId"].toString(); };
        Ways::openWebPage = [&](const QString &url, const QString &) { found = "page " + url; };
        openAppLink(link);
        QCOMPARE(found, opened);
        fillWaysWithPlainPages();
    }

    void aLinkTakesThePlaceOfAPlayer()
    {
        view->presentMoviePlayer(new Player);
        view->presentViewController(new BaseViewController, false);
        openAppLink("zoderi://player?videoId=12");
        QVERIFY(!view->presentedViewController());
        QCOMPARE(view->topViewController()->navigationBar->titleLabel.value(), "视频 12");
        QTRY_COMPARE(told, (QStringList{"player clean", "player gone"}));
    }

    void theStoreShowsTheItem()
    {
        int closed = 0;
        auto &store = AppStoreUtil::shareInstance();
        store.openInAppAppStoreWithUrl("https://store.example/cn/app/idea-book/id414706506?mt=8", view, [&] { ++closed; });
        BaseViewController *page = view->presentedViewController();
        QVERIFY(page);
        QVERIFY(page->property("detail").toString().contains("414706506"));
        page->navigationBar->backButton->click();
        QCOMPARE(closed, 1);
        store.openInAppAppStoreWithUrl("https://store.example/cn/developer", view, [&] { ++closed; });
        QCOMPARE(closed, 2);
    }
};

QTEST_MAIN(MainViewTest)
#include "t_mainview.moc"
