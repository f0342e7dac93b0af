#include "LiveScene.h"
#include "MoviePlayerView/TVPlayer/TVPlayerViewController.h"
#include "ServiceApi/ApplicationConfig.h"
#include "UIHelpper/Alerts/HUDLoading.h"
#include "platform/Clock.h"

static const QString channelPath = "/v1/live/getAncSourceById";

// The page of a television channel.
class TVChannelTest : public LiveScene
{
    Q_OBJECT
    QPointer<TVPlayerViewController> page;

    void open(qint64 channel = 601)
    {
        const auto card = std::make_shared<TemplateData>();
        card->videoId = channel;
        card->name = "综合";
        card->playUrl = "http://cdn.example/601.m3u8";
        TVPlayerViewController::open(card);
        page = qobject_cast<TVPlayerViewController *>(MainViewController::singleton()->playerPage());
    }
    TVControlView &layer() const { return static_cast<TVControlView &>(*page->tvPlayerView->get_controlView()); }
    QString panel() const { return layer().errorView ? layer().errorView->message : QString(); }
    PlayerTouches &touches() const { return *page->tvPlayerView->touches; }
    static bool asks(const QString &words) { return until([&] { return question() && question()->message.value().contains(words); }); }

private slots:
    void initTestCase() { setUpScene(); }
    void init() { beginCase(); }
    void cleanup() { endCase(); }

    void playsOnItsSideAndReports()
    {
        UserDefaults::set("rivo_define_flag", 1);       // the first source plays, which is another one
        open();
        QCOMPARE(pages->get_interfaceOrientation(), 3);
        QVERIFY(ApplicationConfig::singleton().playStatus == 4);
        QVERIFY(plays());
        QVERIFY(media()->url.toString().endsWith("/live/601-0/2/index.m3u8?from=dispatch&npuk=sample"));
        QCOMPARE(layer().titleLabel.value(), "综合");
        watch(400);
        QCOMPARE(take(), QStringList("aplay 0 2.1.1 1"));
        page->heartbeat();
        page->heartbeat();
        QCOMPARE(take(), QStringList({"heartbeat 1 2.1.1 1 综合", "heartbeat 2 2.1.1 1 综合"}));

        media()->listener->mediaDidStall();
        DelayedCalls::elapse(100);                      // no time-out ends it
        QVERIFY(!layer().isLoadingViewHidden);
        media()->listener->mediaDidResume();
        QVERIFY(layer().isLoadingViewHidden && media()->isPlaying);

        phone().setState(Surroundings::Background);
        QVERIFY(!media());
        QCOMPARE(take(), QStringList("play md,load,play,buffer_start,buffer_end,stop 2.1.1 1 综合"));
        phone().setState(Surroundings::Active);
        QVERIFY(plays());
        watch(3);
        KeyWindow::shared().goBack();
        page->MoviePlayerViewClickEvent(0);
        QCOMPARE(pages->get_interfaceOrientation(), 1);
        QCOMPARE(reports.size(), 1);
        QCOMPARE(reports.first().count("stop"), 2);
    }

    void barsAndVolume()
    {
        open();
        QVERIFY(plays());
        layer().setControlViewHide(false, BaseControlView::AtOnce);
        watch(7);
        touches().touchesBegan({100, 100});
        touches().touchesEnded(1);
        touches().touchesBegan({100, 100});
        touches().touchesEnded(2);
        DelayedCalls::elapse(0.4);
        watch(7);
        QVERIFY(!layer().isNavViewHidden);
        watch(1);
        QVERIFY(layer().isNavViewHidden);
        for (const int taps : {1, 0}) {                 // a swipe that changes nothing counts, too
            touches().touchesBegan({100, 100});
            touches().touchesEnded(taps);
            DelayedCalls::elapse(0.3);
            QCOMPARE(layer().isNavViewHidden, taps == 0);
        }

        phone().setVolume(0.5);
        for (const bool isLocked : {true, false}) {
            ApplicationConfig::singleton().isLock = isLocked;
            touches().touchesBegan({100, 100});
            for (const QPointF &point : {QPointF(100, 100), {100, 80}, {100, 60}})
                touches().touchesMoved(point);
            touches().touchesCancelled();
        }
        QCOMPARE(phone().volume(), 0.54);

        for (const int tag : {BaseControlView::PlayPause, BaseControlView::NextEpisode})
            layer().clickControlButton(tag);
        layer().playSlider->onSliderTouchUp();
        QVERIFY(media()->isPlaying && !media()->seeks);
        layer().playSlider->onSliderValueChanged(0.5);
        layer().playSlider->onSliderTouchUp();
        QCOMPARE(media()->seeks, 1);
        page->controlEvent(PlayerVideoView::Pause);
        QVERIFY(!media()->isPlaying);
    }

    void asksEachTimeOnTheCellularNetwork()
    {
        open();
        QVERIFY(plays());
        phone().setNetwork(Surroundings::Cellular);
        QVERIFY(asks("4G") && !media());
        phone().setNetwork(Surroundings::WiFi);
        QVERIFY(plays() && !question());

        phone().setNetwork(Surroundings::Cellular);
        QVERIFY(asks("4G"));
        question()->clickButtonAtIndex(1);
        QVERIFY(plays() && !question());
        QCOMPARE(take("aplay").size(), 1);

        phone().setState(Surroundings::Background);
        phone().setState(Surroundings::Active);
        QVERIFY(asks("4G") && !media());
        question()->clickButtonAtIndex(1);
        QVERIFY(plays());
    }

    void noRetryGetsPastTheQuestion()
    {
        open();
        QVERIFY(plays());
        failMedia(MediaItem::Listener::Broken);
        phone().setState(Surroundings::Background);
        phone().setNetwork(Surroundings::Cellular);
        phone().setState(Surroundings::Active);
        DelayedCalls::elapse(10);
        QVERIFY(asks("4G") && !DelayedCalls::isWaiting(page));
        question()->clickButtonAtIndex(1);
        QVERIFY(plays());
        failMedia(MediaItem::Listener::Broken);
        DelayedCalls::elapse(10);
        QVERIFY(plays() && !question());                // he has agreed
    }

    void aChannelForWiFiWaitsForIt()
    {
        ApplicationConfig::saveNonWifiAlter(false);
        phone().setNetwork(Surroundings::Cellular);
        open(606);
        QVERIFY(asks("WiFi"));
        for (const auto network : {Surroundings::NoNetwork, Surroundings::Cellular}) {
            phone().setNetwork(network);
            QVERIFY(asks("WiFi") && !media());
        }
        phone().setState(Surroundings::Background);
        phone().setNetwork(Surroundings::WiFi);
        phone().setState(Surroundings::Active);
        QVERIFY(plays() && !question());
    }

    void noReplyGetsPastTheChecks_data()
    {
        QTest::addColumn<int>("channel");
        QTest::addColumn<int>("code");
        QTest::addColumn<QString>("words");
        QTest::newRow("for Wi-Fi") << 606 << 200 << "请在WiFi环境下观看该视频";
        QTest::newRow("for Wi-Fi, refused") << 606 << 10001 << "请在WiFi环境下观看该视频";
        QTest::newRow("refused") << 601 << 10001 << "继续播放";
    }
    void noReplyGetsPastTheChecks()                     // and the alert goes with the page
    {
        QFETCH(int, channel);
        QFETCH(int, code);
        QFETCH(QString, words);
        change(channelPath, {{"err_code", code}});
        phone().setNetwork(Surroundings::Cellular);
        open(channel);
        QVERIFY(asks(words));
        QCOMPARE(page->kxplayer.state(), int(KXVideoPlayer::Unknown));
    }

    void aFailureIsToldAndTriedAgain_data()
    {
        QTest::addColumn<int>("channel");
        QTest::addColumn<QJsonObject>("faults");
        QTest::addColumn<QStringList>("records");
        const QString noAddress = "record 20.100005 Type:TV____ErrorCode:903";
        QTest::newRow("unknown") << 9 << QJsonObject() << QStringList{noAddress};
        QTest::newRow("no sources") << 601 << QJsonObject{{channelPath, QJsonObject{{"values", QJsonObject{{"data.videoSources", QJsonArray()}}}}}}
                                    << QStringList{"record 01.100004 01.100004", noAddress};
        QTest::newRow("failed dispatch") << 601 << QJsonObject{{"/dispatch/*", QJsonObject{{"status", 500}}}} << QStringList{noAddress};
        QTest::newRow("broken") << 601 << QJsonObject() << QStringList{"record 20.100006 Type:TV____ErrorCode:907"};
    }
    void aFailureIsToldAndTriedAgain()
    {
        QFETCH(int, channel);
        QFETCH(QJsonObject, faults);
        QFETCH(QStringList, records);
        service.set(faults);
        open(channel);
        QVERIFY(until([&] { return media() || page->kxplayer.state() == KXVideoPlayer::PlayerDismissed; }));
        if (media())
            failMedia(MediaItem::Listener::Broken);
        QCOMPARE(panel(), channel == 9 ? "直播不存在或已结束，点我重试～" : "视频源异常，点我重试～");
        QVERIFY(layer().isLoadingViewHidden && !layer().isNavViewHidden);
        QCOMPARE(take(), records);
        service.set({});
        DelayedCalls::elapse(10);
        QCOMPARE(take(), QStringList());                // the message stays until there is an answer
        if (channel == 9 || records.size() > 1)
            layer().errorView->onErrorAction(ErrorTipsView::Retry);     // that was one
        QVERIFY(channel == 9 || plays());
        QCOMPARE(take("play"), QStringList("play md,load,stop 2.1.1 1 综合"));
        layer().clickControlButton(BaseControlView::SmallBack);
        DelayedCalls::elapse(0.2);
        QTRY_VERIFY(!page);
    }

    void theEndIsNoFailure()
    {
        open();
        QVERIFY(plays());
        media()->listener->mediaDidEnd();
        QCOMPARE(panel(), "直播已结束，点我重试～");
        QVERIFY(!media() && !DelayedCalls::isWaiting(page));
        const double later = Clock::now() + 3600;
        Clock::set([=] { return later; });              // asleep
        DelayedCalls::elapse(1);
        QCOMPARE(layer().systemTimeLabel.value(), BaseControlView::getSystemTime());
        Clock::set({});
        QCOMPARE(page->kxplayer.state(), int(KXVideoPlayer::PlayerDismissed));
        FakeMedia::length = 600;                        // its recording
        layer().errorView->onErrorAction(ErrorTipsView::Retry);
        QVERIFY(plays() && panel().isEmpty());
        FakeMedia::length = 0;
    }

    void waitsUnderAnotherPage()
    {
        open();
        QVERIFY(plays());
        Holds::Hold over = OrvoPlayerUtils::players().hold(Holds::PageOver);
        QVERIFY(!media());
        phone().setState(Surroundings::Background);
        phone().setState(Surroundings::Active);
        QVERIFY(!media());
        over.reset();
        QVERIFY(plays());
    }

    void aPlayerPageSaysWhenThereIsNoNetwork()
    {
        BasePlayerViewController base;
        QVERIFY(base.isNetConnected() && !question());
        base.showWithLabel("稍候");
        QCOMPARE(hudOn(&base), "稍候");
        base.showWithToast("好了");
        QCOMPARE(hudOn(&base), "好了");

        phone().setNetwork(Surroundings::NoNetwork);
        QVERIFY(!base.isNetConnected() && base.passReviewStateProcess(false) && !base.passReviewStateProcess(true));
        const QPointer first(question());
        QCOMPARE(first->message.value(), "无网络");
        base.isNetConnected();
        QVERIFY(first->isLeaving && question() != first);
    }
};

QTEST_MAIN(TVChannelTest)
#include "t_tvchannel.moc"
