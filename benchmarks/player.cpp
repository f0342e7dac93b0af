/*
 * Drives one player inside this process and two as child processes, and compares loading, seeking,
 * processor time and memory. Each wrapper times from its own command to its own sign of a picture:
 * a rendered frame, an event on a socket or a word in the output. Loads and seeks alternate
 * between the players, while the processor row lets two of them play side by side. Memory comes
 * last and is compared between two films in this process, not between players.
 */
#include "FaceWindow.h"
#include "OrvoPlayer/KXVideoPlayer.h"
#include "SoundServer.h"
#include "TestService.h"
#include "platform/Http.h"
#include <QGuiApplication>
#include <QJsonArray>
#include <QJsonDocument>
#include <QLocalSocket>
#include <algorithm>
#include <cstdio>
#include <malloc.h>
#include <unistd.h>

// A film of the sample service in a window: the player kit beside `mpv` and `gst-play-1.0`, the same stream for all.

static double median(QList<double> times)
{
    std::sort(times.begin(), times.end());
    // An even count gives the upper middle: the 14 seeks, two in each of 7 rounds, give item 7,
    // which is the eighth.
    return times.isEmpty() ? 0 : times[times.size() / 2];
}

static double processorTime(qint64 process)             // seconds since its start
{
    QFile file(QStringLiteral("/proc/%1/stat").arg(process));
    file.open(QIODevice::ReadOnly);
    const QByteArray line = file.readAll();
    // The program's name stands in brackets and may hold spaces, so words are counted from behind
    // the last bracket. Word 0 is then the state, and 11 and 12 are the user and system time in
    // clock ticks, here turned into seconds.
    const QList<QByteArray> words = line.sliced(line.lastIndexOf(')') + 2).split(' ');
    return (words[11].toDouble() + words[12].toDouble()) / double(sysconf(_SC_CLK_TCK));
}

static void wait(int milliseconds) { QTest::qWait(milliseconds); }

struct Track : KXVideoPlayerTrack
{
    explicit Track(const QUrl &url) { streamURL = url; }
    void getTruthUrl(UrlAnswer completion) override { completion(streamURL); }
};

class Ours
{
public:
    Ours()
    {
        QObject::connect(view.playerLayerView, &KXVideoPlayerLayerView::pictureChanged, &window,
                         [this] { isNew = !view.playerLayerView->picture().image.isNull(); });
        // This signal can come from the render thread. The direct connection looks at `isNew`
        // there, as the frame ends, and not later when a queued call would arrive; hence both
        // flags are atomic.
        QObject::connect(&window, &QQuickWindow::afterRendering, &window, [this] { isShown = isShown || isNew; }, Qt::DirectConnection);
    }
    double load(const QUrl &url)
    {
        // Stopping and settling happen before the clock starts, so the end of the previous film
        // isn't charged to this load.
        player.stop();
        wait(500);
        return shown([&] { player.loadVideoWithTrack(std::make_shared<Track>(url)); });
    }
    double seek(double to)
    {
        return shown([&] { player.seekTime(to); });
    }
private:
    // Both flags are cleared before `call`, so a frame drawn earlier can't end the wait. It takes
    // a rendered picture and the playing state together; without them the loop gives up after 30 s
    // and returns about 30000.
    template<class C> double shown(C call)
    {
        isNew = isShown = false;
        QElapsedTimer clock;
        clock.start();
        call();
        while (!(isShown && player.state() == KXVideoPlayer::ContentPlaying) && clock.elapsed() < 30000)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 100);
        return clock.nsecsElapsed() / 1e6;
    }
    KXVideoPlayerViewTemple view;
    FaceWindow window{&view, QSize(1280, 720)};
    KXVideoPlayer player{&view};
    std::atomic<bool> isNew = false, isShown = false;
};

class Mpv
{
public:
    Mpv()
    {
        const QString name = folder.filePath("mpv");
        process.setProcessChannelMode(QProcess::MergedChannels);
        process.start("mpv", {"--no-config", "--idle", "--force-window=immediate", "--gpu-sw=yes", "--input-ipc-server=" + name});
        // The socket appears some time after the process starts, so connecting is tried up to 100
        // times, 50 ms apart.
        for (int i = 0; i < 100 && socket.state() != QLocalSocket::ConnectedState; ++i) {
            socket.connectToServer(name);
            wait(50);
        }
        wait(1500);
    }
    ~Mpv()
    {
        process.kill();
        process.waitForFinished();
    }
    double load(const QUrl &url) { return shown({"loadfile", url.toString()}); }
    double seek(double to) { return shown({"seek", to, "absolute+exact"}); }
private:
    double shown(const QJsonArray &command)
    {
        // Drops what arrived earlier, or the `playback-restart` of a previous command would end
        // this wait at once. What follows is gathered in `said`, so the word is found even when it
        // comes in two pieces.
        socket.readAll();
        QElapsedTimer clock;
        clock.start();
        socket.write(QJsonDocument(QJsonObject{{"command", command}}).toJson(QJsonDocument::Compact) + '\n');
        QByteArray said;
        while (!said.contains("playback-restart") && socket.waitForReadyRead(10000))
            said += socket.readAll();
        return clock.nsecsElapsed() / 1e6;
    }
    QTemporaryDir folder;
    QProcess process;
    QLocalSocket socket;
};

// The constructor blocks until the pipeline reports its preroll, and the process plays on until
// the destructor kills it. A temporary thus serves to read `loadTime`, while a named object keeps
// a peer running.
class GstPlay
{
public:
    explicit GstPlay(const QUrl &url)
    {
        process.setProcessChannelMode(QProcess::MergedChannels);
        QElapsedTimer clock;
        clock.start();
        process.start("gst-play-1.0", {"--no-interactive", url.toString()});
        QByteArray said;
        while (!said.contains("Prerolled") && process.waitForReadyRead(10000))
            said += process.readAll();
        loadTime = clock.nsecsElapsed() / 1e6;
    }
    ~GstPlay()
    {
        process.kill();
        process.waitForFinished();
    }
    QProcess process;
    double loadTime;
};

static void print(const char *what, double own, double peer)
{
    printf("%s\t%.0f\t%.0f\t%.2f\n", what, own, peer, peer > 0 ? own / peer : 0);
    fflush(stdout);
}

// A minute of noise at 1.1 Mbit a second, and the same for two hours.
static void makeNoise(const QString &folder)
{
    const auto ffmpeg = [&](const QStringList &arguments) {
        QProcess process;
        process.setWorkingDirectory(folder);
        process.start("ffmpeg", QStringList{"-nostdin", "-v", "error", "-y"} + arguments);
        if (!process.waitForFinished(-1) || process.exitCode() != 0)
            qFatal("ffmpeg failed");
    };
    // The long film stands for the whole job. It is made under another name and renamed last, so
    // an interrupted run leaves no `long.mp4` and the next one makes both films again.
    if (QFile::exists(folder + "/long.mp4"))
        return;
    ffmpeg({"-f", "lavfi", "-i", "testsrc2=s=640x360:r=25:d=60,noise=alls=40:allf=t", "-c:v", "libx264", "-preset", "ultrafast", "-pix_fmt", "yuv420p",
            "-b:v", "1100k", "-maxrate", "1100k", "-bufsize", "1100k", "-movflags", "faststart", "short.mp4"});
    // 119 repeats after the first pass make 120 minutes: 1.1 Mbit a second for 7200 s is about 990
    // MB.
    ffmpeg({"-stream_loop", "119", "-i", "short.mp4", "-c", "copy", "-movflags", "faststart", "making.mp4"});
    QFile::rename(folder + "/making.mp4", folder + "/long.mp4");
}

static double megabytes()
{
    QFile file(QStringLiteral("/proc/self/statm"));
    file.open(QIODevice::ReadOnly);
    // The second number is the resident size in pages: 50,000 pages of 4096 bytes give 204.8.
    return file.readAll().split(' ')[1].toDouble() * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

int main(int argc, char **argv)
{
    mallopt(M_ARENA_MAX, 2);                            // as the application does
    QGuiApplication application(argc, argv);
    TestService service;
    const SoundServer speaker;
    const QUrl film = service.url().resolved(QUrl("/media/108/2/index.m3u8"));
    HttpRequest first;
    first.url = film;
    sendSynchronously(first);                           // makes the film

    Ours ours;
    Mpv mpv;
    QList<double> load, mpvLoad, gstLoad, seek, mpvSeek;
    ours.load(film), mpv.load(film);                    // the first of each loads libraries, too
    for (int round = 0; round < 7; ++round) {
        load << ours.load(film);
        mpvLoad << mpv.load(film);
        gstLoad << GstPlay(film).loadTime;
        for (const double to : {3., 1.5}) {
            wait(300);
            seek << ours.seek(to);
            mpvSeek << mpv.seek(to);
        }
    }
    print("a film's first picture (ms, peer: the faster of two)", median(load), std::min(median(mpvLoad), median(gstLoad)));
    print("a seek within what is loaded (ms, peer: mpv)", median(seek), median(mpvSeek));

    const GstPlay peer(film);
    ours.load(film);
    const double own = processorTime(getpid()), other = processorTime(peer.process.processId());
    wait(8000);
    // Seconds used over 8 s, times 1000 / 8, are milliseconds a second: 0.4 s used gives 50.
    print("processor for 720p (ms a second, peer: gst-play-1.0)", (processorTime(getpid()) - own) * 125,
          (processorTime(peer.process.processId()) - other) * 125);

    makeNoise(QCoreApplication::applicationDirPath() + "/../media/108-120s/2");
    const auto memoryWith = [&](const char *name) {
        ours.load(film.resolved(QUrl(name)));
        wait(8000);
        ours.seek(40);
        wait(8000);
        return megabytes();
    };
    // Measured in a statement of its own, before the long film: as two arguments of one call the
    // order would be open, and memory kept from the long film could count for the short one.
    const double small = memoryWith("short.mp4");
    print("memory for a film of 1 GB (MB, peer: its first minute)", memoryWith("long.mp4"), small);
}
