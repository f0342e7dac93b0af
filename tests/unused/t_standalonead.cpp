/*
 * Plays video ads in a standalone ad view against a local test service and fake media, with time
 * moved on by hand. A request names the ad document it wants, the view fetches it and plays its
 * ads, and the test acts as the view's delegate, noting each callback as text. Tests then play the
 * media's part by calling its listener, and compare the drained notes. Orientation, call state and
 * the rotation lock live in shared objects, so a test that changes them must put them back. Two
 * smaller tests cover the rotating view and the tappable badges.
 */
#include "../app/OrvoPlayer/FakeMedia.h"
#include "FaceWindow.h"
#include "unused/app/ADCustomView.h"
#include "unused/app/PlayerADView.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/Videos.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"

// Inherits the delegate interface privately, so only code inside the class can hand itself to the
// view.
class StandaloneAdTest : public QObject, PlayerADViewDelegate
{
    Q_OBJECT
    TestHome home;
    TestService service;
    // Built anew for each test, since a view remembers which video's ads it has already played.
    std::unique_ptr<PlayerADView> view;
    // The first holds delegate calls since the last take, the second error codes from the bus. The
    // subscription lasts for the whole run, so a test that reads the codes clears them first.
    QStringList told, failures;

    void ADPlayerOver() override { told << "over"; }
    // Keeps only what follows the last slash, so the service's changing address stays out of
    // comparisons: code 1 with a link ending in /ad?ad=1 becomes "1 ad?ad=1". With empty info the
    // trim leaves just the code, as in "0".
    void ADViewClickButton(int code, const QString &info) override { told << (QString::number(code) + ' ' + info.section('/', -1)).trimmed(); }
    // Empties the list while reading it, so a later comparison sees only newer calls.
    QString take() { return std::exchange(told, {}).join(", "); }
    void ask(const QString &document, qint64 videoId = 1)
    {
        VideoAuthentication video;
        video.videoId = videoId;
        video.adParams = "ads=" + document;
        view->applyNet(video);
    }
    // Gets an ad to the point of playing. The fake media doesn't load by itself, so once the view
    // reports an ad the load is signalled here; a document that yields no ad within ten seconds
    // gives false.
    bool plays(const QString &document)
    {
        ask(document);
        if (!QTest::qWaitFor([&] { return view->isADPlaying; }, 10000))
            return false;
        FakeMedia::current->listener->mediaDidLoad();
        return FakeMedia::current->isPlaying;
    }
    // Moves the clock in single seconds instead of one jump, so work that is scheduled again every
    // second gets each of its turns.
    static void wait(int seconds) { while (seconds--) DelayedCalls::elapse(1); }

private slots:
    void initTestCase()
    {
        // The address must be set before a view sends its first request.
        Bundle::setService(service.url());
        FakeMedia::install();
        Bus::subscribe(this, "StatisticsModelRecordNotification", [this](const QVariantMap &failure) { failures << failure["error_code"].toString(); });
    }
    void init()
    {
        view = std::make_unique<PlayerADView>(QRectF(0, 0, 375, 211));
        view->adDelegate = static_cast<PlayerADViewDelegate *>(this);
        told.clear();
        service.set({});
        service.clearLog();
    }
    void cleanup()
    {
        view = nullptr;
        // The phone is shared by all tests, and a test that ends in landscape would otherwise turn
        // the next view.
        Surroundings::phone().setOrientation(Surroundings::Portrait);
    }

    void playsAVideosAdsOnce()
    {
        QVERIFY(plays("two"));
        QCOMPARE(service.log("/video/player").first()["method"], "GET");
        QCOMPARE(view->smallControlView->surplusButton, "广告25·查看详情");
        FakeMedia::current->listener->mediaDidEnd();
        FakeMedia::current->listener->mediaDidLoad();
        FakeMedia::current->playTo(4.5);
        wait(1);
        // Four characters are the word for ad plus two digits, so the seconds left are padded: 6
        // reads as 06. The text is compared after a one-second tick, which refreshes it.
        QCOMPARE(view->smallControlView->surplusButton.value().left(4), "广告06");
        // A broken last ad ends the sequence just as a finished one would, with a single "over"
        // and the media released.
        FakeMedia::current->listener->mediaDidFail(MediaItem::Listener::Broken, {});
        QCOMPARE(take(), "over");
        QCOMPARE(FakeMedia::alive, 0);
        QTRY_COMPARE(service.log("/ping").size(), 2);
        // Asking again for the same video answers "over" at once, without playing anything.
        ask("two");
        QCOMPARE(take(), "over");
    }

    void followsOneWrapper()
    {
        QVERIFY(plays("wrapper"));
        QCOMPARE(service.log("/ads/wrapped.xml").size(), 1);
    }

    void skipsWhatItCantRead()
    {
        // Each case pairs a document and a service fault with the error code expected. The last
        // has no fault and no ads, so the view goes on without reporting an error.
        const QList<std::tuple<QString, QJsonObject, QString>> cases{
            {"two", {{"drop", true}}, "08.100002"}, {"two", {{"status", 500}}, "08.100006"},
            {"two", {{"body", "<a></VAST>"}}, "08.100004"}, {"none", {}, ""}};
        qint64 video = 0;
        for (const auto &[document, fault, code] : cases) {
            service.set({{"/video/player", fault}});
            failures.clear();
            // Every case takes a new video id, because a repeated one could be answered as already
            // played without a request.
            ask(document, ++video);
            QTRY_COMPARE(told, QStringList{"over"});
            QTRY_COMPARE(failures.join(' '), code);
            told.clear();
        }
    }

    // The reply for video 2 can't be read, but by then video 1 has been asked for. The outdated
    // failure must not end the newer ads with an "over".
    void anOlderRequestSkipsNothing()
    {
        ask("damaged", 2);
        QVERIFY(plays("two"));
        QCOMPARE(take(), "");
    }

    // Seconds spent in a call don't count towards giving up on a stall: twenty pass during the
    // call, five more after it stay silent, and the sixth brings "over".
    void aStallEndsTheAdsButACallDoesnt()
    {
        QVERIFY(plays("two"));
        view->adTemplate->netTimeout = 0;
        FakeMedia::current->listener->mediaDidStall();
        Surroundings::phone().isInCall = true;
        wait(20);
        Surroundings::phone().isInCall = false;
        wait(5);
        QCOMPARE(take(), "");
        wait(1);
        QCOMPARE(take(), "over");
    }

    void waitsForTheApplicationAndItsDetails()
    {
        Surroundings &phone = Surroundings::phone();
        QVERIFY(plays("two"));
        phone.setState(Surroundings::Inactive);
        wait(20);
        QVERIFY(!FakeMedia::current->isPlaying);
        phone.setState(Surroundings::Active);
        QVERIFY(FakeMedia::current->isPlaying);

        // Stops playback first, so that playing again after the route notice proves the view
        // resumed it. The resumption is delayed, hence the 0.3 seconds.
        view->moviePlayer->pause();
        NotificationCenter::post(audioRouteNotification, {}, {{audioRouteReasonKey, 2}, {previousAudioRouteKey, "Headphones"}});
        DelayedCalls::elapse(0.3);
        QVERIFY(FakeMedia::current->isPlaying);

        // Resuming and a repeated load signal must keep the position at 7 instead of starting the
        // ad over.
        FakeMedia::current->time = 7;
        view->moviePlayer->resumePlay();
        FakeMedia::current->listener->mediaDidLoad();
        QCOMPARE(FakeMedia::current->time, 7);

        view->smallControlView->showAdDetail();
        QCOMPARE(take(), "1 ad?ad=1");
        // While the ad's details are open, a return to the foreground must not start playback
        // behind them, unlike the same round trip earlier in this test.
        phone.setState(Surroundings::Inactive);
        phone.setState(Surroundings::Active);
        QVERIFY(!FakeMedia::current->isPlaying);
    }

    void turnsOverTheWholeScreenAndTakesTaps()
    {
        QVERIFY(plays("full"));
        FaceWindow window(view.get());
        // Maps the item through its rotated parents to window coordinates, so a picture lying on
        // its side is compared as the upright 375 by 667 area it covers.
        const auto onScreen = [&] { return window.shown("turned")->mapRectToScene(window.shown("turned")->boundingRect()).toRect(); };
        for (const auto orientation : {Surroundings::LandscapeLeft, Surroundings::LandscapeRight}) {
            Surroundings::phone().setOrientation(orientation);
            QTRY_COMPARE(qRound(window.shown("turned")->parentItem()->rotation()), orientation == 3 ? 90 : -90);
            QTRY_COMPARE(onScreen(), QRect(0, 0, 375, 667));
        }
        // Skipping reports "over" first; the pause picture then comes up in the same view, its tap
        // reports its own link, and the view returns to its 375 by 211 frame. Closing the picture
        // hides the view.
        view->skipAD();
        NotificationCenter::post("notify_ad_pause");
        QCOMPARE(window.shown("pauseImage")->size(), QSizeF(450, 260));
        QVERIFY(window.tap("pauseImage"));
        QCOMPARE(take(), "over, 1 ad?ad=4");
        QTRY_COMPARE(onScreen(), QRect(0, 0, 375, 211));
        QVERIFY(window.tap("pauseClose"));
        QVERIFY(view->isHidden);
    }

    void theViewerLeavesDuringAnAd()
    {
        QObject collector;
        QStringList reported;
        QVERIFY(plays("two"));
        Bus::subscribe(&collector, "StatisticsModelPlayerNotification",
                       [&](const QVariantMap &report) { reported << report["params"].toMap()["act"].toString(); });
        view->smallControlView->clickControlButton();
        QCOMPARE(take(), "0");
        // Leaving releases the media at once and sends no "over", since that call is for ads that
        // ended. The ten seconds after it show that no timer left behind reports one.
        view->exitADPlay();
        QCOMPARE(FakeMedia::alive, 0);
        wait(10);                                       // no stall ends what is gone
        QCOMPARE(take(), "");
        QTRY_VERIFY(reported.contains("ad_quit"));
    }

    void aLockOrItsDelegateKeepsItStill()
    {
        struct Veto : RotateViewDelegate
        {
            bool rotateViewShouldAutorotateToInterfaceOrientation(RotateView *, int orientation) override { return orientation != 4; }
        } veto;
        // Declared after the veto, so it is destroyed first and its delegate pointer stays valid
        // throughout.
        RotateView turning;
        turning.delegate = &veto;
        // Phone orientation, lock, orientation expected in the view. Locked, 3 leaves it at 1;
        // unlocked, 4 is refused by the delegate; 3 is then accepted; 2 brings it back to 1. The
        // last step also leaves the shared lock off.
        const QList<std::tuple<int, bool, int>> steps{{3, true, 1}, {4, false, 1}, {3, false, 3}, {2, false, 1}};
        for (const auto &[phone, isLocked, shown] : steps) {
            ApplicationConfig::singleton().isLock = isLocked;
            Surroundings::phone().setOrientation(Surroundings::Orientation(phone));
            QCOMPARE(turning.lastOrientation, shown);
        }
    }

    void badgesTellOfTaps()
    {
        ADDetailView detail;
        ADCustomView custom("去看看", false);
        for (ADCustomView *badge : {static_cast<ADCustomView *>(&detail), &custom}) {
            FaceWindow window(badge, {100, 30});
            // The first tap comes before a block is set and must simply do nothing, so each badge
            // adds its label once, by the second tap.
            QVERIFY(window.tap("adBadge"));
            badge->getADBlock([&] { told << badge->textLabel; });
            window.tap("adBadge");
            QCOMPARE(bool(window.shown("adArrow")), badge == &detail);
        }
        QCOMPARE(take(), "了解详情, 去看看");
    }
};

// One object runs all the tests in the order they are declared, so whatever is not reset in init
// or cleanup carries over to the next test.
QTEST_MAIN(StandaloneAdTest)
#include "t_standalonead.moc"
