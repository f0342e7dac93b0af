/*
 * Starts the application against the sample service and lets its launch finish before measuring. A
 * single counter, raised at each swapped frame, serves all the figures: it counts the frames of a
 * fade, tells when a tapped tab has been drawn and times a plain redraw as the peer. The launch
 * screens come first and the tab switches after them, all in the same window.
 */
#include "FirstPicture.h"
#include "LaunchScreen/LaunchViewController.h"
#include "MainView/AppDelegate.h"
#include "Rooms.h"
#include "platform/Device.h"
#include "platform/NotificationCenter.h"

// The whole application in a window: the frames of the launch screen's fade, and the way from a tap to another tab.

int main(int argc, char **argv)
{
    QGuiApplication application(argc, argv);
    TestHome home;
    TestService service;
    Bundle::setService(service.url());
    AppDelegate delegate;
    connectRooms();
    delegate.didFinishLaunching();
    MainViewController &pages = *MainViewController::singleton();
    FaceWindow window(&KeyWindow::shared());
    int frames = 0;
    QObject::connect(&window, &QQuickWindow::frameSwapped, &window, [&] { ++frames; });
    waitFor([&] { return pages.loadAdFinish; });
    QTest::qWait(1000);                                 // the ad's picture arrives

    const auto framesOfFade = [&](const char *system) {
        Device::setSystemVersion(system);
        const QPointer screen = new LaunchViewController;
        pages.showLaunchScreen(screen);
        NotificationCenter::post("ADLoadFinished");
        QTest::qWait(500);
        // Set to zero just before the tap, so the frames counted are those from the tap until the
        // launch screen is destroyed.
        frames = 0;
        if (!window.tap("launchSkip"))
            qFatal("no launch ad");
        waitFor([&] { return !screen; });
        return frames;
    };
    QList<double> blurred, plain;
    for (int round = 0; round < 6; ++round) {
        plain << framesOfFade("7.1");
        blurred << framesOfFade("9.3");
    }
    printRow("frames of the launch fade (peer: without blur)", warmMedian(blurred), warmMedian(plain));

    // Until the tab is on the screen: the milliseconds, and the frames that still showed the old one.
    const auto switchTo = [&](int tab) {
        QTest::qWait(400);
        QElapsedTimer clock;
        clock.start();
        window.tap(QString("tab%1").arg(tab));
        int late = 0;
        // Each turn checks for the tab and then waits for one more frame, so the clock stops after
        // a frame that followed a successful check. Checks of no, no, yes wait for three frames
        // and give `late` 2; a yes at once gives 0.
        for (bool isShown = false; !isShown; late += !isShown) {
            isShown = pages.currentIndex() == tab && window.faceOf(pages.contentController()->topViewController());
            waitFor([&, before = frames] { return frames > before; });
        }
        return std::pair(clock.nsecsElapsed() / 1e6, late);
    };
    const auto redraw = [&] {
        QTest::qWait(100);
        QElapsedTimer clock;
        clock.start();
        window.update();
        waitFor([&, before = frames] { return frames > before; });
        return clock.nsecsElapsed() / 1e6;
    };
    QList<double> switches, redraws;
    double slowestFirst = 0;
    int lateFrames = 0;
    // The tabs go 1, 2, 3, 4, 0 and round again, so no switch goes to the tab just shown. The
    // first four are visits to new tabs, of which the slowest is kept; the other 16 go into the
    // median.
    for (int number = 1; number <= 20; ++number) {
        const auto [time, late] = switchTo(number % 5);
        lateFrames += late;
        if (number < 5)
            slowestFirst = std::max(slowestFirst, time);
        else
            switches << time;
        redraws << redraw();
    }
    printRow("tap to another tab (ms, peer: any frame)", warmMedian(switches), warmMedian(redraws));
    printRow("the slowest first visit of a tab (ms, peer: any frame)", slowestFirst, warmMedian(redraws));
    printf("frames that still showed the old tab, in 20 switches\t%d\n", lateFrames);
}
