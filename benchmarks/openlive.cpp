/*
 * Each of eight rounds opens the activity, switches to its second camera, closes the page and then
 * plays that camera's stream in the bare kit. Own and peer times thus alternate, and the stream's
 * address has to be read before the page closes.
 */
#include "FirstPicture.h"
#include "MoviePlayerView/LivingPlayer/LivePlayerViewController.h"

// From the tap on an activity's card, and on one of its cameras, to the first picture, beside the player kit alone.

int main(int argc, char **argv)
{
    QGuiApplication application(argc, argv);
    PlayerBench bench;
    for (const char *stream : {"/live/701-0/1/index.m3u8", "/live/701-1/1/index.m3u8"})
        bench.make(stream);

    // Added to the peer of the first row alone: with a kit median of 200 ms the activity is held
    // against 700 and the camera against 200.
    constexpr double ownWait = 500;
    QList<double> card, camera, kit;
    for (int round = 0; round < 8; ++round) {
        QElapsedTimer clock;
        clock.start();
        LivePlayerViewController::open(701, false);
        const QPointer page(static_cast<LivePlayerViewController *>(MainViewController::singleton()->playerPage()));
        const KXVideoPlayer &player = *page->playerView->videoPlayer;
        waitFor([&] { return showsPicture(player); });
        card << clock.nsecsElapsed() / 1e6;

        const TrackPtr first = player.track();
        const auto cameras = [&] { return page->bottomControlView->topView->cameraSeclectionView->cells(); };
        waitFor([&] { return cameras().size() > 1; });
        clock.restart();
        cameras()[1]->onCameraSelection();
        // The old camera's picture may still be up right after the tap, so the track has to change
        // before a picture counts.
        waitFor([&] { return player.track() != first && showsPicture(player); });
        camera << clock.nsecsElapsed() / 1e6;

        const QUrl stream = player.track()->streamURL;
        page->clickBack();
        waitFor([&] { return !page; });
        kit << kitAlone(stream);
    }
    const double peer = warmMedian(kit);
    printRow("a tapped activity's first picture (ms, peer: its own wait and the player kit)", warmMedian(card), ownWait + peer);
    printRow("a tapped camera's first picture (ms, peer: the player kit)", warmMedian(camera), peer);
}
