/*
 * Runs the app's user pages (user centre, records, favourites, settings, profile, feedback,
 * sign-in) against a test service and checks what they show, store and send. The app is launched
 * once in initTestCase, and the tests share it together with the root controller, the service and
 * the stores on the device. A test typically sets how the service answers, signs in or stays a
 * guest, pushes a page or makes the tab appear again, and waits until rows, messages or the call
 * log agree. cleanup undoes the sign-in, answers, pages, alerts, records, clock and log after a
 * test, but what an account has on the service carries over. The tests therefore depend on running
 * in the order in which they are declared, as Qt Test does.
 */
#include "FaceWindow.h"
#include "unused/app/RIVOAccountPages.h"
#include "MainView/AppDelegate.h"
#include "MainView/MainViewController.h"
#include "NetworkModel/ZoderiJsonHttpOperationConfig.h"
#include "PlayRecords/UntoldRecords.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/RSADataAccesser.h"
#include "ServiceApi/ReviewStateAccesser.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "Shortages.h"
#include "Soon.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "TestService.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Alerts/BottomAlertView.h"
#include "UIHelpper/Alerts/HUDLoading.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Ways.h"
#include "UserPages/Centre/UserViewController.h"
#include "UserPages/Feedback/FeedbackViewController.h"
#include "unused/app/FeedbackViews.h"
#include "UserPages/Profile/PhotoLibraryViewController.h"
#include "UserPages/Profile/ProfileViewController.h"
#include "UserPages/Records/LikeButton.h"
#include "UserPages/Records/RecordEditors.h"
#include "UserPages/Records/RecordLists.h"
#include "UserPages/Settings/AboutViewController.h"
#include "UserPages/Settings/DefinitionView.h"
#include "UserPages/Settings/SettingsViewController.h"
#include "platform/Bundle.h"
#include "platform/Clock.h"
#include "platform/NotificationCenter.h"
#include "platform/PushPermission.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include "platform/UserDefaults.h"
#include <QClipboard>
#include <QGuiApplication>

class UserCentreTest : public QObject
{
    Q_OBJECT
    TestHome home;
    TestService service;
    std::unique_ptr<AppDelegate> delegate;
    std::unique_ptr<FaceWindow> window;
    UserViewController *centre = nullptr;
    MainViewController *root = nullptr;
    qint64 opened = 0;

    // The page belongs to the navigation stack once it is pushed, so the returned pointer is good
    // until the page is popped. A test that expects the page to close by itself keeps it in a
    // QPointer and waits for that to become null.
    template<class Page> Page *push()
    {
        auto *page = new Page;
        root->contentController()->pushViewController(page, false);
        return page;
    }
    // Tab 4 holds the user centre. Going to tab 3 and back makes it appear anew, which is when it
    // asks the service again and may offer to merge records; setting index 4 twice would be no
    // change.
    void appearAgain()
    {
        root->setCurrentIndex(3);
        root->setCurrentIndex(4);
    }
    // Signs in through a real request to the service and waits until completeSignIn has accepted
    // the record, so user data is in place on return. The failure callback is empty: a refused
    // sign-in leaves isDone false and shows up as the wait failing.
    void signIn(const QString &name)
    {
        bool isDone = false;
        ask<UserLoginConn>(UserLoginConn::buildOperation({{"mobile", name}, {"code", "246810"}}, true),
                           [&](const auto &reply) { isDone = completeSignIn(SignInPath::SMSCode, reply->dataRecord()); }, {});
        SOON(isDone);
    }
    // Lets the service give its usual answer with single fields replaced, addressed by a dotted
    // path such as "data.ticket". fail() instead makes the path answer with HTTP status 500.
    // service.set({}) brings the usual answers back.
    void answerWith(const QString &path, const QJsonObject &values) { service.set({{path, QJsonObject{{"values", values}}}}); }
    void fail(const QString &path) { service.set({{path, QJsonObject{{"status", 500}}}}); }
    // Joins one field of the rows with spaces and leaves out rows in which it is empty, so title
    // rows don't disturb a list of ids: "7", "", "9" gives "7 9". A boolean false still counts,
    // because it turns into the text "false".
    static QString column(RowList *list, const char *field)
    {
        QStringList values;
        for (const QVariantMap &row : list->rows())
            if (!row[field].toString().isEmpty())
                values << row[field].toString();
        return values.join(u' ');
    }
    // Presses a button of the alert on top and returns its message, or an empty string if
    // something else or nothing is on top; callers that ignore the result can thus use it to clear
    // a possible alert.
    static QString answerAlert(int button = 0)
    {
        auto *alert = qobject_cast<AlertView *>(KeyWindow::shared().topView());
        if (!alert)
            return {};
        // Removed before the click, so that an alert opened by the button's own handler ends up on
        // top and can be answered next. The message is read after both steps, so the alert has to
        // outlive them.
        KeyWindow::shared().removeSubview(alert);
        alert->clickButtonAtIndex(button);
        return alert->message;
    }
    static bool hasAlert() { return qobject_cast<AlertView *>(KeyWindow::shared().topView()); }
    // Records a film as watched for some seconds. The default time is evaluated anew at each call,
    // so it follows Clock::set; tests on grouping pass seconds since 1970 or a null QVariant for a
    // record without a time.
    static void watch(int videoId, int seconds, const QVariant &saveTime = Clock::now())
    {
        const auto video = std::make_shared<UserPlayRecordVideo>();
        video->videoId = videoId;
        video->playTime = QString::number(seconds);
        video->saveTime = saveTime;
        ZodeRIPlayRecords::singleton().addRecord(video);
    }
    static std::shared_ptr<UserFavoritesData> film(int videoId)
    {
        const auto video = std::make_shared<UserFavoritesData>();
        video->videoId = videoId;
        return video;
    }

    // Counts what is still to be told to the service for the user who is signed in, since the key
    // contains his uid. Reloading first makes the count rest on what was stored and not on what is
    // in memory.
    static qsizetype untold()                           // after a kill
    {
        UserDefaults::reload();
        return UserDefaults::value("UntoldRecords." + text(UserInfoAccesser::getUserInfo()->uid)).toList().size();
    }
    // Waits for the offer to merge a guest's records and returns null if none comes in time. An
    // offer on its way out is passed over, or a test that asks twice in a row could get hold of
    // the previous one.
    static BottomAlertView *offered()
    {
        const auto top = [] { return qobject_cast<BottomAlertView *>(KeyWindow::shared().topView()); };
        return QTest::qWaitFor([=] { return top() && !top()->isLeaving; }) ? top() : nullptr;
    }

private slots:
    void initTestCase()
    {
        // The address and both hooks have to be set before didFinishLaunching, because launching
        // already talks to the service and the tab's page is made through userTab, which also
        // stores it in centre. openVideo notes the id in opened instead of playing anything.
        Bundle::setService(service.url());
        Ways::userTab = [this] { return centre = new UserViewController; };
        Ways::openVideo = [this](qint64 videoId) { opened = videoId; };
        delegate = std::make_unique<AppDelegate>();
        delegate->didFinishLaunching();
        root = MainViewController::singleton();
        KeyWindow::shared().rootViewController = root;
        window = std::make_unique<FaceWindow>(&KeyWindow::shared());
        // This fault is set before the tab is first shown and outlasts initTestCase, as Qt runs
        // cleanup after test functions only. The first test counts on that one failed call still
        // being in the log.
        fail("/v1/user/getActivity");
        root->setCurrentIndex(4);
        SOON_EQUAL(ReviewStateAccesser::getReviewStatus(), "0");
    }
    void cleanupTestCase()
    {
        // Taken down in the reverse order of their making: the window shows the shared key window,
        // which the app's delegate set up. Both go while the service and the test home still
        // exist.
        window.reset();
        delegate.reset();
    }
    void cleanup()
    {
        // Signing out comes first, so the records cleared below are not touched on behalf of an
        // account. Alerts are removed after the pages are popped, and the log is emptied last so
        // that calls made by these steps up to then don't count in the next test.
        signOutLocally();
        service.set({});
        root->contentController()->popToRootViewController(false);
        while (QObject *view = KeyWindow::shared().topView())
            KeyWindow::shared().removeSubview(view);
        ZodeRIPlayRecords::singleton().clear();
        ZodeRIMyFavorites::singleton().clear();
        Clock::set({});
        service.clearLog();
    }

    void showsAGuestsRecordsAndTheServicesEntries()
    {
        // The header shows the latest three of the five, newest first, in whole minutes rounded
        // down: 3599 / 60 gives 59, 60 gives 1, and 59 seconds is told as less than one minute.
        // The records of 1 and 2 seconds are pushed out.
        for (const int seconds : {1, 2, 59, 60, 3599})
            watch(seconds, seconds);
        SOON_EQUAL(service.log("/v1/user/getActivity").size(), 1);
        service.set({});                                // the entries come with the next look at the page
        appearAgain();
        QCOMPARE(column(centre->userTableHeaderView->items(), "desc"), "观看至59分钟 观看至1分钟 观看不足1分钟");
        QCOMPARE(centre->topView->get_nickname(), "点击登录");
        const QString icons = "UserActivity UserFlowRate UserSet UserFeedback";
        SOON_EQUAL(column(centre->rows(), "iconName"), icons);
        // Loading a second time must replace the entries and not add them again.
        centre->loadData(nullptr);
        DelayedCalls::elapse(1);
        QCOMPARE(column(centre->rows(), "iconName"), icons);
        // The settings entry is the last but one, before feedback, so its row is counted from the
        // end and doesn't depend on what stands above.
        centre->didSelectRow(centre->rows()->rowCount() - 2);
        QVERIFY(root->contentController()->topViewController()->inherits("SettingsViewController"));
    }

    // The offer may appear only over the uncovered user centre, and going back or signing out must
    // not count as an answer. The record on the device shows which it was: it stays at 1 until
    // decline() drops it or confirm() sends it.
    void onlyTheButtonsAnswerTheOfferToMerge()
    {
        const auto offer = [this] {
            root->setCurrentIndex(3);                   // somewhere else, as on a film's page
            signIn("xiaoman");
            appearAgain();
            return offered();
        };
        watch(101001, 70);
        signIn("xiaoman");
        appearAgain();
        // The page is covered before the offer had time to come up, so none may appear. Afterwards
        // another alert is open while the centre is uncovered, and the offer must not push itself
        // in front of that either.
        push<SettingsViewController>();                 // as a link does
        QTest::qWait(50);
        QVERIFY(!KeyWindow::shared().topView());
        (new AlertView({}, "to be read first", "确定"))->show();
        root->contentController()->popToRootViewController(false);
        QTest::qWait(50);
        QCOMPARE(answerAlert(), "to be read first");
        appearAgain();
        QVERIFY(offered());                             // asked now
        KeyWindow::shared().goBack();
        // Being offered the same record again proves that going back did not decline it. The offer
        // is still open when the sign-in ends, and it has to leave by itself because the user it
        // was made to is gone.
        const QPointer open(offer());
        QVERIFY(open);
        endSignIn();
        QVERIFY(open->isLeaving);
        QCOMPARE(ZodeRIPlayRecords::singleton().count(), 1);
        offer()->decline();
        QCOMPARE(ZodeRIPlayRecords::singleton().count(), 0);

        watch(102001, 70);
        service.set({{"/v1/user/sync", QJsonObject{{"status", 500}}}});
        offer()->confirm();
        DelayedCalls::elapse(10);
        QCOMPARE(hudOn(centre), "");                    // the page can be used, though they are still being sent
        // The inner parentheses make the comma expression a single macro argument. Each try first
        // moves the delayed calls on by 10, which drives the repeats of the failing sync, then
        // shows the tab again until the offer is back.
        SOON((DelayedCalls::elapse(10), appearAgain(), KeyWindow::shared().topView()));        // given up: asked again
        service.set({});
        qobject_cast<BottomAlertView *>(KeyWindow::shared().topView())->confirm();
        QCOMPARE(hudOn(centre), "同步中...");
        SOON_EQUAL(column(centre->userTableHeaderView->items(), "videoId"), "102001");
        SOON_EQUAL(hudOn(centre), "");
    }

    // A confirmed merge that keeps failing is bound to the user who confirmed it. When someone
    // else signs in, the repeats must stop, and the record stays on the device instead of going to
    // the second account.
    void aGuestsRecordsGoToTheAccountThatWasOfferedThem()
    {
        watch(101001, 70);
        signIn("xiaoman");
        service.set({{"/v1/user/sync", QJsonObject{{"status", 500}}}});
        appearAgain();
        QVERIFY(offered());
        offered()->confirm();
        SOON(service.log("/v1/user/sync").size() > 0);
        signIn("zhiyuan");
        service.set({});
        const qsizetype sent = service.log("/v1/user/sync").size();
        // Twenty rounds of 10 give pending repeats 200 on the app's delay clock, while the 20 real
        // milliseconds in a round let a request reach the service and its log. Without them a
        // wrong call could go unnoticed.
        for (int time = 0; time < 20; ++time) {
            DelayedCalls::elapse(10);
            QTest::qWait(20);
        }
        QCOMPARE(service.log("/v1/user/sync").size(), sent);
        QCOMPARE(ZodeRIPlayRecords::singleton().count(), 1);
    }

    void recentRecordsStayThroughAnOutage()
    {
        // Lets delayed updates of the header run before the rows are counted, so the waiting
        // macros make progress with each try.
        const auto rows = [this] { return DelayedCalls::elapse(1), centre->userTableHeaderView->items()->rowCount(); };
        appearAgain();
        QCOMPARE(rows(), 0);
        signIn("zhiyuan");
        SOON_EQUAL(rows(), 3);
        service.clearLog();
        centre->didStartLoading(centre->topRefreshView);
        SOON(!service.log("/v1/user/lastestPlayHistory").isEmpty());
        auto editor = std::make_unique<EditPlayRecordViewController>();
        editor->viewDidLoad();
        // Three spaces stand between four ids, so the account has four records while the header
        // shows three.
        SOON_EQUAL(column(editor->rows(), "videoId").count(u' '), 3);
        editor->didSelectRow(1);
        editor->didSelectRow(3);
        // Both chosen films are among the three in the header, so 3 - 2 = 1 row is left. As the
        // latest history fails to load, the fourth record can't move up into the gap.
        fail("/v1/user/lastestPlayHistory");
        editor->doDelete();
        // The editor is destroyed while its request is under way. The deletion must still reach
        // the header, so the answer can't depend on the page that asked.
        editor.reset();                                 // before the answer
        SOON_EQUAL(rows(), 1);
        appearAgain();
        QTest::qWait(200);                              // nothing is to happen
        QCOMPARE(rows(), 1);
        // The service still fails here, so nothing new arrives to replace the rows. They have to
        // go because the user changed, not because a fresh list came.
        signIn("xiaoman");                              // whose records they aren't
        SOON_EQUAL(rows(), 0);
    }

    // "guest" is the name of an account on the service here, not somebody who is signed out. The
    // offer is remembered beyond the first sign-in, so the second one shows no alert.
    void offersOnceToBindAPhone()
    {
        signIn("guest");
        QVERIFY(answerAlert(1).startsWith("绑定手机号"));
        QVERIFY(root->contentController()->topViewController()->inherits("ProfileViewController"));
        root->contentController()->popToRootViewController(false);
        signIn("guest");
        QVERIFY(!hasAlert());
        QCOMPARE(centre->topView->get_tipBtn(), "UserPaymentVip");
    }

    void aUsersRecordCountsForItsTicketOnly()
    {
        signIn("wanfeng");
        QVERIFY(!centre->topView->get_tips().isEmpty() && centre->topView->get_tipBtn() == "UserRenewal");
        // An answer with an empty ticket must update the nickname and leave the stored ticket
        // alone; taking it over would sign the user out in the middle of use.
        answerWith("/v1/user/getUserInfo", {{"data.ticket", ""}, {"data.nickname", "新名字"}});
        appearAgain();
        SOON_EQUAL(centre->topView->get_nickname(), "新名字");
        QVERIFY(UserInfoAccesser::isLogin());

        service.set({});
        // One purchase is reported while signed in and one after signing out. Answers that arrive
        // late must neither sign the user in again nor bring up an alert about it.
        centre->iapSuccess();
        signOutLocally();
        centre->iapSuccess();
        SOON(service.log("/v1/user/getUserInfo").size() >= 2);
        QTest::qWait(200);                              // nothing is to happen
        QVERIFY(!UserInfoAccesser::isLogin() && !hasAlert());

        // A ticket the service refuses is noticed when the tab asks for the user's data: the
        // sign-in ends and the user is told why.
        UserInfoAccesser::saveUserTicket("expired");
        appearAgain();
        SOON(!UserInfoAccesser::isLogin());
        QCOMPARE(answerAlert(), "登录已过期，请重新登录");

        signIn("xiaoman");
        QCOMPARE(centre->topView->get_nickname(), "小满");
        UserInfoAccesser::saveUserTicket("expired, too");
        // Both callbacks are empty because the expiry is handled for calls in general, not by the
        // caller. The header has to change without the tab appearing again.
        ask<JsonData>(UserPlayRecordConn::buildOperation(), {}, {});    // any call tells it, and the tab stays open
        SOON((DelayedCalls::elapse(1), centre->topView->get_nickname() == "点击登录"));
    }

    void groupsAndDeletesTheDevicesHistory()
    {
        // The clock below stands at 12:06 summer time, but midnight of that day was still winter
        // time. Reckoning the day's start with the present offset would give 23:00 of the evening
        // before and count video 2 as today's. The variable stays set for the tests that follow.
        qputenv("TZ", "America/New_York");              // where summer time began that night
        const qint64 today = QDate(2016, 3, 13).startOfDay().toSecsSinceEpoch();
        Clock::set([=] { return today + 40000.5; });
        // Videos 1 and 2 lie exactly on the borders: 604800 seconds are seven days, and video 2 is
        // from midnight itself. A record on a border falls into the older group. Video 3 has no
        // time at all.
        watch(1, 0, today - 604800);
        watch(2, 0, today);
        watch(3, 0, QVariant());
        for (int id = 100; id < 125; ++id)
            watch(id, 0, today + 1);
        auto *list = push<PlayRecordViewController>();
        // Today's group stops at 20 of its 25 films, 124 down to 105. With videos 2 and 1 that
        // makes 22 films, and the three group rows bring it to 25. The record without a time is
        // left out.
        QCOMPARE(list->rows()->rowCount(), 25);
        QVERIFY(column(list->rows(), "videoId").endsWith("106 105 2 1"));
        QCOMPARE(list->rows()->rows()[23]["title"], "更早");
        // Row 0 has no film behind it, so a tap there must open nothing; the first film is in row
        // 1.
        list->didSelectRow(0);
        QCOMPARE(opened, 0);
        list->didSelectRow(1);
        QCOMPARE(opened, 124);
        QCOMPARE(SourceStatisticsConn::sharedInstance().getPVSource()["PS7"], "3");
        FaceWindow window(list);
        QTRY_VERIFY(window.shown("tableView")->property("count") == 25);
        QTest::mousePress(&window, Qt::LeftButton, {}, {90, 60});
        // A time of today + 2 lifts film 100 to the top between press and release. The release
        // must not open the film that slid under the finger; the fresh click that follows may.
        watch(100, 0, today + 2);                       // another video comes to stand under the finger
        list->loadAgain();
        QTest::mouseRelease(&window, Qt::LeftButton, {}, {90, 60});
        QCOMPARE(opened, 124);
        QTest::mouseClick(&window, Qt::LeftButton, {}, {90, 60});
        QCOMPARE(opened, 100);
        // That day had 23 hours, or 82800 seconds, so 100000 seconds after its start is the next
        // day and nothing is left in today's group.
        Clock::set([=] { return today + 100000; });
        list->loadAgain();
        QCOMPARE(list->rows()->rows()[1]["title"], "一周内");

        auto *editor = push<EditPlayRecordViewController>();
        editor->didSelectRow(2);
        QCOMPARE(editor->selectedNumber, 1);
        editor->selectAll();
        // The editor has no limit of 20 per group: it offers 28 records less the one without a
        // time, which makes 27. After deleting them that one remains in the store, although the
        // editor counts as empty.
        QVERIFY(editor->selectedNumber == 27 && editor->isSelectedAll);
        editor->doDelete();
        QVERIFY(editor->isEmpty && editor->selectedNumber == 0 && !editor->isSelectedAll);
        QCOMPARE(ZodeRIPlayRecords::singleton().count(), 1);
    }

    // When the history can't be loaded, the pages fall back on the device's own records and say
    // so. A later failure must not throw away rows that were loaded before.
    void aFailedHistorySaysWhoseRecordsShow()
    {
        signIn("zhiyuan");
        watch(1, 0, 1);
        fail("/v1/user/playHistory");
        auto *list = push<PlayRecordViewController>();
        SOON_EQUAL(toastOn(&KeyWindow::shared()), "加载失败，只显示本机的记录");
        QVERIFY(list->isLoadFailed);
        auto *editor = push<EditPlayRecordViewController>();
        SOON(editor->isLoadFailed.value());
        service.set({});
        // Everything is selected while the new request is still open, when film 1 is the sole row.
        // The answer may refresh the list below but not the editor, or the user would delete rows
        // he never chose. Once the deletion is through, both pages agree again.
        editor->loadAgain();
        editor->selectAll();
        DelayedCalls::elapse(10);
        SOON(column(list->rows(), "videoId") != "1");
        QCOMPARE(column(editor->rows(), "videoId"), "1");       // chosen just now
        editor->doDelete();
        SOON_EQUAL(column(editor->rows(), "videoId"), column(list->rows(), "videoId"));

        const QString shown = column(list->rows(), "videoId");
        fail("/v1/user/playHistory");
        list->loadAgain();
        SOON(list->isLoadFailed.value());
        QCOMPARE(column(list->rows(), "videoId"), shown);       // what is there stays
    }

    // Two places in films can't be told to the service, one of a film in the user's history and
    // one of a film outside it. Deleting the history drops the first with its film and keeps the
    // second, so 2 becomes 1.
    void aDeletedFilmForgetsWhatTheServiceWasNotTold()
    {
        signIn("zhiyuan");
        auto *editor = push<EditPlayRecordViewController>();
        SOON(editor->rows()->rowCount() > 0);
        fail("/v1/user/heartbeat");
        for (const int videoId : {column(editor->rows(), "videoId").split(' ')[0].toInt(), 101001}) {
            const auto play = std::make_shared<UserPlayRecordVideo>();
            play->videoId = videoId;
            keepPlace(play);
        }
        QCOMPARE(untold(), 2);
        editor->selectAll();
        editor->doDelete();
        SOON(editor->isEmpty.value());
        QCOMPARE(untold(), 1);
        // What is untold is stored per user and cleanup doesn't touch it. Left there, it would be
        // sent in a later test that signs in the same user.
        forgetUntold(Untold::Place, {101001});
    }

    void deletesFavouritesWithTheService()
    {
        signIn("zhiyuan");
        // Added to the device's store alone, so the list has to merge it with the two favourites
        // that the service knows.
        ZodeRIMyFavorites::singleton().addFavorite(film(206001));
        auto *below = push<FavoriteViewController>();
        SOON_EQUAL(column(below->rows(), "videoId"), "108001 201001 206001");
        auto *editor = push<EditFavoriteViewController>();
        SOON_EQUAL(column(editor->rows(), "videoId"), "108001 201001 206001");
        editor->editClick();                            // the rows are still ticked in this mode
        QVERIFY(editor->isEditing);
        // The order of the taps, row 2 before row 0, is what the request body is checked for
        // later: 206001 comes before 108001.
        editor->didSelectRow(2);
        editor->didSelectRow(0);
        // In the first pass all user calls fail, and selection and local favourite must survive.
        // In the second the removal succeeds but the list can't be loaded again, so the pages have
        // to take the deleted rows out by themselves.
        for (const bool isReachable : {false, true}) {
            service.set({});
            fail(isReachable ? "/v1/user/favorites" : "/v1/user/*");       // at last all but the new list comes
            QCOMPARE(editor->selectedNumber, 2);        // still, after the failure
            editor->doDelete();
            SOON_EQUAL(hudOn(editor), "");
            QCOMPARE(ZodeRIMyFavorites::singleton().count(), isReachable ? 0 : 1);
            if (!isReachable)
                QCOMPARE(toastOn(editor), networkBusyMessage);
        }
        // The line breaks around the ids are those of a form field's value, so the check also
        // rules out further ids before or after them.
        QVERIFY(service.log("/v1/user/removeFavorite").last()["body"].toString().contains("\n206001,108001\r"));
        SOON_EQUAL(column(editor->rows(), "videoId"), "201001");
        QCOMPARE(column(below->rows(), "videoId"), "201001");

        service.stop();
        service.start();
        auto *list = push<FavoriteViewController>();
        SOON_EQUAL(column(list->rows(), "videoId"), "201001");
        UserInfoAccesser::saveUserTicket("expired");
        list->viewWillAppear(false);
        SOON(list->isEmpty);

        signIn("zhiyuan");
        list->viewWillAppear(false);
        SOON_EQUAL(list->isEmpty.value(), false);
        auto closed = std::make_unique<EditFavoriteViewController>();
        closed->viewDidLoad();
        closed->viewWillAppear(false);
        SOON_EQUAL(column(closed->rows(), "videoId"), "201001");
        fail("/v1/user/addFavorite");
        // The new favourite can't be told to the service, yet removing 201001 works. The deletion
        // must not take the waiting one with it: 1 stays untold and is sent as soon as the service
        // answers again.
        tellFavorite(film(101001), true, {});
        closed->didSelectRow(0);
        closed->doDelete();
        SOON(closed->isEmpty.value());
        QCOMPARE(untold(), 1);
        service.set({});
        SOON((DelayedCalls::elapse(10), column(list->rows(), "videoId")) == "101001");
        closed->viewWillAppear(false);
        SOON_EQUAL(closed->rows()->rowCount(), 1);
        closed->selectAll();
        fail("/v1/user/addFavorite");
        closed->doDelete();
        // As with the history, the deletion must go through after its page is gone. The failing
        // favourite told next stays a waiting tap and may not show up in the list.
        closed.reset();                                 // before the answer
        tellFavorite(film(103001), true, {});
        SOON(list->isEmpty);
        UserDefaults::reload();
        // The second argument is false, so a true result can come only from the tap that was
        // stored. Taking the favourite back right after keeps it from being sent in a later test.
        QVERIFY(favoriteAsTapped(103001, false));
        tellFavorite(film(103001), false, {});
    }

    // A guest's like is stored on the device at once, without waiting for the service. A second
    // button for the same film then keeps showing it, even when told that the film is no
    // favourite.
    void aGuestsLikeNeedsNoNetwork()
    {
        fail("/v1/user/addFavorite");
        LikeButton button, again;
        button.setUserFavoritesData(film(101001));
        button.click();
        QVERIFY(ZodeRIMyFavorites::singleton().isFavorited("101001"));
        again.setUserFavoritesData(film(101001));
        again.setIsFavorites(false);
        QVERIFY(again.isSelect);
    }

    // A like that can't be kept must be undone on the button, for its listener and in the stores.
    // For a guest the cause is a full disk, for a user it is the service's refusal, whose own
    // message is shown.
    void aStarThatIsNotTakenGoesOutAgain()
    {
        for (const bool isGuest : {true, false}) {
            // The full disk lasts as long as this object, so it applies to the guest's pass and
            // ends before the next one. The cast to void gives both branches of the conditional
            // the same type.
            std::optional<FullDisk> none;
            isGuest ? void(none.emplace()) : signIn("xiaoman");
            answerWith("/v1/user/addFavorite", {{"err_code", 500}, {"err_msg", "收藏已满"}});
            LikeButton button;
            button.setUserFavoritesData(film(101001));
            bool isTold = false;
            button.getIsLike([&](bool isFavorite) { isTold = isFavorite; });
            button.click();
            SOON_EQUAL(toastOn(root), isGuest ? "收藏未能保存，请检查手机的剩余空间" : "收藏已满");
            QVERIFY(!button.isSelect && !isTold && !ZodeRIMyFavorites::singleton().count() && !favoriteAsTapped(101001, false));
        }
    }

    // If the deletion can't be stored, favourite and selection both stay. The second doDelete()
    // succeeds without selecting again, once the block has ended and the disk has room.
    void aDeletionWithoutRoomForItIsNone()
    {
        tellFavorite(film(101001), true, {});
        EditFavoriteViewController editor;
        editor.viewWillAppear(false);
        editor.selectAll();
        {
            const FullDisk none;
            editor.doDelete();
        }
        QCOMPARE(toastOn(&editor), "删除失败，请检查手机的剩余空间");
        QVERIFY(ZodeRIMyFavorites::singleton().isFavorited("101001") && editor.selectedNumber == 1);
        editor.doDelete();
        QCOMPARE(ZodeRIMyFavorites::singleton().count(), 0);
    }

    // A like without a clear answer is repeated and kept for the user who tapped it, beyond a
    // restart and a change of user. It is forgotten once the service has confirmed it.
    void aLikeWaitsForTheAnswerToWhoTappedIt()
    {
        signIn("guest");
        auto *list = push<FavoriteViewController>();
        SOON(list->isEmpty.value());
        LikeButton button;
        const auto like = [&](int videoId, const QJsonObject &fault) {
            service.set({{"/v1/user/addFavorite", fault}});
            service.clearLog();
            button.setUserFavoritesData(film(videoId));
            button.setIsFavorites(false);
            button.click();
            // More than two calls mean that the like was sent again at least twice. The log is
            // emptied before the click, so the calls of the previous film don't count.
            SOON((DelayedCalls::elapse(10), service.log("/v1/user/addFavorite").size() > 2));
            QVERIFY(button.isSelect && favoriteAsTapped(videoId, false));
        };
        like(101001, {{"body", "half"}});               // taken, but the answer is lost
        like(102001, {{"drop", true}});
        UserDefaults::reload();                         // as after a kill
        endSignIn();
        service.set({});
        service.clearLog();
        signIn("zhiyuan");
        QVERIFY(!favoriteAsTapped(101001, false));
        button.setUserFavoritesData(film(103001));
        button.setIsFavorites(false);
        button.click();
        // One row is right because deletesFavouritesWithTheService has emptied this user's list on
        // the service before. The single call shows that the two waiting likes of the other
        // account weren't sent along under his name.
        SOON_EQUAL(column(list->rows(), "videoId"), "103001");
        QCOMPARE(service.log("/v1/user/addFavorite").size(), 1);
        signIn("guest");
        SOON_EQUAL(list->rows()->rowCount(), 2);
        SOON(!favoriteAsTapped(101001, false) && !favoriteAsTapped(102001, false));     // the service knows by now
        root->contentController()->popToRootViewController(false);
        signOutLocally();
    }

    // A request is answered even if its user signs out meanwhile, and the answer is booked to him.
    // It must not touch what a guest has tapped for the same film since then.
    void whoSignsOutIsAnsweredAllTheSame()
    {
        signIn("guest");
        service.set({{"/v1/user/addFavorite", QJsonObject{{"delay", 300}}}});
        bool isAnswered = false;
        QObject ears;
        NotificationCenter::observe(&ears, recordsChangedNotification, [&](const Notification &) { isAnswered = true; });
        tellFavorite(film(104001), true, {});
        endSignIn();
        SOON(isAnswered);
        signIn("guest");
        QVERIFY(!favoriteAsTapped(104001, false));

        service.set({{"/v1/user/removeFavorite", QJsonObject{{"delay", 300}}}});
        tellFavorite(film(104001), false, {});
        signOutLocally();
        tellFavorite(film(104001), true, {});           // a guest's
        // Cleared only after the guest's own tap, which changes records too. What sets it from
        // here on is the late answer to the removal.
        isAnswered = false;
        SOON(isAnswered);
        QVERIFY(ZodeRIMyFavorites::singleton().isFavorited("104001"));
        ZodeRIMyFavorites::singleton().clear();
    }

    // The removal must wait for the answer to the like, which takes 300 ms; sent at once, it could
    // arrive first and leave the film liked. The timer starts before the taps, so less than 300 ms
    // means that it overtook.
    void aSecondTapDoesNotOvertakeTheFirst()
    {
        signIn("guest");
        const qsizetype before = service.log("/v1/user/removeFavorite").size();
        service.set({{"/v1/user/addFavorite", QJsonObject{{"delay", 300}}}});
        QElapsedTimer waited;
        waited.start();
        LikeButton button;
        button.setUserFavoritesData(film(102001));
        button.click();
        button.click();
        SOON(service.log("/v1/user/removeFavorite").size() > before);
        QVERIFY(waited.elapsed() >= 300);
        signOutLocally();
    }

    // A double click holds two presses. Taken as two taps, it would like the film and take the
    // like back at once.
    void aDoubleClickLikesOnce()
    {
        LikeButton button;
        button.setUserFavoritesData(film(101001));
        FaceWindow window(&button);
        QTest::mouseDClick(&window, Qt::LeftButton, {}, {20, 20});
        SOON(ZodeRIMyFavorites::singleton().isFavorited("101001"));
    }

    void changesSettings()
    {
        auto *page = push<SettingsViewController>();
        QCOMPARE(column(page->rows(), "isOn"), "false");
        SOON_EQUAL(column(page->rows(), "isOn"), "true false false");
        page->didSelect(SettingsViewController::NonWifiDownload);
        QVERIFY(toastOn(root->modalStack()).startsWith("当前使用"));

        // Turning push on needs the network. The failure leaves that switch off, so "true false
        // false" has changed only by the download switch set above.
        Surroundings::phone().setNetwork(Surroundings::NoNetwork);
        page->didSelect(SettingsViewController::Push);
        SOON_EQUAL(hudOn(&KeyWindow::shared()), "开启失败");
        QCOMPARE(column(page->rows(), "isOn"), "true true false");
        Surroundings::phone().setNetwork({});
        PushPermission::isAllowed = false;
        page->didSelect(SettingsViewController::Push);
        QVERIFY(answerAlert().contains("允许通知"));
        PushPermission::isAllowed = true;
        // Launching has registered for notifications, and zeroing the value makes it look as if
        // that hadn't happened. Permission alone is then not enough: the alert comes until
        // registeNotification() has run.
        QCOMPARE(std::exchange(PushPermission::registeredTypes, 0), 7);     // since the start
        page->didSelect(SettingsViewController::Push);
        QVERIFY(answerAlert().contains("允许通知"));
        page->registeNotification();
        page->didSelect(SettingsViewController::Push);
        SOON_EQUAL(hudOn(&KeyWindow::shared()), "开启成功");
        QCOMPARE(UserDefaults::value("AutoSetPushGTTag"), "Y");

        ApplicationConfig::saveDownDefine("7");
        page->didSelect(SettingsViewController::Definition);
        QVERIFY(column(page->rows(), "subTitle").startsWith("标清"));
        qobject_cast<DefinitionView *>(KeyWindow::shared().topView())->didSelectRow(2);
        page->didSelect(SettingsViewController::ClearCache);
        answerAlert(1);
        QCOMPARE(column(page->rows(), "subTitle"), "高清 0.00M");
        page->checkUpdateButtonClick();
        QCOMPARE(answerAlert(), "已经是最新版本");

        auto *about = push<AboutViewController>();
        about->copy(1);
        QCOMPARE(QGuiApplication::clipboard()->text(), "service@zoderi.example");
        // The long press flips the environment: it starts as true, turns false and is put back to
        // true by the second round, so later tests find it unchanged.
        for (const bool isProduct : {false, true}) {
            about->longGestureAction();
            QCOMPARE(PhoneJsonHttpOperationConfig::singleton().isProductEnvironment, isProduct);
        }
    }

    void signsOutOnceTheServiceHasAnswered()
    {
        signIn("xiaoman");
        const QPointer page = push<SettingsViewController>();
        SOON_EQUAL(page->rows()->rowCount(), 13);
        // With the user's own record saved as the review account, he counts as borrowing it, and
        // 13 rows become 11. The page looks at this when the app comes to the foreground, hence
        // the notification. Saving a different record brings the rows back.
        ReviewStateAccesser::saveReviewTicket(UserInfoAccesser::getUserInfo());
        NotificationCenter::post(willEnterForegroundNotification);
        QVERIFY(!ReviewStateAccesser::hasOwnAccount() && page->rows()->rowCount() == 11);   // the lent account can't leave
        const auto other = std::make_shared<UserInfoData>();
        ReviewStateAccesser::saveReviewTicket(other);
        NotificationCenter::post(willEnterForegroundNotification);
        // A failed call keeps the user signed in and the page open. An answer with err_code 10009,
        // in contrast, counts as signed out and closes the page.
        fail("/v1/user/logout");
        page->logOut();
        answerAlert(1);
        SOON_EQUAL(toastOn(page), networkBusyMessage);
        QVERIFY(UserInfoAccesser::isLogin() && page->rows()->rowCount() == 13);
        answerWith("/v1/user/logout", {{"err_code", 10009}});
        page->logOut();
        answerAlert(1);
        SOON(!page);
        QCOMPARE(centre->topView->get_nickname(), "点击登录");

        // The answer hangs, and there are three ways to stop waiting: leaving the page, a delay of
        // 5, and the app's end. Each must sign out on the device right away.
        service.set({{"/v1/user/logout", QJsonObject{{"stall", 0}}}});
        const QList<Call> ways{[this] { root->contentController()->popToRootViewController(false); }, [] { DelayedCalls::elapse(5); },
                               [] { NotificationCenter::post(willTerminateNotification); }};
        for (const Call &goOn : ways) {
            signIn("xiaoman");
            const QPointer hanging(push<SettingsViewController>());
            hanging->logOut();
            answerAlert(1);
            goOn();
            QVERIFY(!UserInfoAccesser::isLogin());      // or a later call would say that he has expired
            root->contentController()->popToRootViewController(false);
            // The page has to be gone before the next round, so that rounds don't share a hanging
            // request.
            SOON(!hanging);
        }
    }

    void aPickerTurnsByWholeRowsAndStopsWhenItCloses()
    {
        ProfileViewController page;
        page.gender = 0;
        FaceWindow window(&page);
        page.openSexPicker();
        QTest::qWait(400);                              // until it is in
        QList<int> genders;
        for (int step = 0; step < 4; ++step) {
            // A wheel step counts 120 in Qt, and these events bring 30 each. The parts must be
            // added up, so the fourth one turns the picker by a row and the first three don't.
            QWheelEvent wheel({187, 567}, {187, 567}, {}, {0, -30}, Qt::NoButton, {}, Qt::NoScrollPhase, false);
            QCoreApplication::sendEvent(&window, &wheel);
            genders << page.gender;
        }
        QCOMPARE(genders, (QList<int>{0, 0, 0, 1}));

        page.gender = 0;
        QTest::qWait(400);
        QTest::mousePress(&window, Qt::LeftButton, {}, {187, 620});
        // Drags up by 100 points in ten quick moves, so the picker still has momentum at release
        // and gender isn't settled yet. resignAll() has to fix the value at once; the second of
        // waiting shows that no later turn changes what would be saved.
        for (int y = 610; y >= 520; y -= 10)
            QTest::mouseMove(&window, {187, y}, 5);
        QTest::mouseRelease(&window, Qt::LeftButton, {}, {187, 520});
        QCOMPARE(page.gender, 0);                       // it turns on
        page.resignAll();                               // as saving does
        const int gender = page.gender;
        QVERIFY(gender > 0);
        QTest::qWait(1000);
        QCOMPARE(page.gender, gender);
    }

    // Edits belong to the user who made them. They survive an expired ticket and signing in again
    // as the same user, while another user gets a new page with his own data.
    void aProfileIsSavedToItsOwnUserAlone()
    {
        signIn("xiaoman");
        const QPointer page = push<ProfileViewController>();
        page->outPutDate(1996, 2, 3);
        page->nickname = "小满的新名字";
        page->hasVipButton = true;
        int signIns = 0;
        // Counts the calls for the sign-in page instead of opening it. The function refers to a
        // local variable, so it has to be taken out again before the test ends.
        Ways::openLogin = [&](int, bool) { ++signIns; };
        UserInfoAccesser::saveUserTicket("expired");
        page->saveEdit();
        SOON(signIns == 1);
        endSignIn();
        QVERIFY(!page->hasVipButton);
        // With nobody signed in the page asks for a sign-in at once and sends nothing, which is
        // why the log holds a single attempt at the end.
        page->saveEdit();
        QCOMPARE(signIns, 2);
        Ways::openLogin = nullptr;
        signIn("xiaoman");
        QCOMPARE(page->get_birthday(), "1996-02-03");
        endSignIn();
        signIn("guest");
        SOON(!page);
        auto *next = qobject_cast<ProfileViewController *>(root->contentController()->topViewController());
        QVERIFY(next && next->get_birthday() == "1970-01-01");
        QCOMPARE(service.log("/v1/user/modifyUserInfo").size(), 1);     // which was refused
    }

    void savesAProfile()
    {
        signIn("xiaoman");
        // The remembered account is a different one from the user signed in. Renaming him must
        // leave its nickname as it is, which is checked after saving.
        UserInfoAccesser::saveAccountToKeyChain("知远", "zhiyuan", "zoderi2016");
        const QPointer page = push<ProfileViewController>();
        QCOMPARE(page->get_mobile(), "138****0002");
        QImage picture(50, 50, QImage::Format_RGB32);
        picture.fill(Qt::red);
        // The answer has a success code but no picture address, so the upload counts as failed. It
        // applies once, and the upload repeated with the profile then succeeds.
        service.set({{"/avatar/mobile", QJsonObject{{"body", "{\"code\": 200}"}, {"times", 1}}}});
        page->didFinishPicking(picture);
        SOON(hasAlert());
        QCOMPARE(answerAlert(), "头像上传失败");        // it is uploaded again when the profile is saved
        const auto rename = [&](const QString &name) {
            page->editNickname();
            auto *field = page->presentedViewController()->findChild<TextInputField *>();
            field->edit(name);
            field->pressReturn();
        };
        rename("小");
        page->saveEdit();
        QCOMPARE(answerAlert(), "昵称长度为4-20位字符");
        // A day past the end of the month is cut to the last one: 31 February becomes 29 because
        // 1996 is a leap year.
        page->outPutDate(1996, 2, 31);
        QCOMPARE(page->get_birthday(), "1996-02-29");
        rename("小满的新名字");
        answerWith("/v1/user/modifyUserInfo", {{"data.ticket", ""}});
        page->back();
        answerAlert(1);
        SOON(!page);
        QCOMPARE(answerAlert(), "修改成功");
        const auto user = UserInfoAccesser::getUserInfo();
        QCOMPARE(text(user->nickname) + text(user->birthday), "小满的新名字1996-02-29");
        QVERIFY(UserInfoAccesser::isLogin() && text(user->avatar).startsWith(service.url().toString() + "/avatar/"));
        QCOMPARE(UserInfoAccesser::getAccountFromKeyChain()["nickName"], "知远");

        // Both profiles are saved untouched. A nickname that is too short is refused even if the
        // user didn't change it, and a user without a birthday still has none afterwards, although
        // the page shows 1970-01-01 for him.
        for (const auto &[user, told] : {std::pair("zhiyuan", "昵称长度为4-20位字符"), {"guest", "修改成功"}}) {    // who has told no birthday
            signIn(user);
            // Clears whatever alert signing in has brought up; there needn't be one.
            answerAlert();
            push<ProfileViewController>()->saveEdit();
            SOON(hasAlert());
            QCOMPARE(answerAlert(), told);
        }
        QCOMPARE(text(UserInfoAccesser::getUserInfo()->birthday), "");

        // The answer takes 500 ms and the page is left before it comes. The birthday and the
        // nickname from the answer must still reach the stored user and the header.
        service.set({{"/v1/user/modifyUserInfo", QJsonObject{{"delay", 500}, {"values", QJsonObject{{"data.nickname", "新的名字"}}}}}});
        const QPointer left(push<ProfileViewController>());
        left->outPutDate(1996, 2, 3);
        left->saveEdit();
        left->back();                                   // without a question, as it is being saved
        SOON(!left && text(UserInfoAccesser::getUserInfo()->birthday) == "1996-02-03");
        QCOMPARE(centre->topView->get_nickname(), "新的名字");
    }

    void cutsASquareOutOfAPhoto()
    {
        QTemporaryDir folder;
        // Held whole at four bytes a pixel, it would take 324 million bytes.
        QImage photo(9000, 9000, QImage::Format_RGB32);       // too many pixels to be read whole
        photo.fill(Qt::black);
        photo.save(folder.filePath("photo.jpg"));
        auto *library = new PhotoLibraryViewController;
        QImage edited;
        library->didFinishPicking = [&](const QImage &image) { edited = image; };
        root->presentViewController(library, false);
        // The test program itself is a file that exists but is no picture, so the page has to say
        // so and stay open for the next choice.
        library->pick(QUrl::fromLocalFile(QCoreApplication::applicationFilePath()));
        SOON(!toastOn(library).isEmpty());
        library->pick(QUrl::fromLocalFile(folder.filePath("photo.jpg")));
        SOON(!library->get_picture().isEmpty());
        // The square is given in parts of the picture and reaches beyond it, to 1.4 on the right
        // and up to -1 at the top. The result still has full size, and the corner that would lie
        // outside is black like the photo.
        library->choose({0.9, -1, 0.5, 1});
        QCOMPARE(edited.size(), QSize(640, 640));
        QCOMPARE(edited.pixelColor(639, 0), QColor(Qt::black));
        SOON(!root->presentedViewController());
    }

    void sendsFeedback()
    {
        centre->feedbackItemAction();
        const QPointer page = qobject_cast<FeedbackViewController *>(root->contentController()->topViewController());
        page->commitFeedback();
        QCOMPARE(answerAlert(), "说点什么吧...");
        // A single space passes as text, so the missing contact is the next thing complained
        // about.
        page->feedbackTextView->edit(" ");
        page->commitFeedback();
        QCOMPARE(answerAlert(), "请输入联系方式");
        page->mobileTextField->edit("a@b.cn");
        // Broken bodies and JSON with values of the wrong types must all end in an ordinary
        // failure message. The contact stays in its field so that the user can send again.
        for (const char *body : {"empty", "html", "half", "huge", "[1]", R"({"err_code": {"a": 1}, "err_msg": [1]})"}) {
            service.set({{"/v1/feedback", QJsonObject{{"body", body}, {"times", 1}}}});
            page->commitFeedback();
            QCOMPARE(hudOn(page), "提交中");
            SOON(hudOn(page) == networkBusyMessage || hudOn(page) == "提交失败");
            QCOMPARE(page->mobileTextField->get_text(), "a@b.cn");
        }
        // Emptied so that the three clicks below can be counted: the second comes while sending
        // and the third after success, and neither may send again.
        service.clearLog();
        SOON_EQUAL(hudOn(page), "");
        page->navigationBar->rightButton->click();
        page->navigationBar->rightButton->click();
        SOON_EQUAL(hudOn(page), "提交成功");
        page->navigationBar->rightButton->click();
        QCOMPARE(service.log("/v1/feedback").size(), 1);
        DelayedCalls::elapse(1.5);
        SOON(!page);

        FeedBackTableViewCell cell;
        FaceWindow window(&cell, {375, 200});
        cell.configUIWithDictionary({{"content", "<img>"}});
        QVERIFY(!cell.get_msgTextView().contains("<img"));
        QCOMPARE(window.shown("msgBackgroundImg")->height(), 34);
        cell.configUIWithDictionary({{"type", "dev_reply"}, {"content", QString("word ").repeated(30)}});
        // The bubble leaves 130 of the 375 points free and its text 155, so a long message wraps
        // at 220 points within a bubble of 245.
        QCOMPARE(window.shown("msgBackgroundImg")->width(), 375 - 130);
        const QSizeF word = cell.textSizeWithText("word"), words = cell.textSizeWithText(QString("word ").repeated(30));
        QVERIFY(word.width() < words.width() && words.width() <= 375 - 155 && words.height() > 3 * word.height());
        const QPointer loading = new FeedbackLoadingView(&cell);
        DelayedCalls::elapse(5);
        SOON(!loading);
    }

    void theOlderPagesSignInAndRegister()
    {
        // Emptied first so that the check after signing in means something: this page must not put
        // the account into the keychain.
        UserInfoAccesser::deleteAccountInKeyChain();
        auto *login = push<RIVOLoginViewController>();
        login->usernameTextField->edit("zhiyuan");
        // One character more than the 16 allowed, so it is refused before anything is sent.
        login->passwordTextField->edit(QString(17, 'x'));
        login->doLogin();
        QCOMPARE(answerAlert(), "密码长度为6-16位");
        login->passwordTextField->edit("zoderi2016");
        login->doLogin();
        SOON(UserInfoAccesser::isLogin());
        QVERIFY(UserInfoAccesser::getAccountFromKeyChain().isEmpty());

        auto *page = push<RIVORegisterViewController>();
        page->emailTextField->edit("a@b.cn");
        page->passwordTextField->edit("secret");
        // Four characters are the shortest nickname allowed, so the wrong captcha is what remains
        // to be refused. Its field is emptied, as the user needs to enter another one, and the
        // page can be used again.
        page->nickNameTextField->edit("四个字的");
        page->captchaTextField->edit("x");
        page->reg();
        SOON(hasAlert());
        QCOMPARE(answerAlert(), "图片验证码错误");
        QVERIFY(!page->isBusy && page->captchaTextField->get_text().isEmpty());

        RSADataAccesser::saveRsaKey({});
        // Signing in needs the key first. If fetching it fails, the page must give up its busy
        // state and its loading sign, or the user couldn't try again.
        fail("/v1/getRsaKey");
        login->doLogin();
        SOON(hasAlert());
        QCOMPARE(answerAlert(), networkBusyMessage);
        QVERIFY(!login->isBusy && hudOn(login).isEmpty());
    }
};

// The class with Q_OBJECT is defined in this source file and not in a header, so the code that moc
// generates for it has to be included after it.
QTEST_MAIN(UserCentreTest)
#include "t_usercentre.moc"
