#include "FaceWindow.h"
#include "NetworkModel/Ask.h"
#include "TestService.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Input/TabKey.h"
#include "UIHelpper/Input/TextInputField.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "UIHelpper/Pages/PhoneTableViewController.h"
#include "UIHelpper/Pages/SlideSwitchView.h"
#include "UIHelpper/Alerts/Toast.h"
#include "platform/NotificationCenter.h"
#include "platform/UserDefaults.h"

struct Channels : SlideSwitchViewDelegate
{
    QStringList titles{"推荐", "电视剧", "电影", "综艺", "新闻"};
    QStringList asked;
    QHash<BaseViewController *, QString> names;
    QString shown;
    int numberOfTab(SlideSwitchView *) override { return int(titles.size()); }
    QString slideSwitchViewIndexOfTab(SlideSwitchView *, int index) override { return titles[index]; }
    BaseViewController *slideSwitchViewIndexOfContent(SlideSwitchView *, int index) override
    {
        asked << titles[index];
        auto *page = new BaseViewController;
        names[page] = titles[index];
        return page;
    }
    void slideSwitchViewControllerShow(SlideSwitchView *, BaseViewController *page, bool show) override
    {
        if (show)
            shown = names[page];
    }
};

class KitPagesTest : public QObject
{
    Q_OBJECT
    TestHome home;
private slots:
    void onlyThePageOnDisplayAndItsNeighboursExist()
    {
        Channels channels;
        BaseViewController owner;
        SlideSwitchView view(&owner);
        view.setSlideSwitchViewDelegate(&channels);
        view.buildUI();
        QCOMPARE(channels.asked, QStringList({"推荐", "电视剧"}));
        view.switchPage(3);
        QCOMPARE(owner.childViewControllers().size(), 3);
        QCOMPARE(channels.shown, "综艺");
        channels.asked.clear();
        view.switchPage(2);                             // two of its three are there
        QCOMPARE(channels.asked, QStringList("电视剧"));
        view.switchPage(9);
        QCOMPARE(channels.shown, "推荐");
        view.switchPage(4);
        channels.titles = {"电影", "推荐"};
        view.buildUI();                                 // beyond the new count: the first
        QCOMPARE(channels.shown, "电影");
        QCOMPARE(owner.childViewControllers().size(), 2);
    }

    void aSwipeTurnsThePage()
    {
        Channels channels;
        BaseViewController owner;
        SlideSwitchView view(&owner);
        view.setSlideSwitchViewDelegate(&channels);
        view.buildUI();
        FaceWindow window(&view);
        QTest::qWait(100);
        QTest::mousePress(&window, Qt::LeftButton, {}, {300, 300});
        for (int x = 290; x >= 60; x -= 10) {
            QTest::mouseMove(&window, {x, 300});
            QTest::qWait(5);
        }
        QTest::mouseRelease(&window, Qt::LeftButton, {}, {60, 300});
        QTRY_COMPARE(view.currentIndex.value(), 1);
        QCOMPARE(channels.shown, "电视剧");
        view.switchPage(4);                             // from elsewhere: the window follows
        QTest::qWait(100);
        QCOMPARE(view.currentIndex.value(), 4);
        QCOMPARE(channels.shown, "新闻");
    }

    void theArrowsTurnTheTabs()
    {
        Channels channels;
        BaseViewController owner;
        SlideSwitchView view(&owner);
        view.setSlideSwitchViewDelegate(&channels);
        view.buildUI();
        FaceWindow window(&view);
        QVERIFY(QTest::qWaitForWindowActive(&window));
        QTest::keyClick(&window, Qt::Key_Tab);
        for (const auto &[key, tab] : {std::pair{Qt::Key_Right, "电视剧"}, {Qt::Key_Right, "电影"}, {Qt::Key_Left, "电视剧"},
                                       {Qt::Key_Left, "推荐"}, {Qt::Key_Left, "推荐"}}) {
            QTest::keyClick(&window, key);
            QCOMPARE(channels.shown, tab);
        }
        QQuickItem *const pages = window.shown("pages");
        pages->forceActiveFocus();                      // as something on a page
        QTest::keyClick(&window, Qt::Key_Right);
        QCOMPARE(pages->property("currentIndex").toInt(), 0);
    }

    void repliesThatAreOfNoUseAreTold()
    {
        BaseViewController page;
        const auto refusal = [](int code) {
            const auto reply = std::make_shared<JsonData>();
            reply->err_code = code;
            reply->err_msg = "系统繁忙";
            return NoAnswer{"系统繁忙", reply, {}, {}};
        };
        QVERIFY(!page.processJsonResponse(refusal(10007)));
        QCOMPARE(toastOn(&page), "");
        QVERIFY(page.processJsonResponse(refusal(500)));
        QCOMPARE(toastOn(&page), "服务端返回错误:500, message=系统繁忙");
        QVERIFY(page.processJsonResponse({{}, nullptr, {urlErrorDomain, UrlErrorTimedOut, {}, {}}, {}}));
        QTRY_COMPARE(toastOn(&page), "网络连接失败");
    }

    void theTabKeyGoesOnBehindAButtonThatItsPressHasSpent()
    {
        CustomNavigationBar bar;
        const auto show = [](BarButton *button, const char *title) {
            button->title = title;
            button->setAction([button] { button->isEnabled = false; });
        };
        show(bar.backButton, "one");
        show(bar.closeButton, "two");
        show(bar.secondRightButton, "three");
        show(bar.rightButton, "four");
        FaceWindow window(&bar);
        TabKey tabKey;
        window.installEventFilter(&tabKey);
        QVERIFY(QTest::qWaitForWindowActive(&window));
        const auto at = [&] { return window.activeFocusItem()->property("text").toString(); };
        const auto press = [&](int key) { return QTest::keyClick(&window, Qt::Key(key)), at(); };
        for (const char *title : {"one", "two", "three"})
            QCOMPARE(press(Qt::Key_Tab), title);
        press(Qt::Key_Space);
        QVERIFY(!bar.secondRightButton->isEnabled);
        QCOMPARE(press(Qt::Key_Tab), "four");
        press(Qt::Key_Space);
        bar.rightButton->isHidden = true;
        QCOMPARE(press(Qt::Key_Backtab), "two");
        window.activeFocusItem()->setProperty("focusReason", Qt::MouseFocusReason);
        QCOMPARE(press(Qt::Key_Space), "");             // a click is no choice of what the keys press
        QVERIFY(bar.closeButton->isEnabled);
        QCOMPARE(press(Qt::Key_Backtab), "one");
        bar.backButton->isHidden = true;
        QCOMPARE(press(Qt::Key_Space), "");             // nor is what has gone out of sight
    }

    void aPageThatIsCoveredGetsNoKeys_data()
    {
        QTest::addColumn<bool>("isStillShown");
        QTest::newRow("hidden") << false;
        QTest::newRow("shown") << true;
    }
    void aPageThatIsCoveredGetsNoKeys()
    {
        QFETCH(bool, isStillShown);
        auto *page = new BaseViewController;
        page->setBackButton([] {});
        ModalStack pages(new PhoneNavigationViewController(page));
        FaceWindow window(&pages);
        QVERIFY(QTest::qWaitForWindowActive(&window));
        QTest::keyClick(&window, Qt::Key_Tab);
        const QQuickItem *button = window.activeFocusItem();
        QCOMPARE(button->property("name").toString(), "back-icon");
        auto *above = new BaseViewController;
        above->modalPresentationStyle = isStillShown ? BaseViewController::OverCurrentContext : BaseViewController::FullScreen;
        pages.present(above, false, {});
        QTRY_VERIFY(!button->hasActiveFocus());
        pages.dismiss(above, false, {});
        QTRY_VERIFY(button->hasActiveFocus());
    }

    void anAlertKeepsTheKeyboard()
    {
        auto *page = new BaseViewController;
        page->setBackButton([] {});
        auto *field = new TextInputField(page);
        page->navigationBar->titleView = field;
        ModalStack pages(new PhoneNavigationViewController(page));
        KeyWindow &key = KeyWindow::shared();
        key.rootViewController = &pages;
        FaceWindow window(&key);
        TabKey tabKey;
        window.installEventFilter(&tabKey);
        QVERIFY(QTest::qWaitForWindowActive(&window));
        QTest::keyClick(&window, Qt::Key_Tab);
        QCOMPARE(window.activeFocusItem()->property("name").toString(), "back-icon");

        QPointer<AlertView> alert = new AlertView("提示", "确定退出？", "取消", "退出");
        alert->show();
        for (const char *title : {"取消", "退出", "取消"}) {
            QTest::keyClick(&window, Qt::Key_Tab);
            QTRY_COMPARE(window.activeFocusItem()->property("text").toString(), title);
        }
        QTest::keyClick(&window, Qt::Key_Backtab);
        QTRY_COMPARE(window.activeFocusItem()->property("text").toString(), "退出");
        QVERIFY(!field->isEditing);
        QQuickItem refusedField(window.contentItem());  // takes the focus back after a tap; no button gets a ring for that
        refusedField.setActiveFocusOnTab(true);
        refusedField.forceActiveFocus();
        QTRY_VERIFY(!refusedField.hasActiveFocus());
        QVERIFY(!window.activeFocusItem()->property("visualFocus").toBool());
        QTest::keyClick(&window, Qt::Key_Escape);
        QTRY_VERIFY(!alert);
        key.rootViewController = nullptr;
    }

    void goingBackClosesThePanelsInViewFromTheTop()
    {
        auto *stack = new PhoneNavigationViewController(new BaseViewController);
        ModalStack pages(stack);
        KeyWindow key;
        key.rootViewController = &pages;
        QStringList closed;
        QObject lower, upper, shut;
        key.setPanelOpen(&lower, true, [&] { closed << "lower"; });
        key.setPanelOpen(&upper, true, [&] { closed << "upper"; });
        key.setPanelOpen(&shut, true, [&] { closed << "shut"; });
        key.setPanelOpen(&shut, false, {});
        auto *over = new BaseViewController;
        over->setBackButton([&] { closed << "page"; stack->popViewController(false); });
        stack->pushViewController(over, false);
        for (int press = 0; press < 4; ++press)
            key.goBack();
        QCOMPARE(closed, QStringList({"page", "upper", "lower"}));
        key.rootViewController = nullptr;
    }

    void aDoubleTapOpensOnePage()
    {
        auto *page = new BaseViewController;
        ModalStack pages(new PhoneNavigationViewController(page));
        int taps = 0;
        page->setLeftButtonImage("back-icon", {}, [&] {
            ++taps;
            page->presentViewController(new BaseViewController);
        });
        FaceWindow window(&pages);
        for (int i = 0; i < 2; ++i)
            QTest::mouseClick(&window, Qt::LeftButton, {}, {24, 22});
        QCOMPARE(taps, 1);
    }

    void aDragIsNoClick()
    {
        auto *page = new BaseViewController;
        ModalStack pages(new PhoneNavigationViewController(page));
        int taps = 0;
        page->setRightButton("收藏的视频", {}, [&] { ++taps; });
        FaceWindow window(&pages);
        for (const int way : {0, 10, 40}) {
            const QPoint start(310, 22);
            QTest::mousePress(&window, Qt::LeftButton, {}, start);
            QTest::mouseMove(&window, start + QPoint(way, 0));
            QTest::mouseRelease(&window, Qt::LeftButton, {}, start + QPoint(way, 0), 1000);
        }
        QCOMPARE(taps, 2);
    }

    void aDoubleClickOnEditDoesNotEndTheEditing()
    {
        auto *page = new BaseViewController;
        ModalStack pages(new PhoneNavigationViewController(page));
        int taps = 0;
        page->setRightButton("编辑", {}, [&] { ++taps; });
        FaceWindow window(&pages);
        QTest::mouseDClick(&window, Qt::LeftButton, {}, {350, 22});
        QCOMPARE(taps, 1);
    }

    void aSlowDoubleClickGoesBackOnce()
    {
        auto *stack = new PhoneNavigationViewController(new BaseViewController);
        ModalStack pages(stack);
        for (int i = 0; i < 2; ++i) {
            auto *page = new BaseViewController;
            page->setLeftButtonImage("back-icon", {}, [=] { stack->popViewController(); });
            stack->pushViewController(page, false);
        }
        FaceWindow window(&pages);
        const auto click = [&](quint64 time) {
            for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
                QMouseEvent event(type, {24, 22}, window.mapToGlobal(QPointF(24, 22)), Qt::LeftButton, Qt::LeftButton, {});
                event.setTimestamp(time);
                QCoreApplication::sendEvent(&window, &event);
            }
        };
        click(100'000);
        QTRY_COMPARE(stack->topViewController()->appearance(), BaseViewController::Appeared);
        click(100'350);
        QCOMPARE(stack->viewControllers().size(), 2);
        click(100'800);
        QCOMPARE(stack->viewControllers().size(), 1);
    }

    void thePageHookHearsEveryPageOnce()
    {
        QStringList heard;
        BaseViewController::pageViewHook = [&](QObject *page, const QString &selector) {
            if (page->objectName() == "page")
                heard << selector;
        };
        auto *page = new BaseViewController;
        page->setObjectName("page");
        {
            ModalStack stack(new PhoneNavigationViewController(page));
            QVERIFY(page->hasNavigationBar);
        }
        BaseViewController::pageViewHook = nullptr;
        QCOMPARE(heard, QStringList({"viewDidLoad", "viewWillAppear:", "viewDidAppear:"}));
    }

    void continueWatchingIsOfferedOnceUntilTheBackground()
    {
        UserDefaults::remove("tipHidden");
        PhoneTableViewController page;
        int actions = 0;
        page.initTopFloatViewWithTittle("继续观看:北国风光", [&] { ++actions; });
        TopFloatView *bar = page.topFloatView;
        QVERIFY(bar->isShown);
        bar->click();
        bar->rightButtonClicked();
        QCOMPARE(actions, 1);
        QVERIFY(!bar->isShown);
        NotificationCenter::post("showContinueVideo");
        QVERIFY(!bar->isShown);
        NotificationCenter::post(didEnterBackgroundNotification);
        TopFloatView::isHomeShown = [] { return false; };
        NotificationCenter::post(willEnterForegroundNotification);
        QVERIFY(!bar->isShown);
        TopFloatView::isHomeShown = nullptr;
        NotificationCenter::post(willEnterForegroundNotification);
        QVERIFY(bar->isShown);
        page.initTopFloatViewWithTittle("继续观看:北国风光", {});      // the page was made anew meanwhile
        QVERIFY(!page.topFloatView.value()->isShown);

        page.initTopFloatViewWithTittle("世界杯专题", [&] { ++actions; });
        bar = page.topFloatView;
        QVERIFY(!bar->isShown);
        page.scrollViewDidScroll(4);                    // a tremor
        QVERIFY(!bar->isShown);
        page.scrollViewDidScroll(10);
        QVERIFY(bar->isShown);
        page.scrollViewDidScroll(2);
        QVERIFY(!bar->isShown);
        bar->rightButtonClicked();
        QCOMPARE(actions, 2);
    }

    void aPresentedPageGoesWithItsLooks()
    {
        QTest::failOnWarning(QRegularExpression("TypeError"));
        ModalStack screen(new BaseViewController);
        FaceWindow window(&screen);
        QPointer<BaseViewController> page = new BaseViewController;
        page->setNavigationBarTitle("a");
        page->setCloseButton([&] { page->dismissViewController(); });
        screen.rootViewController()->presentViewController(new PhoneNavigationViewController(page), false);
        QTest::qWait(20);
        QTest::mouseClick(&window, Qt::LeftButton, {}, {20, 22});
        QTRY_VERIFY(!page);
        QTest::qWait(20);
    }
};

QTEST_MAIN(KitPagesTest)
#include "t_kitpages.moc"
