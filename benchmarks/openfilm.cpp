#include "FaceWindow.h"
#include "MainView/EmptyPages.h"
#include "MainView/MainViewController.h"
#include "MoviePlayerView/VODPlayer/Controllers/VODPlayerViewController.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "SoundServer.h"
#include "TestService.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "platform/Bundle.h"
#include "platform/Http.h"
#include "platform/Surroundings.h"
#include <algorithm>
#include <cstdio>

// From the tap on a card to the film's first picture, beside the player kit alone with the same stream.

static void waitFor(const std::function<bool()> &condition)
{
    QElapsedTimer clock;
    clock.start();
    while (!condition()) {
        if (clock.elapsed() > 30000)
            qFatal("the film doesn't play");
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
}

static bool showsPicture(const KXVideoPlayer &player)
{
    return !player.videoView()->playerLayerView->picture().image.isNull() && player.state() == KXVideoPlayer::ContentPlaying;
}

static double median(QList<double> times)
{
    std::sort(times.begin(), times.end());
    return times[times.size() / 2];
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
    HttpRequest film;
    film.url = service.url().resolved(QUrl("/media/108/1/index.m3u8"));
    sendSynchronously(film);                            // makes it
    fillWaysWithEmptyPages();
    ModalStack pages(MainViewController::singleton());
    KeyWindow::shared().rootViewController = &pages;
    FaceWindow window(&pages);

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

        struct Track : KXVideoPlayerTrack
        {
            void getTruthUrl(UrlAnswer completion) override { completion(streamURL); }
        };
        const auto track = std::make_shared<Track>();
        track->streamURL = stream;
        KXVideoPlayerViewTemple view;
        FaceWindow alone(&view);
        KXVideoPlayer plain(&view);
        clock.restart();
        plain.loadVideoWithTrack(track);
        waitFor([&] { return showsPicture(plain); });
        kit << clock.nsecsElapsed() / 1e6;
    }
    page.removeFirst(), kit.removeFirst();              // they load libraries
    const double ours = median(page), peer = median(kit);
    printf("a tapped film's first picture (ms, peer: the player kit)\t%.0f\t%.0f\t%.2f\n", ours, peer, ours / peer);
    KeyWindow::shared().rootViewController = nullptr;
}
