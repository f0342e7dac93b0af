#include "BaseKit/FailureRecord.h"
#include "LogModel/LogModel.h"
#include "MainView/AppDelegate.h"
#include "MainView/MainViewController.h"
#include "NetworkModel/CDNApi.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/LoadingAD.h"
#include "ServiceApi/ReviewStateAccesser.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "StatisticsModel/StatisticsConfig.h"
#include "TestService.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/Bundle.h"
#include "platform/Clock.h"
#include "platform/LocalNotifications.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include "platform/UserDefaults.h"
#include <QtTest>

// One run of the application against the sample service: its start, the sync of records, the background and back.
class LaunchTest : public QObject
{
    Q_OBJECT
    TestHome home;
    TestService service;
    std::unique_ptr<AppDelegate> delegate;

    // What the service was asked for since the last time, sorted; waits for so many requests.
    QStringList requests(int count)
    {
        QDeadlineTimer end(10000);
        while (service.log().size() < count && !end.hasExpired())
            QThread::msleep(20);
        QStringList paths;
        for (const QJsonObject &request : service.log())
            paths << request["path"].toString();
        service.clearLog();
        paths.sort();
        return paths;
    }

    static void addRecords(int count)
    {
        for (int id = 1; id <= count; ++id) {
            const auto record = std::make_shared<UserPlayRecordVideo>();
            record->videoId = id;
            record->playTime = "12";
            ZodeRIPlayRecords::singleton().addRecord(record);
        }
    }

private slots:
    void initTestCase()
    {
        Bundle::setService(service.url());
        service.set({{"/v1/checkUpdate", QJsonObject{{"values", QJsonObject{{"data.reviewState", 1}}}}},
                     {"/v1/mobile/getConfig", QJsonObject{{"values", QJsonObject{{"err_code", 10010}, {"data", QJsonValue()}}}, {"times", 1}}}});
        delegate = std::make_unique<AppDelegate>();
    }
    void cleanupTestCase() { delegate.reset(); }

    // The steps that are still free look at what those before them have done.
    void startsInOrder()
    {
        QStringList steps;
        delegate->launch["launch ad"] = [&] { steps << "launch ad, type " + ApplicationConfig::applicationType(); };
        delegate->launch["payment observer"] = [&] {
            steps << "payment observer, type " + ApplicationConfig::applicationType();
            QVERIFY(!KeyWindow::shared().rootViewController.value());
            QCOMPARE(requests(0), QStringList());
        };
        delegate->showLaunchView = [&] { steps << "launch screen"; };
        delegate->showWindow = [&](ModalStack *pages) {
            QCOMPARE(pages->rootViewController(), MainViewController::singleton());
            steps << "window";
            OrvoStatisticsConn::postPageViewStatisticsWithNumber("1", "7", {}, {}, {});     // as the home page does
            publishRecordNotification("03.", "reason:early", false);
        };
        delegate->launch["unsent receipts"] = [&] {
            steps << "receipts";
            QCOMPARE(requests(6), (QStringList{"/mobile/loadimage", "/v1/channel/getList", "/v1/checkUpdate", "/v1/filter",
                                               "/v1/getRsaKey", "/v1/mobile/getConfig"}));
        };
        delegate->launch["social kits"] = [&] {
            steps << "social kits";
            QCOMPARE(requests(2), (QStringList{"/mobile/distribute.do", "/v1/push/postParam"}));
        };
        delegate->didFinishLaunching();
        QCOMPARE(steps, (QStringList{"launch ad, type ", "payment observer, type zoderi.iphone", "launch screen", "window",
                                     "receipts", "social kits"}));
        QVERIFY(!MainViewController::singleton()->loadAdFinish);        // the launch screen says when
    }

    void sendsWhatWasReportedBeforeTheStatisticsStarted()
    {
        QTRY_COMPARE(service.log("/pv.php").size(), 1);
        QVERIFY(service.log("/pv.php").first()["query"].toString().contains("cpid=7"));
        // The sign-in page that came first is reported as well, sometimes earlier.
        const auto isEarly = [](const QJsonObject &record) { return record["body"].toString().contains("early"); };
        QTRY_COMPARE(std::ranges::count_if(service.log("/data.cgi"), isEarly), 1);
    }

    void appliesWhatTheServiceSays()
    {
        // It was too busy at first.
        QTRY_VERIFY((DelayedCalls::elapse(60), !service.log("/v1/mobile/getConfig").isEmpty()));
        QTRY_COMPARE(UserDefaults::value("WPDetailTitle").toString(), "王牌推荐");
        QCOMPARE(CDNApi::getPlayerTimeout(), 30.);
        QCOMPARE(LogModel::sharedModel()->config(), LogConfig::sharedConfig());
        QCOMPARE(integer(StatisticsConfig::sharedConfig()->maxRecordCount), 20);
        QTRY_VERIFY(LoadingAD::defaultLoadingAD());
        QTRY_VERIFY(UserInfoAccesser::isLogin());       // the account lent for the review
        QCOMPARE(service.log("/v1/user/getTicket").size(), 1);
        const QString ticket = UserInfoAccesser::getUserTicket();
        MainViewController::singleton()->background.start();        // as the next start does
        QTRY_VERIFY(UserInfoAccesser::getUserTicket() != ticket);
        QVERIFY(UserInfoAccesser::isLogin() && !ReviewStateAccesser::hasOwnAccount());
    }

    void handsRecordsToTheAccount()
    {
        ZodeRIPlayRecords &store = ZodeRIPlayRecords::singleton();
        MainViewController *view = MainViewController::singleton();
        QList<bool> results;
        const auto note = [&](bool isDone) { results << isDone; };

        addRecords(20);
        view->restartUserSynchronizePlayRecord(note);
        QTRY_COMPARE(results, QList<bool>{true});
        QCOMPARE(store.count(), 0);
        QCOMPARE(service.log("/v1/user/sync").size(), 2);

        service.clearLog();
        service.set({{"/v1/user/sync", QJsonObject{{"status", 500}}}});
        addRecords(1);
        view->restartUserSynchronizePlayRecord(note);
        QTRY_VERIFY((DelayedCalls::elapse(10), results.size() == 2));
        QVERIFY(!results.last());
        QCOMPARE(store.count(), 1);
        QCOMPARE(service.log("/v1/user/sync").size(), 4);
        service.set({});
    }

    void savesAndComesBack()
    {
        Surroundings &phone = Surroundings::phone();
        phone.setState(Surroundings::Background);
        QVERIFY(ApplicationConfig::singleton().isEnterGround);
        QCOMPARE(ZodeRIPlayRecords().count(), 1);       // read anew
        service.clearLog();
        service.set({{"/v1/mobile/checkTicketState", QJsonObject{{"values", QJsonObject{{"data.ticketState", "unknown"}}}}}});
        LocalNotifications::shared().applicationIconBadgeNumber = 2;
        phone.setState(Surroundings::Active);
        QVERIFY(!ApplicationConfig::singleton().isEnterGround);
        QCOMPARE(LocalNotifications::shared().applicationIconBadgeNumber, 0);
        QTRY_COMPARE(service.log("/v1/mobile/checkTicketState").size(), 1);
        QTest::qWait(100);
        QVERIFY(UserInfoAccesser::isLogin());

        service.set({{"/v1/mobile/checkTicketState", QJsonObject{{"values", QJsonObject{{"data.ticketState", false}}}}}});
        phone.setState(Surroundings::Background);
        phone.setState(Surroundings::Active);
        QTRY_VERIFY(!UserInfoAccesser::isLogin());
        QVERIFY(!isPresent(UserInfoAccesser::getUserInfo()->uid));
    }

    void givesTheLentAccountBackAfterTheReview()
    {
        ReviewStateAccesser::reWriteReviewTicket();
        QVERIFY(UserInfoAccesser::isLogin());
        service.set({});
        MainViewController::singleton()->background.start();
        QTRY_VERIFY(!UserInfoAccesser::isLogin());
    }
};

QTEST_MAIN(LaunchTest)
#include "t_launch.moc"
