/*
 * Times a web page through WebViewController and through a plain WebEngineView, twice in each
 * process. Without arguments the program is the driver: it serves the page, starts itself again
 * three times for each side and reads two figures from the child's standard output. With a side
 * and an address it is that child, and never comes back from measure(). The table shows the
 * smallest of three figures for the first and for the second page.
 */
#include "FaceWindow.h"
#include "TestService.h"
#include "WebPages/Pages/WebViewController.h"
#include "WebWait.h"
#include <cstdio>
#include <unistd.h>

// From the address to the loaded page and the next picture drawn, beside a bare view of the engine. The first page
// of a process loads the engine, so each side runs in processes of its own.

static double drawn(QQuickWindow &window, const std::function<bool()> &isLoaded, const QElapsedTimer &clock)
{
    if (!waitInLoop(isLoaded))
        qFatal("the page doesn't load");
    // Grabbing renders a frame there and then, so the clock is read after the page has been drawn,
    // not only loaded.
    window.grabWindow();
    return clock.nsecsElapsed() / 1e6;
}

static double ourPage(QQuickView &window, const QString &url)
{
    auto *page = new WebViewController(url);
    window.rootObject()->setProperty("of", QVariant::fromValue(page));
    // The condition never holds, so this only runs the event loop for its 400 ms; the clock starts
    // afterwards and leaves the animation out.
    waitInLoop([] { return false; }, 400);              // it slides in
    QElapsedTimer clock;
    clock.start();
    page->viewDidLoad();
    return drawn(window, [&] { return !page->navigationBar->titleLabel.value().isEmpty(); }, clock);
}

static double barePage(QQuickView &window, const QString &url)
{
    waitInLoop([] { return false; }, 400);
    QElapsedTimer clock;
    clock.start();
    // The clock already runs, so compiling the QML and making the view are part of the figure.
    QQmlComponent bare(window.engine());
    bare.setData("import QtWebEngine\nWebEngineView { anchors.fill: parent; property bool isLoaded\n"
                 "onLoadingChanged: load => isLoaded = load.status === WebEngineView.LoadSucceededStatus }", {});
    QObject *page = bare.createWithInitialProperties({{"url", QUrl(url)}, {"parent", QVariant::fromValue(window.rootObject())}});
    return drawn(window, [&] { return page->property("isLoaded").toBool(); }, clock);
}

static void measure(const QString &side, const QString &url)
{
    FaceWindow window(nullptr);
    QFile maps("/proc/self/maps");
    WebViewController::changeUserAgent();
    if (!maps.open(QFile::ReadOnly) || maps.readAll().contains("libQt6WebEngine"))
        qFatal("the engine is loaded before the first page");
    for (int page = 0; page < 2; ++page)
        printf("%f\n", side == "ours" ? ourPage(window, url) : barePage(window, url));
    // _exit() doesn't flush stdio, and without this the figures would stay in the buffer.
    fflush(stdout);
    _exit(0);
}

int main(int argc, char **argv)
{
    qputenv("QTWEBENGINE_DISABLE_SANDBOX", "1");
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    QQuickWindow::setGraphicsApi(QSGRendererInterface::OpenGL);
    QGuiApplication application(argc, argv);
    if (argc == 3)
        measure(argv[1], argv[2]);

    TestService service;
    QHash<QString, QList<double>> times[2];
    for (int round = 0; round < 3; ++round)
        for (const char *side : {"ours", "bare"}) {
            QProcess run;
            run.start(application.applicationFilePath(), {side, service.url().resolved(QUrl("/pages/agreement")).toString()});
            run.waitForFinished(60000);
            const QByteArrayList figures = run.readAllStandardOutput().trimmed().split('\n');
            // Empty output still splits into one piece, so a child that printed nothing is caught
            // here as well.
            if (figures.size() != 2)
                qFatal("%s", run.readAllStandardError().constData());
            for (int page = 0; page < 2; ++page)
                times[page][side] << figures[page].toDouble();
        }
    for (int page = 0; page < 2; ++page) {
        const double ours = std::ranges::min(times[page]["ours"]), bare = std::ranges::min(times[page]["bare"]);
        printf("%s web page drawn (a bare web view)\t%.0f ms\t%.0f ms\t%.2f\n", page ? "second" : "first", ours, bare, ours / bare);
    }
}
