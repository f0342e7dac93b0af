#include "FaceWindow.h"
#include "PlainPages.h"
#include "MainView/MainViewController.h"
#include "MoviePlayerView/LivingPlayer/LivePlayerViewController.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "SoundServer.h"
#include "TestService.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "platform/Bundle.h"
#include "platform/Surroundings.h"
#include <algorithm>
#include <cstdio>
#include <malloc.h>

// An activity that plays under a flood of bullet comments, beside as many as its list can show; and how long one takes
// from the broker to a quiet list.

static void runFor(int milliseconds, const QObject *sender = nullptr, const char *signal = nullptr)
{
    QEventLoop loop;
    QTimer::singleShot(milliseconds, &loop, &QEventLoop::quit);
    if (sender)
        QObject::connect(sender, signal, &loop, SLOT(quit()));
    loop.exec();
}

static double heapInUse() { return double(mallinfo2().uordblks) / 1e6; }       // MB

struct ArrivalCounter : BarrageLoaderDelegate
{
    BarrageLoaderDelegate *manager = nullptr;
    qsizetype count = 0;
    void didReceiveMessage(BarrageLoader *loader, const QList<std::shared_ptr<BarrageLiveBody>> &bodies) override
    {
        count += bodies.size();
        manager->didReceiveMessage(loader, bodies);
    }
};

int main(int argc, char **argv)
{
    QGuiApplication application(argc, argv);
    TestHome home;
    TestService service;
    const SoundServer speaker;
    Bundle::setService(service.url());
    Surroundings::phone().setNetwork(Surroundings::WiFi);
    RIVONetworkManager::shareInstance();
    fillWaysWithPlainPages();
    ModalStack pages(MainViewController::singleton());
    KeyWindow::shared().rootViewController = &pages;
    FaceWindow window(&pages);
    const auto steer = [&](const QJsonObject &wishes) { service.set({{"barrage", wishes}}); };

    steer({{"perSecond", 0}});
    LivePlayerViewController::open(701, false);
    const auto *page = static_cast<LivePlayerViewController *>(MainViewController::singleton()->topViewController());
    const auto isReady = [page] {
        const MqttSession *session = page->barrageDataManager ? page->barrageDataManager->barrageLoader()->session() : nullptr;
        return session && session->status() == MqttSession::Connected && page->playerView->videoPlayer->state() == KXVideoPlayer::ContentPlaying;
    };
    if (!QTest::qWaitFor(isReady, 60000))
        qFatal("the activity doesn't play, or there is no broker");

    QList<double> delays;
    for (int round = 0; round < 9; ++round) {
        runFor(160 + 17 * round);                       // anywhere between two ticks
        QElapsedTimer clock;
        clock.start();
        steer({{"room", 7011}, {"publish", QJsonArray{"{\"id\":1,\"datas\":\"{\\\"barrageContent\\\":\\\"666\\\"}\"}"}}});
        runFor(5000, page->bottomControlView->barrageScrollView, SIGNAL(didAddBarrage()));
        runFor(5000, &window, SIGNAL(frameSwapped()));
        delays << clock.nsecsElapsed() / 1e6;
    }

    ArrivalCounter arrivals;
    arrivals.manager = page->barrageDataManager.get();
    page->barrageDataManager->barrageLoader()->delegate = &arrivals;
    int frames = 0;
    QObject::connect(&window, &QQuickWindow::afterAnimating, [&] { ++frames; });
    double heapBefore = 0;
    const auto framesASecond = [&](int perSecond) {
        steer({{"perSecond", perSecond}});
        runFor(1000);
        heapBefore = heapInUse();
        frames = 0;
        arrivals.count = 0;
        runFor(4000);
        return frames / 4.0;
    };
    const double calm = framesASecond(7), flooded = framesASecond(5000), heapAfter = heapInUse();
    if (!isReady())
        qFatal("the stream or the broker gave up");
    printf("frames a second at 5,000 bullet comments, peer: at 7\t%.0f\t%.0f\t%.2f\n", flooded, calm, flooded / calm);
    printf("those that arrive a second, peer: sent\t%.0f\t5000\t%.2f\n", arrivals.count / 4.0, arrivals.count / 20000.0);
    printf("memory after 4 s of them, peer: before (MB)\t%.0f\t%.0f\t%.2f\n", heapAfter, heapBefore, heapAfter / heapBefore);
    printf("from the broker to its bubble, slowest of 9 (ms)\t%.0f\t183 at most\t\n", *std::max_element(delays.begin(), delays.end()));
    KeyWindow::shared().rootViewController = nullptr;
}
