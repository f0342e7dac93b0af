/*
 * Drives KXVideoPlayer without real media, network or waiting. A Scene joins the player to a
 * scripted track, a delegate and a view that write down what they are told; the test then calls
 * the listener of FakeMedia::current to make the media load, seek, stall or fail, and compares the
 * notes. Time passes through DelayedCalls::elapse(), which fires time-outs and delayed reloads. In
 * the numbers compared here, 1 is loading, 2 playing, 3 paused, 4 stalled, 5 seeking, 6 stopped
 * and 7 broken.
 */
#include "FakeMedia.h"
#include "OrvoPlayer/KXVideoPlayer.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include <QtTest>

namespace {

// Answers the question for the address at once, or keeps the answer in `waiting` until the test
// gives it, which can be after the player has stopped or gone.
struct Track : KXVideoPlayerTrack
{
    void getTruthUrl(UrlAnswer completion) override
    {
        ++questions;
        // The cast to void gives both branches the same type. The completion is moved in one
        // branch and called in the other, never both.
        isLate ? void(waiting = std::move(completion)) : completion(url);
    }
    void setLastDurationWatchedInSeconds(double seconds) override
    {
        // `handed` holds what comes through the virtual call. Tests that prepare a track call the
        // base method by its full name and so leave no trace here.
        KXVideoPlayerTrack::setLastDurationWatchedInSeconds(seconds);
        handed << seconds;
    }
    QUrl url{"http://127.0.0.2/film.m3u8"};
    bool isLate = false;
    int questions = 0;
    UrlAnswer waiting;
    QList<double> handed;
};

// Writes down what it is told, and refuses to play when the test says so.
struct Host : KXVideoPlayerDelegate
{
    bool shouldVideoPlayerStartVideo(KXVideoPlayer *, const TrackPtr &) override { return mayStart; }
    // Refuses nothing but the change to 2, as a delegate would while something else has the
    // screen.
    bool shouldVideoPlayerChangeStateTo(KXVideoPlayer *, int state) override { return state != 2 || mayPlay; }
    void videoPlayerWillChangeStateTo(KXVideoPlayer *, const TrackPtr &, int state) override { told << QString("will %1").arg(state); }
    void videoPlayerDidChangeStateFrom(KXVideoPlayer *, const TrackPtr &, int state) override { told << QString("did %1").arg(state); }
    void videoPlayerDidPlayFrame(KXVideoPlayer *player, const TrackPtr &track, double time, double lastTime) override
    {
        // A failed check leaves just this callback, but it still marks the running test as failed.
        QCOMPARE(track->currentVideoDuration, time);
        QVERIFY(time >= lastTime);
        seconds << int(time);
        // Pauses from inside the report, so the player has to notice the new state before it
        // reports the next second.
        if (int(time) == pauseAt)
            player->pause();
    }
    void videoPlayerDidPlayToEnd(KXVideoPlayer *, const TrackPtr &track) override { told << QString("end %1").arg(track->isPlayedToEnd()); }
    void videoPlayerNotifyTimeOut(KXVideoPlayer *, const TrackPtr &, int kind) override { told << QString("time-out %1").arg(kind); }
    void handleErrorCodeCustomMessage(int code, const TrackPtr &, const QString &text) override { told << QString("%1 %2").arg(code).arg(text); }
    void handleErrorCodeError(int code, const TrackPtr &, const Error &error) override { told << QString("%1 %2").arg(code).arg(error.code); }

    // Empties the notes, so the next comparison sees what has happened since this one.
    QStringList take() { return std::exchange(told, {}); }
    bool mayStart = true, mayPlay = true;
    int pauseAt = -1;
    QStringList told;
    QList<int> seconds;
};

struct View : KXVideoPlayerViewTemple
{
    void initVideoView(const TrackPtr &) override { told << "track"; }
    void freshPlayerState(int from, int to) override { told << QString("%1-%2").arg(from).arg(to); }
    void durationDidLoad(const Notification &notification) override { times << notification.userInfo; }
    void hideControlsIfNecessary() override { ++ticks; }
    QStringList told;
    QList<QVariantMap> times;
    int ticks = 0;
};

// Both ends are included: range(0, 2) gives 0, 1, 2.
QList<int> range(int from, int to)
{
    QList<int> all;
    for (int i = from; i <= to; ++i)
        all << i;
    return all;
}

}

class ContentPlayerTest : public QObject
{
    Q_OBJECT
private:
    // The player is declared last and so destroyed first, while the view, delegate and track it
    // uses still exist.
    struct Scene
    {
        View view;
        Host host;
        std::shared_ptr<Track> track = std::make_shared<Track>();
        std::unique_ptr<KXVideoPlayer> player = std::make_unique<KXVideoPlayer>(&view);
        Scene() { player->setDelegate(&host); }
        // Needs a track that answers at once and a host that lets the video start; otherwise no
        // item has been made and `current` is null.
        void start()
        {
            player->loadVideoWithTrack(track);
            FakeMedia::current->listener->mediaDidLoad();
        }
    };

private slots:
    void initTestCase()
    {
        FakeMedia::install();
        // Time-outs come after 20 seconds, which the waits of 19, 21 and 100 seconds below count
        // on.
        KXVideoPlayer::setLoadingTimeOutTime(20);
    }
    // A Scene is local to its test, so every item must be gone by now. The length is static and
    // would carry over from the live case to the next test.
    void cleanup()
    {
        QCOMPARE(FakeMedia::alive, 0);
        FakeMedia::length = 600;
    }

    void tellsOfEachStepInOrder()
    {
        Scene s;
        QObject observer;
        // Writes into the host's list, so that the place of the notification among the delegate's
        // calls is compared too.
        NotificationCenter::observe(&observer, "kNotifyPlayerGetURL", [&](const Notification &) { s.host.told << "url"; });
        s.start();
        // "will" names the state entered and "did" the one left, so "will 2", "did 1" is a single
        // step from 1 to 2.
        QCOMPARE(s.host.take(), QStringList({"will 1", "did 0", "url", "will 2", "did 1"}));
        QCOMPARE(s.view.told, QStringList({"0-1", "track", "1-2"}));
        QVERIFY(FakeMedia::current->isPlaying);
        QCOMPARE(s.track->totalVideoDuration, 600.);
        FakeMedia::current->playTo(3.2);
        QCOMPARE(s.view.times.last()["scrubberValue"].toDouble(), 3.2);
        QCOMPARE(s.view.times.last()["duration"].toDouble(), 600.);
        // One report at 3.2 stands for the seconds 0, 1, 2 and 3, and the view gets a tick for
        // each.
        QCOMPARE(s.view.ticks, 4);

        s.player->pause();
        // Pausing hands the place reached to the track, from which a later start takes it.
        QCOMPARE(s.track->handed, QList<double>{3.2});
        s.player->play();
        s.player->stop();
        QCOMPARE(s.host.take(), QStringList({"will 3", "did 2", "will 2", "did 3", "will 6", "did 2"}));
        QVERIFY(s.track->isVideoLoadedBefore && !s.player->isExistPlayer());
        s.player->play();                               // nothing is there to play
        QCOMPARE(s.player->state(), 6);
    }

    void startsWhereTheViewerWas_data()
    {
        QTest::addColumn<double>("watched");
        QTest::addColumn<double>("start");
        QTest::newRow("never") << 0. << 0.;
        QTest::newRow("at the beginning") << 5. << 5.;
        // Five seconds are taken off, so 100 starts at 95, while 5 stays 5. A place at or beyond
        // the length of 600 starts from 0, and so does media of length 0, which has no place to
        // return to.
        QTest::newRow("further on, with a look back") << 100. << 95.;
        QTest::newRow("to the end") << 600. << 0.;
        QTest::newRow("beyond it") << 700. << 0.;
        QTest::newRow("something live") << 100. << 0.;
    }
    void startsWhereTheViewerWas()
    {
        QFETCH(double, watched);
        Scene s;
        if (QTest::currentDataTag() == QByteArray("something live"))
            FakeMedia::length = 0;
        s.track->KXVideoPlayerTrack::setLastDurationWatchedInSeconds(watched);
        s.start();
        QFETCH(double, start);
        QCOMPARE(s.player->currentPlayTime(), start);
        // A start at 0 does without a seek, and playing begins straight after loading.
        QCOMPARE(FakeMedia::current->seeks, start > 0 ? 1 : 0);
        if (start > 0) {
            QCOMPARE(s.player->state(), 1);             // silent until it is there
            QVERIFY(!FakeMedia::current->isPlaying);
            FakeMedia::current->listener->mediaDidSeek();
        }
        QCOMPARE(s.player->state(), 2);
    }

    // An ad plays meanwhile.
    void readyButRefusedStartsWithTheNextPlay()
    {
        Scene s;
        s.host.mayPlay = false;
        s.start();
        QCOMPARE(s.player->state(), 1);
        QVERIFY(!FakeMedia::current->isPlaying);
        DelayedCalls::elapse(100);                      // it isn't loading any more
        s.player->play();
        // Neither the refused play() nor a pause() of something not playing may be told to the
        // delegate.
        s.player->pause();
        QCOMPARE(s.host.take(), QStringList({"will 1", "did 0"}));
        s.host.mayPlay = true;
        s.player->play();
        QCOMPARE(s.player->state(), 2);
        QVERIFY(FakeMedia::current->isPlaying);

        s.host.mayPlay = false;                         // the same after a seek and a stall
        s.player->seekTime(50);
        FakeMedia::current->listener->mediaDidSeek();
        // With playing refused, the player stays in the state it was waiting in: 5 after the seek,
        // and 4 after the stall below. The next allowed play() takes it on from there.
        QVERIFY(s.player->state() == 5 && !FakeMedia::current->isPlaying);
        DelayedCalls::elapse(100);
        s.host.mayPlay = true;
        s.player->play();
        FakeMedia::current->listener->mediaDidStall();
        s.player->play();                               // there is nothing to play yet
        QCOMPARE(s.player->state(), 4);
        s.host.mayPlay = false;
        FakeMedia::current->listener->mediaDidResume();
        QVERIFY(s.player->state() == 4 && !FakeMedia::current->isPlaying);
        s.host.mayPlay = true;
        s.player->play();
        QCOMPARE(s.player->state(), 2);
        // Covers the second wait of 100 seconds; the first was covered by the exact list compared
        // above.
        QVERIFY(!s.host.told.join(' ').contains("time-out"));
    }

    void playsEverySecondOnce()
    {
        Scene s;
        s.start();
        // Several reports fall into the same second, yet 0, 1, 2 and 3 are each told once. The
        // late report at 9.3 then makes up for 4 to 9.
        for (double time : {0.04, 0.2, 0.9, 1.0, 1.5, 1.99, 2.01, 2.9, 3.0})
            FakeMedia::current->playTo(time);
        FakeMedia::current->playTo(9.3);                // a report that comes late
        QCOMPARE(s.host.seconds, range(0, 9));

        s.host.pauseAt = 12;                            // a mid-roll starts, though the content is further on already
        // The report would cover 10 to 14, but the pause at 12 cuts it off there. After play() the
        // report at 14.2 brings the missing 13 and 14.
        FakeMedia::current->playTo(14.1);
        QCOMPARE(s.host.seconds, range(0, 12));
        QCOMPARE(s.player->state(), 3);
        s.player->play();
        FakeMedia::current->playTo(14.2);
        QCOMPARE(s.host.seconds, range(0, 14));

        s.host.seconds.clear();
        for (double to : {295.0, 100.2, 400.8}) {       // the last is hardly in that second any more
            s.player->seekTime(to);
            // A report from the old place, such as 245 on the way to 295, must not count while the
            // seek is open.
            FakeMedia::current->playTo(to - 50);        // where it was before
            FakeMedia::current->listener->mediaDidSeek();
            FakeMedia::current->playTo(to + 0.1);
            FakeMedia::current->playTo(std::floor(to) + 1.1);
        }
        // After the seek to 295, the reports 295.1 and 296.1 give 295 and 296. After the one to
        // 400.8, the report at 400.9 gives nothing, and 401.1 gives 401.
        QCOMPARE(s.host.seconds, QList<int>({295, 296, 100, 101, 401}));
    }

    void endsWaitingInATimeOut()
    {
        Scene s;
        s.player->loadVideoWithTrack(s.track);
        // 19 seconds are too few and 21 are enough. The kind told is 0 for loading, 1 for seeking
        // and 2 for a stall.
        DelayedCalls::elapse(19);
        QVERIFY(!s.host.take().contains("time-out 0"));
        DelayedCalls::elapse(2);
        QVERIFY(s.host.take().contains("time-out 0"));
        FakeMedia::current->listener->mediaDidLoad();
        s.player->seekTime(30);
        DelayedCalls::elapse(21);
        QVERIFY(s.host.take().contains("time-out 1"));
        FakeMedia::current->listener->mediaDidSeek();
        FakeMedia::current->listener->mediaDidStall();
        DelayedCalls::elapse(21);
        QVERIFY(s.host.take().contains("time-out 2"));
        s.player->stop();
        DelayedCalls::elapse(100);
        // The time-out itself left the state at 4, and stopping ends the waiting, so nothing more
        // comes in the next 100 seconds.
        QCOMPARE(s.host.take(), QStringList({"will 6", "did 4"}));
    }

    void tellsEachFailureTwice()
    {
        const Error error{"AVFoundationErrorDomain", -11800, "gone", {}};
        Scene s;
        s.track->url.clear();
        s.track->KXVideoPlayerTrack::setLastDurationWatchedInSeconds(70);
        s.player->loadVideoWithTrack(s.track);
        // Each failure comes first with a text and then with an error, whose code is 0 here, as no
        // media was involved. mid(2) skips the step from 0 to 1.
        QCOMPARE(s.host.take().mid(2), QStringList({"903 player URL is Nil;", "903 0"}));
        s.track->url = QUrl("http://127.0.0.3/film.m3u8");
        for (const auto &[failure, code] : {std::pair(MediaItem::Listener::NotFound, 903), {MediaItem::Listener::NotPlayable, 906}}) {
            s.player->stop();
            s.player->loadVideoWithTrack(s.track);
            s.host.take();
            FakeMedia::current->listener->mediaDidFail(failure, error);
            // A failure while loading brings these two messages and no change of state, unlike the
            // break while playing further down.
            QCOMPARE(s.host.take(), QStringList({QString("%1 gone").arg(code), QString("%1 -11800").arg(code)}));
            DelayedCalls::elapse(100);
            QCOMPARE(s.host.take(), QStringList());     // no time-out of what is over
        }
        s.player->stop();
        s.start();
        FakeMedia::current->listener->mediaDidFail(MediaItem::Listener::Broken, error);
        s.player->stop();
        // The media broke before its first seek had ended, so the 70 set at the beginning must
        // survive the stop.
        QCOMPARE(s.track->lastDurationWatchedInSeconds(), 70.);     // what never played changes nothing

        s.start();
        FakeMedia::current->listener->mediaDidSeek();
        FakeMedia::current->playTo(200);
        s.host.take();
        FakeMedia::current->listener->mediaDidFail(MediaItem::Listener::Broken, error);
        QCOMPARE(s.host.take(), QStringList({"will 7", "did 2", "907 gone", "907 -11800"}));
        s.player->stop();
        s.player->reloadCurrentVideoTrack();
        QCOMPARE(s.player->state(), 6);
        // The reload makes its item in a delayed call, so time has to pass before `current` can be
        // told that it has loaded.
        DelayedCalls::elapse(0.1);
        FakeMedia::current->listener->mediaDidLoad();
        QCOMPARE(s.player->currentPlayTime(), 200.);    // it goes on, and nobody comes back to it
    }

    void triesABrokenSeekOnceMore()
    {
        Scene s;
        s.start();
        FakeMedia::current->listener->mediaDidSeek();
        FakeMedia::current->playTo(200);
        s.player->seekTime(400);
        // The first reload tries 400 again. As no mediaDidSeek() follows, the next failure hits
        // that seek too, and the player falls back to the 200 last watched, less five seconds:
        // 195.
        for (const double next : {400., 195.}) {        // then it goes on where the viewer was
            FakeMedia::current->listener->mediaDidFail(MediaItem::Listener::Broken, {});
            QCOMPARE(s.track->lastDurationWatchedInSeconds(), 200.);
            s.player->stop();
            s.player->reloadCurrentVideoTrack();
            DelayedCalls::elapse(0.1);
            FakeMedia::current->listener->mediaDidLoad();
            QCOMPARE(s.player->currentPlayTime(), next);
        }
    }

    void staysPausedWhenItBreaks()
    {
        Scene s;
        s.start();
        FakeMedia::current->listener->mediaDidSeek();
        s.player->seekTime(400);
        s.player->pause();
        s.host.take();
        FakeMedia::current->listener->mediaDidFail(MediaItem::Listener::Broken, {});
        // Nobody is told of a break during a pause. The next play() has to load again and still go
        // to 400, the target of the seek that was broken off.
        QCOMPARE(s.host.take(), QStringList());
        s.player->play();
        FakeMedia::current->listener->mediaDidLoad();
        QCOMPARE(s.player->currentPlayTime(), 400.);
    }

    void pausesAtTheEnd()
    {
        Scene s;
        s.start();
        FakeMedia::current->playTo(599.9);
        s.host.take();
        FakeMedia::current->listener->mediaDidEnd();
        QCOMPARE(s.host.take(), QStringList({"will 3", "did 2", "end 1"}));
        // The last report was 599.9, and the end rounds the track's place up to the full length.
        QCOMPARE(s.track->currentVideoDuration, 600.);
        s.player->play();
        // At the end play() does nothing; it takes a seek and a reload to get back into the film.
        QCOMPARE(s.player->state(), 3);
        s.player->seekTime(100);                        // back into the film, which isn't over any more
        s.player->reloadCurrentVideoTrack();
        DelayedCalls::elapse(0.1);
        QVERIFY(!s.track->isPlayedToEnd());
        FakeMedia::current->listener->mediaDidLoad();
        QCOMPARE(s.player->currentPlayTime(), 100.);
        QVERIFY(s.track->lastDurationWatchedInSeconds() > 500);        // nobody has seen it at 100
        // With the sought place cleared, the same reload begins at 0 instead of 100, and without a
        // seek, as it is in state 2 right after loading.
        s.track->soughtTime = 0;
        s.player->reloadCurrentVideoTrack();
        DelayedCalls::elapse(0.1);
        FakeMedia::current->listener->mediaDidLoad();
        QVERIFY(s.player->state() == 2 && s.player->currentPlayTime() == 0);
    }

    void leavingInAnyStepLeavesNothing()
    {
        // "refused" gets no item, "dispatch" still waits for the address, and "opening" has an
        // item that hasn't loaded; no branch below is needed for that one.
        for (const char *step : {"refused", "dispatch", "opening", "seeking", "playing", "reloading"}) {
            const QByteArray name = step;
            Scene s;
            s.host.mayStart = name != "refused";
            s.track->isLate = name == "dispatch";
            s.player->loadVideoWithTrack(s.track);
            if (name == "seeking" || name == "playing" || name == "reloading")
                FakeMedia::current->listener->mediaDidLoad();
            if (name == "seeking")
                s.player->seekTime(10);
            if (name == "reloading")
                s.player->reloadCurrentVideoTrack();
            s.player->stop();
            QCOMPARE(FakeMedia::alive, 0);
            s.host.take();
            // An address that comes after stop() must neither make an item nor tell the delegate
            // anything.
            if (s.track->waiting)
                s.track->waiting(s.track->url);
            DelayedCalls::elapse(100);
            QCOMPARE(s.host.take(), QStringList());
            QCOMPARE(FakeMedia::alive, 0);
            // The same answer is given once more after the player is destroyed, so the completion
            // must not rely on the player still being there.
            s.player.reset();
            if (s.track->waiting)
                s.track->waiting(s.track->url);
        }
    }

    void isAsLoudAsThePhone()
    {
        Scene s;
        s.start();
        // Changed after the start, so the new volume has to reach an item that is already playing.
        Surroundings::phone().setVolume(0.3);
        QCOMPARE(FakeMedia::current->loudness, 0.3);
    }
};

QTEST_GUILESS_MAIN(ContentPlayerTest)
#include "t_contentplayer.moc"
