#include "FirstPicture.h"
#include "MoviePlayerView/VODPlayer/Controllers/VODPlayerViewController.h"
#include <malloc.h>

// From the tap on a card to the film's first picture, beside the player kit alone with the same stream.

int main(int argc, char **argv)
{
    mallopt(M_ARENA_MAX, 2);                            // as the application does
    QGuiApplication application(argc, argv);
    PlayerBench bench;
    bench.make("/media/108/1/index.m3u8");

    constexpr qint64 filmWithoutAds = 108001;
    constexpr double ownWait = 350;
    QUrl stream;
    QList<double> page, kit;
    for (int round = 0; round < 8; ++round) {
        QElapsedTimer clock;
        clock.start();
        VODPlayerViewController::open(filmWithoutAds);
        const QPointer opened(static_cast<VODPlayerViewController *>(MainViewController::singleton()->topViewController()));
        const KXVideoPlayer &player = *opened->playerview()->videoPlayer;
        waitFor([&] { return showsPicture(player); });
        page << clock.nsecsElapsed() / 1e6 - ownWait;
        stream = opened->playerview()->vodTrack->streamURL;
        opened->clickBack();
        waitFor([&] { return !opened; });
        kit << kitAlone(stream);
    }
    printRow("a tapped film's first picture (ms, peer: the player kit)", warmMedian(page), warmMedian(kit));
}
