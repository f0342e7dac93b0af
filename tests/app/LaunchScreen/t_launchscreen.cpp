#include "FaceWindow.h"
#include "LaunchScreen/LaunchTargets.h"
#include "LaunchScreen/LaunchViewController.h"
#include "MainView/AppDelegate.h"
#include "MainView/LaunchAd/LaunchADDataManager.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "StatisticsModel/ADStatistics.h"
#include "TestService.h"
#include "UIHelpper/Pictures/ImageDownloader.h"
#include "UIHelpper/Ways.h"
#include "platform/Bundle.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include "platform/UserDefaults.h"

class LaunchScreenTest : public QObject
{
    Q_OBJECT
    TestHome home;
    TestService service;
    std::unique_ptr<AppDelegate> delegate;
    QPointer<LaunchViewController> screen;
    QStringList told, opened;
    int answers = 0, finishes = 0;

    QString picture(const QString &name = "6.jpg") const { return service.url().toString() + "/pictures/ad/" + name; }
    static MainViewController &main() { return *MainViewController::singleton(); }

    // A start of the application, until the ad server has had its say. Its one second is short on a busy machine.
    bool launch(const QJsonObject &fault = {}, bool isAnswered = true)
    {
        for (int attempt = 0; attempt < 10; ++attempt) {
            service.set({{"/json/app/boot", fault}});
            delegate = nullptr;
            told.clear();
            answers = finishes = 0;
            delegate = std::make_unique<AppDelegate>();
            delegate->showLaunchView = [this] { main().showLaunchScreen(screen = new LaunchViewController); };
            delegate->didFinishLaunching();
            if (!QTest::qWaitFor([&] { return answers == 1; }, 10000))
                return false;
            if (!isAnswered || !told.contains("50.100001"))
                return true;
        }
        return false;
    }
    static QJsonObject with(const QJsonObject &values) { return {{"values", values}}; }
    int pings(const char *event) { return int(std::ranges::count_if(service.log("/ping"), [&](const QJsonObject &ping) { return QJsonDocument(ping).toJson().contains(event); })); }

private slots:
    void initTestCase()
    {
        Bundle::setService(service.url());
        NotificationCenter::observe(this, "ADLoadFinished", [this](const Notification &) { ++answers; });
        NotificationCenter::observe(this, "loadFinish", [this](const Notification &) { ++finishes; });
        NotificationCenter::observe(this, "ADMonitorNotification", [this](const Notification &notice) {
            const auto report = record<ReportRecord>(notice.object);
            QCOMPARE(text(report->value("b")), "4880");
            told << (isPresent(report->value("rs")) ? "result " + text(report->value("rs")) : text(report->value("e")) + text(report->value("code")));
        });
        const auto page = [this](const QString &what) { opened << what; return new BaseViewController; };
        Ways::openVideo = [=](qint64 id) { main().presentMoviePlayer(page(QString("video %1").arg(id))); };
        Ways::makeWebPage = [=](const QString &url, const QString &title, const auto &) { return page("web " + title + url.section('/', 3).section("&osType", 0, 0)); };
        Ways::makeTopicPage = [=](const QVariant &library, const QString &title, qint64 id) { return page(QString("topic %1 %2 %3").arg(text(library), title).arg(id)); };
        Ways::makeMediaLibrary = [=](const QVariant &type, const QString &filter) { return page("library " + text(type) + ' ' + filter); };
    }
    void cleanupTestCase() { delegate = nullptr; }

    void theFirstStartOnlyFetches()
    {
        UserInfoAccesser::saveUserTicket("secret-ticket");
        QVERIFY(launch());
        UserInfoAccesser::saveUserTicket({});
        QVERIFY(!QJsonDocument(service.log("/json/app/boot").last()).toJson().contains("secret-ticket"));
        QCOMPARE(told, {"result 0"});
        QVERIFY(!main().loadAdFinish);
        QTRY_VERIFY(main().loadAdFinish);
        QCOMPARE(finishes, 1);
        QVERIFY(!main().topViewController());
        QTRY_VERIFY(LaunchADDataManager::isContainLocalURLString(picture()) && LaunchADDataManager::isContainLocalURLString(picture("9.jpg")));
        QCOMPARE(pings("impression"), 0);
    }

    void theNextShowsTheAdAndOpensItsDetails()
    {
        QVERIFY(launch(with({{"data.duration", 10}, {"data.jump_type", "VIDEOPLAYER"}})));
        QCOMPARE(main().topViewController(), screen);
        UserDefaults::set("ADSessionIDRequest", "session");
        FaceWindow window(&KeyWindow::shared());
        QTRY_VERIFY(window.shown("launchSkip"));
        QVERIFY(window.tap("launchDetail"));
        QCOMPARE(std::exchange(opened, {}), {"video 101001"});
        QVERIFY(main().playerPage() && main().topViewController() == main().playerPage());
        QVERIFY(screen->isBlurred && !window.shown("launchSkip"));
        QCOMPARE(UserDefaults::value("ADSessionIDEvent"), "session");
        screen->detailButtonClick();
        screen->skipButtonClick();
        DelayedCalls::elapse(20);
        QCOMPARE(finishes, 1);
        QCOMPARE(opened, {});
        QCOMPARE(told, (QStringList{"result 0", "s", "c"}));
        QTRY_VERIFY(pings("impression") == 1 && pings("click") == 1);
    }

    void theAdStaysThreeToTenSeconds()
    {
        for (const auto &[duration, seconds] : {std::pair{QJsonValue(15), 10.}, {1, 3.}, {QJsonValue::Null, 3.}}) {
            QVERIFY(launch(with({{"data.duration", duration}, {"data.jump_val", QJsonArray()}})));
            QVERIFY(screen->hasSkipButton && !screen->hasDetailButton);
            DelayedCalls::elapse(seconds - 1.5);
            QVERIFY(!screen->isLeaving);
            DelayedCalls::elapse(1.5);
            QVERIFY(screen->isLeaving);
        }
    }

    void aLinkOrTheEscapeKeyClosesIt()
    {
        QVERIFY(launch(with({{"data.duration", 10}})));
        KeyWindow::shared().goBack();
        QVERIFY(screen->isLeaving);
        QVERIFY(launch(with({{"data.duration", 10}})));
        Surroundings::phone().openLink("zoderi://player?videoId=7");
        QCOMPARE(finishes, 1);
        QCOMPARE(std::exchange(opened, {}), {"video 7"});
    }

    void everyFailureEndsAtHome_data()
    {
        QTest::addColumn<QJsonObject>("fault");
        QTest::addColumn<QStringList>("reports");
        const auto row = [](const char *name, const QJsonObject &fault, const QStringList &reports) { QTest::newRow(name) << fault << reports; };
        row("a byte now and then", {{"rate", 20}}, {"result 1", "50.100001"});
        row("silent", {{"delay", 5000}}, {"result 1", "50.100001"});
        row("empty", {{"body", "empty"}}, {"result 1", "50.100004"});
        row("a page", {{"body", "html"}}, {"result 1", "50.100010"});
        row("not there", {{"status", 404}}, {"result 1", "50.100404"});
        row("refused", with({{"err_code", 500}}), {"result 1", "50.100010"});
        row("another kind", with({{"data.type", 2}}), {"result 0"});
        row("wrong types", with({{"data.url", QJsonArray{1}}, {"data.backup_url", 3}}), {"result 0"});
        row("no data", with({{"data", "x"}}), {"result 0"});
    }
    void everyFailureEndsAtHome()
    {
        QFETCH(QJsonObject, fault);
        QFETCH(QStringList, reports);
        QVERIFY(launch(fault, !reports.contains("50.100001")));
        QCOMPARE(told, reports);
        DelayedCalls::elapse(1.1);
        QCOMPARE(finishes, 1);

        Surroundings::phone().setState(Surroundings::Background);      // asks again only after a failure
        Surroundings::phone().setState(Surroundings::Active);
        if (reports.size() > 1)
            QTRY_COMPARE(answers, 2);
        QCOMPARE(delegate->launchAd.isLaunchAdRequestSuccess, reports.size() == 1);
    }

    void aPictureThatIsGoneIsFetchedAgain()
    {
        ImageDownloader::clearMemory();
        ImageDownloader::clearDisk();
        QVERIFY(launch());
        QVERIFY(!screen->hasSkipButton);
        QTRY_VERIFY(!ImageDownloader::file(picture()).isEmpty());
    }

    void remembersTheLastTenPictures()
    {
        UserDefaults::set("zoderi.phone.launch.arr", QByteArray("damaged"));
        LaunchADDataManager manager;
        for (int number = 0; number < 11; ++number) {
            const QString url = picture(QString("6.jpg?名=%1").arg(number));
            manager.saveImageFile(url, {});
            QTRY_VERIFY(LaunchADDataManager::isContainLocalURLString(url));
        }
        QVERIFY(!LaunchADDataManager::isContainLocalURLString(picture("6.jpg?名=0")));
        QVERIFY(LaunchADDataManager::isContainLocalURLString(picture("6.jpg?名=1")));
        manager.saveImageFile(picture("0.jpg"), {});
        QTRY_VERIFY(told.contains("51.100010"));
        LaunchADDataManager::clearAdData();
        QVERIFY(!LaunchADDataManager::isContainLocalURLString(picture("6.jpg?名=1")));
    }

    void opensEachTarget()
    {
        const QList<std::tuple<QString, QVariantList, QString>> cases{
            {"subjectpage", {"3", "周末", 1001}, "topic 3 周末 1001"},
            {"subjectpage", {"3", "周末"}, ""},
            {"videoLibrary", {2, "year=2016"}, "library 2 year=2016"},
            {"webview", {"http://127.0.0.1/a%20b"}, "web a%20b"},
            {"browser", {"file:///etc/passwd"}, ""},
            {"something new", {"x"}, "web mobile/playerror?&code=10021"},
        };
        for (const auto &[type, values, page] : cases) {
            openLaunchTarget(type, values);
            QCOMPARE(std::exchange(opened, {}).join(", "), page);
        }
    }

    void readsWhatTheServerEchoes()
    {
        const auto reply = record<AppLaunchAd>(objectOf(AppLaunchAd::restObjectMapping().processObject(
            QJsonDocument::fromJson(R"({"data": {"postdata": {"init": 0, "bn": "a b", "aw": 375}}})").object())));
        QCOMPARE(reply->dataRecord()->postdata->paramsData(), "aw=375&bn=a%20b&init=0");
    }
};

QTEST_MAIN(LaunchScreenTest)
#include "t_launchscreen.moc"
