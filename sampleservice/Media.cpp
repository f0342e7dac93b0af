/*
 * Makes the films for titles, live items and ads with ffmpeg and finds their files. clips() lists
 * what there is to make; makeAllBehind() works through it in the background, while file() makes a
 * missing film at once for the request that needs it. Both go through make(), which works in a
 * temporary folder and renames it when complete, so a folder in its final place is a whole film.
 * setFolder() must come first.
 */
#include "Media.h"
#include "Catalogue.h"
#include "Live.h"
#include "Pictures.h"
#include "Titles.h"
#include <QDir>
#include <QMutex>
#include <QProcess>
#include <QTemporaryDir>
#include <QThreadPool>
#include <csignal>
#include <cstdio>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <unistd.h>

namespace {

struct Clip
{
    QString name;
    Scene scene;
    int seconds, rate;
};

QString mediaFolder;

// Built once and kept to the end, which lets the background makers hold references into it.
const QList<Clip> &clips()
{
    static const QList<Clip> all = [] {
        QList<Clip> all;
        for (const Title &title : titles()) {
            const Scene scene{
                QColor(title.facts["colour"].toString()), uint(title.id), title.name, kindName(title.kind)};
            all.append({QString::number(title.id), scene, title.seconds(), title.facts["rate"].toInt(12)});
        }
        for (const LiveItem &live : liveItems()) {
            const QColor colour(live.facts["colour"].toString());
            const QJsonArray cameras = live.facts["cameras"].toArray();
            // A live item without cameras still gets one film, numbered 0: item 301 has "301-0",
            // and with two cameras also "301-1".
            for (int camera = 0; camera < std::max(1, int(cameras.size())); ++camera) {
                const QString caption = cameras.isEmpty() ? live.kindName() : cameras[camera].toString();
                all.append({QString("%1-%2").arg(live.id).arg(camera),
                    {colour, uint(live.id * 10 + camera), live.name, caption}, 60, 12});
            }
        }
        for (const QJsonValue &film : catalogue("ads")["films"].toArray()) {
            const Scene scene{QColor(film["colour"].toString()), uint(film["id"].toInt()), film["title"].toString(),
                film["caption"].toString()};
            all.append({QString("ad%1").arg(film["id"].toInt()), scene, film["seconds"].toInt(), 12});
        }
        return all;
    }();
    return all;
}

bool ran(const QStringList &arguments)
{
    QProcess process;
    process.setStandardErrorFile(QProcess::nullDevice());
    // Has the kernel kill ffmpeg when the thread that started it ends, so it isn't left running
    // alone.
    process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
    process.start("ffmpeg", QStringList{"-nostdin", "-v", "error", "-y"} + arguments);
    // Waits without a time limit; it also gives false when ffmpeg couldn't be started.
    return process.waitForFinished(-1) && process.exitStatus() == QProcess::NormalExit && process.exitCode() == 0;
}

// One quiet tune under all films.
QString tune()
{
    // The first caller makes the tune while the others wait for it. The renaming within one folder
    // tree means that a tune at `path` is complete.
    static QMutex lock;
    const QMutexLocker guard(&lock);
    const QString path = mediaFolder + "/tune.m4a";
    if (!QFile::exists(path)) {
        const QTemporaryDir work(mediaFolder + "/making-XXXXXX");
        const QString made = work.filePath("tune.m4a");
        if (ran({"-f", "lavfi", "-i",
                "aevalsrc='0.12*exp(-3*mod(t,0.5))*sin(2*PI*t*220*pow(2,(mod(floor(t*2)*7,12))/12))':s=44100:d=180",
                "-c:a", "aac", "-b:a", "24k", "-ac", "1", made}))
            QFile::rename(made, path);
    }
    return path;
}

// The length is part of the folder's name, such as "201-60s/1" for 60 seconds in definition 1, so
// a film whose length changes is made anew instead of taken from the old folder.
QString place(const Clip &clip, const Definition &definition)
{
    return QString("%1/%2-%3s/%4").arg(mediaFolder, clip.name).arg(clip.seconds).arg(definition.code);
}

bool isMade(const Clip &clip, const Definition &definition)
{
    return QFile::exists(place(clip, definition) + "/index.m3u8");
}

bool make(const Clip &clip, const Definition &definition)
{
    const QString target = place(clip, definition);
    // Creates the parent alone, since the target itself has to come into being by the renaming.
    QDir().mkpath(QFileInfo(target).path());
    QTemporaryDir work(mediaFolder + "/making-XXXXXX"); // becomes the target when it is whole
    Scene scene = clip.scene;
    scene.caption += "  " + definition.name;
    scene.top = 1.4;                                    // below the player's upper bar
    if (!drawn(scene, {definition.width, definition.height}).save(work.filePath("scene.png")))
        return false;
    const QString rate = QString::number(clip.rate);
    // One picture is repeated without end, its timestamps are counted from the frame number, and
    // the running time is written on it; -t ends the film.
    const QString picture =
        QString("format=yuv420p,loop=-1:1,setpts=N/%1/TB,drawtext=font=monospace:fontsize=h/8:fontcolor=white:"
                "borderw=2:x=w-tw-w*0.06:y=h*0.7:text='%{pts\\:gmtime\\:0\\:%T}'")
            .arg(rate);
    // The tee output encodes once and writes the result twice, as a single MP4 and as HLS segments
    // with their playlist.
    const QString outputs =
        "[f=mp4:movflags=+faststart]%1/film.mp4|[f=hls:hls_time=4:hls_playlist_type=vod:hls_segment_filename=%1/"
        "%04d.ts]%1/index.m3u8";
    // A key frame every rate * 4 frames, 48 at a rate of 12, falls on the four seconds of a
    // segment, as segments can be cut at key frames only. The sound is AAC already and is copied.
    if (!ran({"-framerate", rate, "-i", work.filePath("scene.png"), "-i", tune(), "-map", "0:v", "-map", "1:a", "-vf",
            picture, "-r", rate, "-t", QString::number(clip.seconds), "-c:v", "libx264", "-preset", "ultrafast", "-crf",
            "30", "-g", QString::number(clip.rate * 4), "-threads", "1", "-filter_threads", "1", "-c:a", "copy", "-f", "tee",
            QString(outputs).replace("%1", work.path())}))
        return false;
    QFile::remove(work.filePath("scene.png"));
    // A background maker and file() may make the same film at once. The later renaming fails on
    // the filled target, its folder is removed, and isMade() still finds the other's.
    work.setAutoRemove(!QDir().rename(work.path(), target));
    return isMade(clip, definition);
}

}

const QList<Definition> &definitions()
{
    static const QList<Definition> all{{0, "流畅", 480, 270}, {1, "标清", 640, 360}, {2, "高清", 1280, 720}};
    return all;
}

void Media::setFolder(const QString &path)
{
    mediaFolder = QDir(path).absolutePath();
    QDir().mkpath(mediaFolder);
}

void Media::makeAllBehind()
{
    for (const QFileInfo &left : QDir(mediaFolder).entryInfoList({"making-*"}, QDir::Dirs)) {
        // A younger folder may still be in work by another process, so it is left alone.
        if (left.lastModified().secsTo(QDateTime::currentDateTime()) > 600)
            QDir(left.filePath()).removeRecursively();
    }
    // Static, because the destructor of a local pool would wait for all films before returning.
    static QThreadPool makers;
    makers.setMaxThreadCount(std::max(1, QThread::idealThreadCount() / 2));
    for (const Definition &definition : definitions()) {
        for (const Clip &clip : clips()) {
            const auto maker = [&clip, &definition] {
                setpriority(PRIO_PROCESS, gettid(), 19); // ffmpeg inherits it
                if (!isMade(clip, definition) && !make(clip, definition))
                    fprintf(stderr, "sampleservice: the film %s could not be made; is ffmpeg there?\n", qPrintable(clip.name));
            };
            // Ads have the least time to start, and the middle definition is the one that plays unless told otherwise.
            makers.start(maker, (clip.name.startsWith("ad") ? 2 : 0) + (definition.code == 1));
        }
    }
}

QString Media::file(const QString &name, int code, const QString &file)
{
    const auto clip = std::ranges::find(clips(), name, &Clip::name);
    const auto definition = std::ranges::find(definitions(), code, &Definition::code);
    if (clip == clips().end() || definition == definitions().end() || file.contains('/'))
        return {};
    static QMutex lock;
    const QString path = place(*clip, *definition) + '/' + file;
    // Looked up again under the lock: a request that waited for the same film finds it made. Other
    // missing films wait their turn here as well.
    if (!isMade(*clip, *definition)) {
        const QMutexLocker guard(&lock);
        if (!isMade(*clip, *definition))
            make(*clip, *definition);
    }
    // Covers both a film that couldn't be made and a name that isn't among its files.
    return QFile::exists(path) ? path : QString();
}
