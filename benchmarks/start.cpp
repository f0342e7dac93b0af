#include "TestService.h"
#include <QElapsedTimer>
#include <QGuiApplication>
#include <QProcess>
#include <QQmlComponent>
#include <QQuickItem>
#include <QQuickView>
#include <algorithm>
#include <cstdio>

// From the start of a process to its first picture, to the one with the tabs, and to the one with the home page as the
// reply cache has it; against a bare window that shows one text.
static int showBareWindow(int &argc, char **argv)
{
    QGuiApplication application(argc, argv);
    QQuickView window;
    window.resize(375, 667);
    QQmlComponent text(window.engine());
    text.setData("import QtQuick\nText { text: \"Zoderi\" }", {});
    window.setContent({}, &text, text.create());
    window.show();
    return application.exec();
}

// Whether Qt's log tells of a whole frame that was begun after all of `after`. It also calls a frame rendered that it
// skipped, as the window wasn't ready.
static bool tellsOfFrame(const QByteArray &log, const QByteArrayList &after)
{
    qsizetype place = 0;
    for (const QByteArray &line : after) {
        if (!log.contains(line))
            return false;
        place = std::max(place, log.indexOf(line));
    }
    for (const char *step : {"polishAndSync: start", "syncAndRender: start", "time in renderer", "frame rendered"})
        if ((place = log.indexOf(step, place)) < 0)
            return false;
    return true;
}

static double untilDrawn(const QString &program, const QStringList &arguments, const QByteArrayList &after = {})
{
    QProcess process;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("QT_LOGGING_RULES", "qt.scenegraph.time.render*.debug=true\nzoderi.pages.debug=true\nzoderi.looks.debug=true");
    environment.insert("QT_FORCE_STDERR_LOGGING", "1");
    process.setProcessEnvironment(environment);
    process.setReadChannel(QProcess::StandardError);
    QElapsedTimer clock;
    clock.start();
    process.start(program, arguments);
    QByteArray log;
    while (!tellsOfFrame(log, after)) {
        if (!process.waitForReadyRead(60000))
            qFatal("%s showed nothing: %s", qPrintable(program), log.constData());
        log += process.readAllStandardError();
    }
    const double time = clock.nsecsElapsed() / 1e6;
    process.kill();
    process.waitForFinished();
    return time;
}

static double median(QList<double> times)
{
    std::sort(times.begin(), times.end());
    return times[times.size() / 2];
}

int main(int argc, char **argv)
{
    if (argc > 1)
        return showBareWindow(argc, argv);
    QCoreApplication application(argc, argv);
    const QString zoderi = QCoreApplication::applicationDirPath() + "/zoderi";
    TestService service;
    QTemporaryDir data;
    const QStringList options{"--service", service.url().toString(), "--data", data.path()};
    const QByteArrayList homePage{"sections", "looks of TemplateViewController"};
    untilDrawn(zoderi, options, homePage);              // the first of each only warms the caches
    untilDrawn(application.applicationFilePath(), {"--bare"});
    QList<double> own, tabs, home, bare;
    for (int round = 0; round < 11; ++round) {
        own << untilDrawn(zoderi, options);
        tabs << untilDrawn(zoderi, options, {"looks of MainTabBar"});
        home << untilDrawn(zoderi, options, homePage);
        bare << untilDrawn(application.applicationFilePath(), {"--bare"});
    }
    const double peers = median(bare);
    for (const auto &[what, ours] :
         {std::pair{"first picture", median(own)}, {"tabs", median(tabs)}, {"home page from the cache", median(home)}})
        std::printf("start to %s, peer: a bare window (ms)\t%.0f\t%.0f\t%.2f\n", what, ours, peers, ours / peers);
}
