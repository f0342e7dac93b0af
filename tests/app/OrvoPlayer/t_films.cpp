#include "OrvoPlayer/ADPlayer/KXVideoQueuePlayer.h"
#include "OrvoPlayer/KXVideoPlayer.h"
#include "TestService.h"
#include <QGuiApplication>
#include <QThread>
#include <QVideoFrame>
#include <QVideoSink>
#include <QtTest>

namespace {

struct Track : KXVideoPlayerTrack
{
    explicit Track(const QUrl &url) : url(url) {}
    void getTruthUrl(UrlAnswer completion) override { completion(url); }
    const QUrl url;
};

struct Host : KXVideoPlayerDelegate
{
    bool shouldVideoPlayerChangeStateTo(KXVideoPlayer *, int state) override { return state != 2 || mayPlay; }
    void videoPlayerDidPlayFrame(KXVideoPlayer *, const TrackPtr &, double time, double) override { seconds << int(time); }
    void videoPlayerDidPlayToEnd(KXVideoPlayer *, const TrackPtr &) override { hasEnded = true; }
    void videoPlayerNotifyTimeOut(KXVideoPlayer *, const TrackPtr &, int kind) override { timeOut = kind; }
    void handleErrorCodeError(int code, const TrackPtr &, const Error &) override { error = code; }
    QList<int> seconds;
    bool mayPlay = true, hasEnded = false;
    int timeOut = -1, error = 0;
};

}

// Real films through the real media player. What the players make of it is tested without, beside this.
class FilmsTest : public QObject
{
    Q_OBJECT
    const TestHome home;
    TestService service;
    KXVideoPlayerViewTemple view;
    Host host;
    std::unique_ptr<KXVideoPlayer> player;

    std::shared_ptr<Track> load(const QString &file, double from = 0)
    {
        const auto track = std::make_shared<Track>(service.url().resolved(QUrl("/media/108/0/" + file)));
        track->setLastDurationWatchedInSeconds(from);
        player->loadVideoWithTrack(track);
        return track;
    }

#ifdef __SANITIZE_ADDRESS__
public:
    ~FilmsTest() override { QThread::sleep(17); }       // GLib keeps threads for 15 s, and what they hold would count as lost
#endif

private slots:
    void init()
    {
        host = {};
        player = std::make_unique<KXVideoPlayer>(&view);
        player->setDelegate(&host);
        KXVideoPlayer::setLoadingTimeOutTime(45);
    }
    void cleanup()
    {
        player.reset();
        service.set({});
    }

    void playsSeeksAndEnds_data()
    {
        QTest::addColumn<QString>("file");
        QTest::newRow("stream") << "index.m3u8";
        QTest::newRow("file") << "film.mp4";
    }
    void playsSeeksAndEnds()
    {
        QFETCH(QString, file);
        QVideoSink screen;
        QList<qint64> pictures;
        connect(&screen, &QVideoSink::videoFrameChanged, this, [&](const QVideoFrame &frame) {
            if (frame.isValid())
                pictures << frame.startTime() / 1000000;
        });
        view.playerLayerView->setVideoSink(&screen);
        const auto track = load(file, 45);
        QTRY_VERIFY_WITH_TIMEOUT(host.seconds.contains(42), 30000);
        QCOMPARE(host.seconds.first(3), QList<int>({40, 41, 42}));
        QCOMPARE(pictures.value(0), 40);                // none from the beginning
        QVERIFY(std::abs(track->totalVideoDuration - 120) < 0.1);
        player->pause();
        player->seekTime(117);
        QTRY_COMPARE_WITH_TIMEOUT(player->state(), 2, 10000);
        QTRY_VERIFY_WITH_TIMEOUT(host.hasEnded, 10000);
        QCOMPARE(host.seconds.last(3), QList<int>({117, 118, 119}));
        QTest::qWait(500);
        QCOMPARE(pictures.last(), 119);                 // the last one stays
        player->seekTime(10);                           // also when it is over
        QTRY_VERIFY_WITH_TIMEOUT(host.seconds.contains(11), 10000);
        host.hasEnded = false;
        player->pause();
        player->seekTime(120);
        QTRY_VERIFY_WITH_TIMEOUT(host.hasEnded, 10000);
        QCOMPARE(player->state(), 3);
    }

    // No report of where it was before may count for where it is now.
    void seeksToAndFroWhileItPlays()
    {
        load("index.m3u8");
        QTRY_VERIFY_WITH_TIMEOUT(host.seconds.contains(1), 20000);
        for (const int to : {100, 5, 60}) {
            host.seconds.clear();
            player->seekTime(to);
            QTRY_VERIFY_WITH_TIMEOUT(host.seconds.size() >= 3, 10000);
            QCOMPARE(host.seconds.first(3), QList<int>({to, to + 1, to + 2}));
        }
    }

    void loadsBehindAnAd()
    {
        KXVideoQueuePlayerViewTemple adView;
        KXVideoQueuePlayer ads(&adView);
        host.mayPlay = false;
        ads.loadCachePlayerList({service.url().resolved(QUrl("/media/ad2/0/film.mp4"))});
        load("index.m3u8");
        QTRY_COMPARE_WITH_TIMEOUT(ads.state(), 2, 20000);
        QTRY_VERIFY_WITH_TIMEOUT(player->isExistPlayer() && player->track()->totalVideoDuration > 0, 20000);
        QTest::qWait(500);
        QVERIFY(player->state() == 1 && player->currentPlayTime() == 0 && ads.state() == 2);
        ads.stop();
        host.mayPlay = true;
        player->play();
        QTRY_VERIFY_WITH_TIMEOUT(host.seconds.contains(1), 10000);
    }

    void noticesWhatIsMissingAndWhatIsNoFilm()
    {
        load("none.m3u8");
        QTRY_VERIFY_WITH_TIMEOUT(host.error, 10000);
        QCOMPARE(host.error, 903);
        host.error = 0;
        player->loadVideoWithTrack(std::make_shared<Track>(service.url().resolved(QUrl("/pages/ad?ad=1"))));
        QTRY_VERIFY_WITH_TIMEOUT(host.error, 10000);
    }

    void noticesAStreamThatDriesUp()
    {
        service.set({{"/media/108/0/0003.ts", QJsonObject{{"stall", 5000}}}});
        KXVideoPlayer::setLoadingTimeOutTime(10);
        load("index.m3u8", 15);
        QTRY_COMPARE_WITH_TIMEOUT(player->state(), 4, 20000);
        KXVideoPlayer::setLoadingTimeOutTime(1);
        QTRY_COMPARE_WITH_TIMEOUT(host.timeOut, 2, 15000);
        QElapsedTimer clock;
        clock.start();
        player->stop();
        QVERIFY2(clock.elapsed() < 50, "the main thread waits for the network");
    }
};

QTEST_MAIN(FilmsTest)
#include "t_films.moc"
