/*
 * Prints two rows, each an own median, a peer median and their ratio. One film is downloaded from
 * the sample service before any clock runs and serves both ways of playing it, in the
 * application's page and in the bare kit. The offline page is timed on a shared page stack, first
 * over a short list and then over a long one; the loop that fills the list only adds to it, so the
 * two can't change places.
 */
#include "FaceWindow.h"
#include "MoviePlayerView/OfflinePlayer/OfflinePlayerViewController.h"
#include "MoviePlayerView/OfflinePlayer/OfflineVideoTrack.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "OfflinePages/Store/OfflineStoreHomeTableViewController.h"
#include "SampleDownloads.h"
#include "SoundServer.h"
#include "TestService.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "platform/Bundle.h"
#include "platform/Surroundings.h"
#include <cstdio>

// The offline tab with many downloads beside few, and a download's first picture beside the player kit alone.

static void runUntil(const std::function<bool()> &condition)
{
    // Sleeps until an event comes, so the minute is checked after events and not by itself; a
    // condition that already holds returns at once.
    for (const QDeadlineTimer limit(60000); !condition(); QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents))
        if (limit.hasExpired())
            qFatal("nothing comes");
}

// The middle one of seven, after one that loads the libraries. A round restarts the clock when it is ready.
static double milliseconds(const std::function<double(QElapsedTimer &)> &round)
{
    QList<double> times;
    // Deletions that a round left pending are carried out here, between rounds and outside the
    // time it returned.
    for (QElapsedTimer clock; times.size() < 8; QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete))
        times << round(clock);
    // Item 0 is the warming round and stays out of the sort; of items 1 to 7, item 4 is the
    // middle.
    std::sort(times.begin() + 1, times.end());
    return times[4];
}

int main(int argc, char **argv)
{
    QGuiApplication application(argc, argv);
    TestHome home;
    TestService service;
    const SoundServer speaker;
    Bundle::setService(service.url());
    Surroundings::phone().setNetwork(Surroundings::WiFi);
    RIVONetworkManager::shareInstance();
    service.set({{"/media/*", QJsonObject{{"rate", 0}}}});
    const FileModelPtr film = SampleDownloads::start(service.url(), 1);
    runUntil([&] { return flag(film->isFinished); });
    ModalStack pages(new BaseViewController);
    BaseViewController *const root = pages.rootViewController();
    FaceWindow window(&pages);

    const auto showTab = [&](int downloads) {
        // Starts at the present count, so the call for 1,000 adds just what is still lacking. The
        // last argument is empty for keys below 10, then changes every twenty: 10 to 19 give 0, 20
        // to 39 give 1, 999 gives 49.
        for (int key = FinishList::singleton().count(); key < downloads; ++key)
            SampleDownloads::finished(QString::number(key), QString("第%1集").arg(key), key < 10 ? QVariant() : QVariant(key / 20));
        return milliseconds([&](QElapsedTimer &clock) {
            clock.start();
            root->presentViewController(new OfflineStoreHomeTableViewController, false);
            window.grabWindow();
            const double time = clock.nsecsElapsed() / 1e6;
            root->dismissViewController(false);
            return time;
        });
    };
    const double few = showTab(10), many = showTab(1000);
    printf("the offline tab, 1,000 downloads (ms, peer: 10)\t%.1f\t%.1f\t%.2f\n", many, few, many / few);

    const auto firstPicture = [&](const KXVideoPlayer &player, const QElapsedTimer &clock) {
        runUntil([&] { return player.isPlayingVideo() && !player.videoView()->playerLayerView->picture().image.isNull(); });
        return clock.nsecsElapsed() / 1e6;
    };
    const double page = milliseconds([&](QElapsedTimer &clock) {
        film->playbackTime = 0;
        clock.start();
        const double time = firstPicture(*OfflinePlayerViewController::open(root, film)->kxplayer, clock);
        root->dismissViewController(false);
        return time;
    });
    const double kit = milliseconds([&](QElapsedTimer &clock) {
        film->playbackTime = 0;
        // View, window and player stand before the clock starts, so the kit is charged for loading
        // alone, while the page above is timed with its own construction.
        KXVideoPlayerViewTemple view;
        FaceWindow alone(&view);
        KXVideoPlayer player(&view);
        clock.start();
        player.loadVideoWithTrack(std::make_shared<OfflineVideoTrack>(film));
        return firstPicture(player, clock);
    });
    printf("a download's first picture (ms, peer: the player kit)\t%.0f\t%.0f\t%.2f\n", page, kit, page / kit);
}
