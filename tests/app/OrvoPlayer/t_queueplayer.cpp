#include "FakeMedia.h"
#include "OrvoPlayer/ADPlayer/KXVideoQueuePlayer.h"
#include <QtTest>

using Listener = MediaItem::Listener;

namespace {

struct Manager : KXVideoQueuePlayerDelegate
{
    bool shouldQueueVideoPlayer(KXVideoQueuePlayer *) override { return mayLoad; }
    bool shouldQueueVideoPlayerChangeStateTo(KXVideoQueuePlayer *, int state) override { return state != 2 || mayPlay; }
    void queueVideoPlayerOldStateNewState(KXVideoQueuePlayer *, int from, int to) override { told << QString("%1-%2").arg(from).arg(to); }
    void queueVideoPlayerAllDownloadFinished(KXVideoQueuePlayer *) override { told << "buffered"; }
    void queueVideoPlayerTimeTotalNum(KXVideoQueuePlayer *, int left, double time, int total) override
    {
        told << QString("%1/%2 at %3").arg(left).arg(total).arg(int(time));
    }
    void queueVideoPlayerSurplusPlayerItemNum(KXVideoQueuePlayer *player, int left) override
    {
        told << QString("end, %1 left%2").arg(left).arg(player->isErrorOver() ? ", failed" : "");
        if (left == 0)
            player->stop();
    }
    void handleQueueErrorCode(int code, int left, const QString &text) override { told << QString("%1, %2 left: %3").arg(code).arg(left).arg(text); }
    QStringList take() { return std::exchange(told, {}); }
    bool mayLoad = true, mayPlay = true;
    QStringList told;
};

const QList<Url> ads{QUrl("http://127.0.0.1/a.mp4"), QUrl("http://127.0.0.1/b.mp4"), QUrl("http://127.0.0.1/c.mp4")};

}

class QueuePlayerTest : public QObject
{
    Q_OBJECT
private:
    struct Scene
    {
        KXVideoQueuePlayerViewTemple view;
        Manager manager;
        KXVideoQueuePlayer player{&view};
        Scene() { player.setDelegate(&manager); }
    };
private slots:
    void initTestCase() { FakeMedia::install(); }
    void cleanup() { QCOMPARE(FakeMedia::alive, 0); }

    void playsOneAfterTheOther()
    {
        Scene s;
        s.player.loadPlayerItems(ads.first(2));
        FakeMedia::current->listener->mediaDidLoad();
        QVERIFY(FakeMedia::current->isPlaying);
        FakeMedia::current->playTo(0.1);
        FakeMedia::current->playTo(1.2);
        QCOMPARE(s.manager.take(), QStringList({"0-1", "buffered", "1-2", "2/2 at 0", "2/2 at 1"}));
        FakeMedia::current->listener->mediaDidEnd();
        QCOMPARE(FakeMedia::current->url, ads[1]);
        FakeMedia::current->listener->mediaDidLoad();
        QVERIFY(FakeMedia::current->isPlaying);
        FakeMedia::current->playTo(0.1);
        FakeMedia::current->listener->mediaDidEnd();
        QCOMPARE(s.manager.take(), QStringList({"end, 1 left", "1/2 at 0", "end, 0 left", "2-6"}));
    }

    void leavesOutWhatCannotBePlayed()
    {
        Scene s;
        const Error error{"AVFoundationErrorDomain", -11800, "gone", {}};
        s.player.loadPlayerItems(ads);
        FakeMedia::current->listener->mediaDidFail(Listener::NotFound, error);
        FakeMedia::current->listener->mediaDidLoad();
        s.manager.take();
        FakeMedia::current->listener->mediaDidFail(Listener::Broken, error);
        QCOMPARE(s.manager.take(), QStringList({"907, 1 left: gone", "end, 1 left, failed"}));
        FakeMedia::current->listener->mediaDidFail(Listener::NotPlayable, error);
        QCOMPARE(s.manager.take(), QStringList{"906, 0 left: url:http://127.0.0.1/c.mp4_error:gone"});
        s.player.stop();
    }

    void goesOnAfterOneThatDriedUp()
    {
        Scene s;
        s.player.loadPlayerItems(ads.first(2));
        FakeMedia::current->listener->mediaDidLoad();
        FakeMedia::current->listener->mediaDidStall();
        FakeMedia::current->listener->mediaDidFail(Listener::Broken, {});
        FakeMedia::current->listener->mediaDidLoad();
        QVERIFY(s.player.state() == 2 && FakeMedia::current->isPlaying);
    }

    // A mid-roll is loaded seconds before its time; an ad may be covered by a page while it loads.
    void readyButRefusedWaitsForItsTime()
    {
        Scene s;
        s.manager.mayPlay = false;
        s.player.loadPlayerItems(ads.first(1));
        s.player.play();
        FakeMedia::current->listener->mediaDidLoad();
        s.player.play();
        QCOMPARE(s.manager.take(), QStringList({"0-1", "buffered"}));
        QVERIFY(!FakeMedia::current->isPlaying);
        s.manager.mayPlay = true;
        s.player.play();
        QVERIFY(s.player.state() == 2 && FakeMedia::current->isPlaying);
        s.player.pause();
        QVERIFY(!FakeMedia::current->isPlaying);
        s.player.playContent();
        s.player.stop();
        s.manager.take();
        s.manager.mayLoad = false;
        s.player.loadPlayerItems(ads);
        QCOMPARE(s.manager.take(), QStringList());
    }
};

QTEST_GUILESS_MAIN(QueuePlayerTest)
#include "t_queueplayer.moc"
