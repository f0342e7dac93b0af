#pragma once
#include "FaceWindow.h"
#include "PlainPages.h"
#include "MainView/MainViewController.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "OrvoPlayer/KXVideoPlayer.h"
#include "SoundServer.h"
#include "TestService.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "platform/Bundle.h"
#include "platform/Http.h"
#include "platform/Surroundings.h"
#include <algorithm>
#include <cstdio>

// For those who measure how long a player page takes to its first picture.

inline void waitFor(const std::function<bool()> &condition)
{
    QElapsedTimer clock;
    clock.start();
    while (!condition()) {
        if (clock.elapsed() > 30000)
            qFatal("nothing plays");
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
}

inline bool showsPicture(const KXVideoPlayer &player)
{
    return !player.videoView()->playerLayerView->picture().image.isNull() && player.state() == KXVideoPlayer::ContentPlaying;
}

// Milliseconds that the player kit alone needs.
inline double kitAlone(const QUrl &stream)
{
    struct Track : KXVideoPlayerTrack
    {
        void getTruthUrl(UrlAnswer completion) override { completion(streamURL); }
    };
    const auto track = std::make_shared<Track>();
    track->streamURL = stream;
    KXVideoPlayerViewTemple view;
    FaceWindow alone(&view);
    KXVideoPlayer plain(&view);
    QElapsedTimer clock;
    clock.start();
    plain.loadVideoWithTrack(track);
    waitFor([&] { return showsPicture(plain); });
    return clock.nsecsElapsed() / 1e6;
}

inline double warmMedian(QList<double> times)
{
    times.removeFirst();                                // it loads libraries
    std::sort(times.begin(), times.end());
    return times[times.size() / 2];
}

inline void printRow(const char *what, double ours, double peer) { printf("%s\t%.0f\t%.0f\t%.2f\n", what, ours, peer, ours / peer); }

// The tabs in a window, with the service and a sound server.
struct PlayerBench
{
    PlayerBench()
    {
        Bundle::setService(service.url());
        Surroundings::phone().setNetwork(Surroundings::WiFi);
        RIVONetworkManager::shareInstance();
        fillWaysWithPlainPages();
        pages.emplace(MainViewController::singleton());
        KeyWindow::shared().rootViewController = &*pages;
        window.emplace(&*pages);
    }
    ~PlayerBench() { KeyWindow::shared().rootViewController = nullptr; }
    void make(const char *stream)                       // the service makes it when it is first asked for
    {
        HttpRequest request;
        request.url = service.url().resolved(QUrl(stream));
        sendSynchronously(request);
    }

    TestHome home;
    TestService service;
    const SoundServer speaker;
    std::optional<ModalStack> pages;
    std::optional<FaceWindow> window;
};
