#include "FaceWindow.h"
#include "MoviePlayerView/VODPlayer/VideoView/VODPlayerView.h"
#include "MoviePlayerView/Widgets/Panels/FullscreenInteractiveWebview.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "ServiceApi/Videos.h"
#include "TestService.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/Bundle.h"
#include "platform/RunLoop.h"

// What comes and goes over a film by its time: the corner ad and the interaction tips.
class OverFilmTest : public QObject, VideoViewDelegate
{
    Q_OBJECT
    TestHome home;
    TestService service;
    std::unique_ptr<VODPlayerView> view;
    QList<int> events;

    void controlEvent(int event) override { events << event; }
    LargeControlView &large() { return *view->largeControlPlayView; }
    KXCornerADView &corner() { return *large().cornerADView; }
    InteractionTipsView *tips() { return view->get_controlView()->interTips; }
    void playAt(int second)
    {
        view->smallControlPlayView->setPlayTime(second, 0, 3000);
        large().setPlayTime(second, 0, 3000);
        DelayedCalls::elapse(0.3);
    }
    std::shared_ptr<DVFloatVideoAd> cornerAd(const QString &path = "/ads/corner.gif")
    {
        const auto address = [this](const QString &path) { return service.url().resolved(QUrl(path)); };
        const auto ad = std::make_shared<DVFloatVideoAd>();
        ad->fileURL = address(path);
        ad->midTime = 300;
        ad->duration = 15;
        ad->interval = 600;
        ad->impressionURLs = {address("/ping?seen")};
        ad->trackingEventViewUrls = {address("/ping?view")};
        ad->trackingEventCloseUrls = {address("/ping?close")};
        return ad;
    }
    bool isFetched() { return QTest::qWaitFor([&] { return corner().isDismissed || !corner().animateView.value().isEmpty(); }, 10000); }
    static void announce(qint64 videoId, bool hasTips)
    {
        const auto video = std::make_shared<PhoneVideoInfo>();
        video->videoId = videoId;
        video->interactionInfoSwitch = hasTips;
        NotificationCenter::post("CommentVC_Update_VideoInfo", objectOf(video));
    }
    bool hasTips()                                      // from 20 to 35 and from 60 to 90
    {
        announce(101001, true);
        return QTest::qWaitFor([&] { return tips()->tipsInfos.size() == 2; }, 10000);
    }

private slots:
    void initTestCase() { Bundle::setService(service.url()); }
    void init()
    {
        view = nullptr;
        view = std::make_unique<VODPlayerView>();
        view->delegate = static_cast<VideoViewDelegate *>(this);
        view->setFullScreen(true);
        service.clearLog();
    }
    void cleanupTestCase() { view = nullptr; }

    void theCornerAdKeepsItsTimetable()
    {
        view->showCornerAD(cornerAd(), "1");
        QVERIFY(isFetched());
        for (const auto &[second, isShown] : {std::pair{299, false}, {300, true}, {314, true}, {315, false}, {914, false}, {915, true}, {930, false}}) {
            playAt(second);
            QCOMPARE(!corner().isHidden, isShown);
        }
        view->setFullScreen(false);
        playAt(1530);
        QVERIFY(corner().isHidden);
        view->setFullScreen(true);
        playAt(1531);

        FaceWindow window(&large(), {667, 375});
        const auto top = [&] { return window.shown("cornerAD")->mapToScene({}).toPoint(); };
        QTRY_COMPARE(top(), QPoint(10, 295));
        large().setControlViewHide(false, BaseControlView::Slide);
        QTRY_COMPARE(top(), QPoint(10, 243));
        window.tap("cornerAD");
        QCOMPARE(events, QList<int>{VODPlayerView::CornerADDetail});
        window.tap("cornerADClose");
        playAt(1532);
        QVERIFY(corner().isHidden);
        QTRY_COMPARE(service.log("/ping").size(), 3 * 2 + 1);
    }

    void aMovingCornerAdGoesRoundAndRound()
    {
        FaceWindow window(&large(), {667, 375});
        view->showCornerAD(cornerAd("/pictures/ad/5.jpg"), "1");
        QVERIFY(isFetched());
        playAt(300);
        const QQuickItem *picture = window.shown("cornerADPicture");
        QVERIFY(picture);
        QTRY_COMPARE(picture->property("status").toInt(), 1);       // ready

        view->showCornerAD(cornerAd(), "2");
        QVERIFY(isFetched());
        QTRY_COMPARE(picture->property("status").toInt(), 1);
        playAt(301);
        QSignalSpy frames(picture, SIGNAL(currentFrameChanged()));
        QTRY_VERIFY_WITH_TIMEOUT(frames.size() > 6, 20000);         // it has four
    }

    void refusesCornerAds()
    {
        const QList<std::function<void(DVFloatVideoAd &)>> flaws{
            [](auto &ad) { ad.midTime = 119; }, [](auto &ad) { ad.duration = 121; }, [](auto &ad) { ad.interval = 599; },
            [](auto &ad) { ad.fileURL.setPath("/pictures/ad/5.webp"); }, [](auto &ad) { ad.fileURL.setPath("/pictures/ad/0.jpg"); },
            [](auto &ad) { ad.fileURL.setPath("/pages/no-picture.png"); }};
        for (const auto &flaw : flaws) {
            view->showCornerAD(cornerAd("/pictures/ad/5.JPG"), "1");
            QVERIFY(isFetched() && !corner().isDismissed);
            const auto ad = cornerAd();
            flaw(*ad);
            view->showCornerAD(ad, "1");
            QVERIFY(isFetched());
            playAt(300);
            QVERIFY(corner().isHidden && corner().isDismissed);
        }
    }

    void onlyAnotherFilmDismissesTheCornerAd()
    {
        view->showCornerAD(cornerAd(), "1");
        large().setVideoInfo({{"videoId", "1"}}, {});
        QVERIFY(isFetched() && !corner().isDismissed);
        large().setVideoInfo({{"videoId", "2"}}, {});
        QVERIFY(corner().isDismissed);
    }

    void aTipOpensFoldsAndDims()
    {
        QVERIFY(hasTips());
        playAt(20);
        QVERIFY(tips()->isHidden);
        for (int second = 21; second <= 34; ++second) {
            large().setPlayTime(second, 0, 3000);
            QVERIFY(!tips()->isHidden);
            if (second == 25 || second >= 31)
                QCOMPARE(tips()->isExpanded, second == 25);
            if (second == 31 || second == 34)
                QCOMPARE(tips()->isDimmed, second == 34);
            DelayedCalls::elapse(1);
        }
        playAt(36);
        QVERIFY(tips()->isHidden);
        playAt(88);                                     // too late for the second
        QVERIFY(tips()->isHidden);
        playAt(61);
        QVERIFY(!tips()->isHidden && tips()->isExpanded && tips()->tipsLabel.value().startsWith("下一站"));
    }

    void aTipGivesWay()
    {
        QVERIFY(hasTips());
        const QList<std::function<void()>> reasons{
            [&] { large().setControlViewHide(false, 0); }, [&] { large().ControlLayerShowMode(BaseControlView::FirstLoad); },
            [&] { view->endPlay(); }};
        for (const auto &reason : reasons) {
            large().setControlViewHide(true, 0);
            playAt(21);
            QVERIFY(!tips()->isHidden);
            reason();
            DelayedCalls::elapse(0.2);
            QVERIFY(tips()->isHidden);
        }
        large().clickControlButton(BaseControlView::Definition);
        playAt(22);
        QVERIFY(tips()->isHidden);
    }

    void aClosedTipStaysAwayOnBothLayers()
    {
        QVERIFY(hasTips());
        view->smallControlPlayView->setControlViewHide(false, 0);
        playAt(21);
        tips()->clickClose();
        view->setFullScreen(false);
        playAt(22);
        QVERIFY(tips()->isHidden);
        playAt(40);
        playAt(61);
        QVERIFY(!tips()->isHidden);
    }

    void aTipLeadsToItsPage()
    {
        QVERIFY(hasTips());
        playAt(21);
        large().lockButton();
        tips()->click();
        QVERIFY(qobject_cast<FullscreenInteractiveWebview *>(large().sheets.views().value(0)) && !large().isLocked);
        large().hideFullScreenSubView();
        QTRY_VERIFY(!OrvoPlayerUtils::shareInstance().isRotateLock());
        view->setFullScreen(false);
        playAt(22);
        tips()->click();
        QVERIFY(qobject_cast<ActivityWebView *>(KeyWindow::shared().topView()));
        view->initLoadingView();
        QTRY_VERIFY((DelayedCalls::elapse(1), !KeyWindow::shared().topView()));
    }

    void theNextVideoHasNoneOfTheTipsBefore()
    {
        announce(101001, true);
        announce(202002, true);
        QTRY_VERIFY(!service.log().isEmpty());
        QTest::qWait(200);
        QVERIFY(tips()->tipsInfos.isEmpty());
        announce(202002, false);
        QVERIFY(!tips());
    }
};

QTEST_MAIN(OverFilmTest)
#include "t_overfilm.moc"
