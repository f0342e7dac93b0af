#include "OrvoPlayer/ADPlayer/KXVideoQueuePlayer.h"
#include "OrvoPlayer/KXVideoPlayer.h"
#include "Server.h"
#include "SoundServer.h"
#include "TestService.h"
#include "platform/Http.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include "platform/Url.h"
#include <QGuiApplication>
#include <QTemporaryFile>
#include <QtTest>

namespace {

struct Track : KXVideoPlayerTrack
{
    explicit Track(const Url &url) : url(url) {}
    void getTruthUrl(UrlAnswer completion) override { completion(url); }
    Url url;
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
    SoundServer speaker;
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

private slots:
    void init()
    {
        host = {};
        view.playerLayerView->setSize({320, 180});
        Surroundings::phone().setVolume(1);
        player = std::make_unique<KXVideoPlayer>(&view);
        player->setDelegate(&host);
        KXVideoPlayer::setLoadingTimeOutTime(45);
    }
    void cleanup()
    {
        player.reset();
        service.set({});
        service.clearLog();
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
        const auto track = load(file, 45);
        QTRY_VERIFY_WITH_TIMEOUT(host.seconds.contains(42), 30000);
        QCOMPARE(host.seconds.first(3), QList<int>({40, 41, 42}));
        QVERIFY(speaker.sounds());
        QVERIFY(std::abs(track->totalVideoDuration - 120) < 0.1);
        player->pause();
        player->seekTime(117);
        QTRY_COMPARE_WITH_TIMEOUT(player->state(), 2, 10000);
        QTRY_VERIFY_WITH_TIMEOUT(host.hasEnded, 10000);
        QCOMPARE(host.seconds.mid(host.seconds.indexOf(117), 3), QList<int>({117, 118, 119}));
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
            QVERIFY(speaker.sounds());
        }
    }

    void isAsLoudAsThePhoneAndSilentOnceLeft()
    {
        load("index.m3u8");
        QVERIFY(speaker.sounds());
        const double full = speaker.loudness(1.5);
        Surroundings::phone().setVolume(0);
        QVERIFY(speaker.fallsSilent());
        Surroundings::phone().setVolume(0.5);
        QVERIFY(speaker.sounds());
        const double part = speaker.loudness(1.5) / full;
        QVERIFY2(part > 0.3 && part < 0.7, qPrintable(QString::number(part)));
        player->stop();
        QVERIFY(speaker.fallsSilent());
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
        QVERIFY(speaker.sounds());
        ads.stop();
        QVERIFY(speaker.fallsSilent());
        host.mayPlay = true;
        player->play();
        QTRY_VERIFY_WITH_TIMEOUT(host.seconds.contains(1), 10000);
        QVERIFY(speaker.sounds());
    }

    void waitsOnASlowLinkAndSkipsNothing()
    {
        int pictures = 0;
        QObject scope;
        connect(view.playerLayerView, &KXVideoPlayerLayerView::pictureChanged, &scope, [&] { ++pictures; });
        service.set({{"/media/108/0/0002.ts", QJsonObject{{"rate", 2000}}}});
        load("index.m3u8");
        QTRY_COMPARE_WITH_TIMEOUT(player->state(), 4, 40000);
        QTRY_VERIFY_WITH_TIMEOUT(host.seconds.contains(13), 40000);
        QVERIFY2(pictures > 13 * 12 * 3 / 4, qPrintable(QString::number(pictures)));   // a busy machine drops a few
        QVERIFY(speaker.sounds());
    }

    void aSilentNodeMeetsOurOwnTimeOut()
    {
        service.set({{"/media/108/0/index.m3u8", QJsonObject{{"stall", 0}}}});
        load("index.m3u8");
        QTRY_VERIFY_WITH_TIMEOUT(!service.log("/media/108/0/index.m3u8").isEmpty(), 20000);
        DelayedCalls::elapse(45);
        QVERIFY(host.timeOut == KXVideoPlayer::LoadingTimeOut && !host.error);
    }

    void goesOnFromTheSameSecondWhenANodeDies()
    {
        const auto onNode = [&](const char *node) {
            QUrl url = service.url().resolved(QUrl("/media/108/0/index.m3u8"));
            url.setHost(node);
            return url;
        };
        service.set({{"/media/108/0/0002.ts", QJsonObject{{"drop", true}}}});
        const auto track = std::make_shared<Track>(onNode("127.0.0.2"));
        player->loadVideoWithTrack(track);
        QTRY_COMPARE_WITH_TIMEOUT(host.error, 907, 30000);
        QVERIFY(!host.hasEnded && !track->isPlayedToEnd());
        QCOMPARE(qRound(track->lastDurationWatchedInSeconds()), 8);
        service.set({{"127.0.0.2", QJsonObject{{"drop", true}}}, {"/media/108/0/0002.ts", QJsonValue()}});
        host.seconds.clear();
        track->url = onNode("127.0.0.3");
        player->loadVideoWithTrack(track);
        QTRY_VERIFY_WITH_TIMEOUT(host.seconds.contains(9), 30000);
        QCOMPARE(host.seconds.first(), 8);
    }

    void noticesWhatIsMissingAndWhatIsNoFilm()
    {
        load("none.m3u8");
        QTRY_VERIFY_WITH_TIMEOUT(host.error, 10000);
        QCOMPARE(host.error, 903);
        host.error = 0;
        player->loadVideoWithTrack(std::make_shared<Track>(service.url().resolved(QUrl("/pages/ad?ad=1"))));
        QTRY_COMPARE_WITH_TIMEOUT(host.error, 906, 10000);
        host.error = 0;
        service.set({{"/media/108/0/0000.ts", QJsonObject{{"status", 404}}}});
        load("index.m3u8");
        QTRY_COMPARE_WITH_TIMEOUT(host.error, 903, 10000);
    }

    void aDamagedFileDoesNotEndBehindItsDamage()
    {
        HttpRequest request;
        request.url = service.url().resolved(QUrl("/media/108/0/film.mp4"));
        QByteArray film = sendSynchronously(request).response.body;
        std::fill(film.begin() + film.size() / 2, film.end(), '\0');
        QTemporaryFile file;
        QVERIFY(file.open() && file.write(film) > 1000 && file.flush());
        player->loadVideoWithTrack(std::make_shared<Track>(QUrl::fromLocalFile(file.fileName())));
        QTRY_VERIFY_WITH_TIMEOUT(host.seconds.contains(1), 30000);
        player->seekTime(90);
        QTRY_VERIFY_WITH_TIMEOUT(host.error || host.hasEnded, 30000);
        QCOMPARE(host.error, 907);
    }

    void asksForASignedAddressAsItCame()
    {
        const QByteArray target = "/%7Efilm.mp4?sign=a%2bb%3d";
        std::atomic<int> right = 0;
        Server server([&](QTcpSocket *socket, const Server::Request &request) {
            right += request.target == target;
            socket->write(reply("", "404 Not Found"));
        });
        player->loadVideoWithTrack(std::make_shared<Track>(urlFromText(server.url("").toString() + target)));
        QTRY_VERIFY_WITH_TIMEOUT(host.error, 20000);
        QVERIFY(right > 0);
    }

    void seeksWithinASegment()
    {
        for (const double from : {19., 23.5, 50., 15.}) {
            host.seconds.clear();
            load("index.m3u8", from);
            QTRY_VERIFY_WITH_TIMEOUT(!host.seconds.isEmpty(), 20000);
            QVERIFY2(std::abs(player->currentPlayTime() - (from - 5)) < 1, qPrintable(QString::number(player->currentPlayTime())));
        }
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
