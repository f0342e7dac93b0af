#include "FaceWindow.h"
#include "OrvoPlayer/KXVideoPlayerLayerView.h"
#include "OrvoPlayer/OpenMedia.h"
#include "SoundServer.h"
#include "TestService.h"
#include "platform/Http.h"
#include <QGuiApplication>
#include <cstdio>
#include <malloc.h>

// Films opened and left at all stages, one after the other: what the process keeps of them.

static double statusOfProcess(const QString &name)
{
    QFile file(QStringLiteral("/proc/self/status"));
    file.open(QIODevice::ReadOnly);
    return QRegularExpression(name + ":\\s*(\\d+)").match(QString::fromUtf8(file.readAll())).captured(1).toDouble();
}

struct Viewer : MediaItem::Listener
{
    void mediaDidLoad() override { item->seek(2), item->play(); }
    void mediaDidMove() override {}
    void mediaDidStall() override {}
    void mediaDidResume() override {}
    void mediaDidSeek() override { hasArrived = true; }
    void mediaDidEnd() override {}
    void mediaDidFail(Failure, const Error &error) override { qFatal("%s", qPrintable(error.description)); }
    MediaItemPtr item;
    bool hasArrived = false;
};

int main(int argc, char **argv)
{
    mallopt(M_ARENA_MAX, 2);                            // as the application does
    QGuiApplication application(argc, argv);
    TestService service;
    const SoundServer speaker;
    HttpRequest film;
    film.url = service.url().resolved(QUrl("/media/108/0/index.m3u8"));
    sendSynchronously(film);                            // makes it
    KXVideoPlayerLayerView layer;
    FaceWindow window(&layer, {375, 211});

    const auto watch = [&](int films) {
        for (int number = 0; number < films; ++number) {
            Viewer viewer;
            viewer.item = openMedia(film.url, &viewer, &layer);
            if (number % 3 == 0) {
                while (!viewer.hasArrived || layer.picture().image.isNull())
                    QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
                window.grabWindow();                    // or it is mostly left before it has been drawn
            } else {
                QTest::qWait(number % 20);
            }
        }
        QTest::qWait(1000);
        return std::pair(statusOfProcess("VmRSS") / 1024, statusOfProcess("Threads"));
    };
    const auto [earlyMemory, earlyThreads] = watch(50);
    const auto [memory, threads] = watch(450);
    printf("memory after 500 films (MB, peer: after 50)\t%.0f\t%.0f\t%.2f\n", memory, earlyMemory, memory / earlyMemory);
    printf("threads after 500 films (peer: after 50)\t%.0f\t%.0f\t%.2f\n", threads, earlyThreads, threads / earlyThreads);
}
