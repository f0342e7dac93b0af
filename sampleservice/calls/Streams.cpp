#include "Calls.h"
#include "Live.h"
#include "Media.h"
#include "Reply.h"
#include "Titles.h"
#include <QDateTime>
#include <QFile>

// The media node that isn't among the failed ones of "svrip"; the first again when all are.
static QString nodeOf(const Request &request)
{
    const QStringList failed = request["svrip"].split(',', Qt::SkipEmptyParts);
    const QByteArray host = request.header("Host");
    const QString port = host.contains(':') ? QString::fromUtf8(host.sliced(host.lastIndexOf(':'))) : QString();
    for (const char *address : {"127.0.0.2", "127.0.0.3", "127.0.0.4"}) {
        if (std::ranges::none_of(failed, [&](const QString &name) { return name.section(':', 0, 0) == address; }))
            return QString("http://%1%2").arg(address, port);
    }
    return "http://127.0.0.2" + port;
}

// "/dispatch/N/film/VIDEO/DEFINITION.FORMAT" or "/dispatch/live/ITEM/CAMERA/DEFINITION.m3u8": where the stream is.
Response dispatched(const Request &request)
{
    const QStringList parts = QString::fromUtf8(request.path).split('/', Qt::SkipEmptyParts);
    const LiveItem *live = parts.size() == 5 && parts[1] == "live" ? findLive(parts[2].toLongLong()) : nullptr;
    QString stream;
    if (parts.size() == 5 && parts[2] == "film") {
        if (const Video video = findVideo(parts[3].toLongLong())) {
            const QString file = parts[4].section('.', 1) == "mp4" ? "film.mp4" : "index.m3u8";
            stream = QString("/media/%1/%2/%3").arg(video.title->id).arg(parts[4].section('.', 0, 0).toInt()).arg(file);
            if (request.parameters.contains("trial"))
                stream += QString("?trial=%1").arg(request.number("trial"));
            else if (request.parameters.contains("download"))
                stream += QString("?download=%1").arg(video.id());
            else if (request.parameters.contains("cast"))
                stream += QString("?cast=%1&to=renderer").arg(video.id());
        }
    } else if (live) {
        stream = QString("/live/%1-%2/%3/index.m3u8?from=dispatch")
                     .arg(live->id)
                     .arg(parts[3].toInt())
                     .arg(parts[4].section('.', 0, 0).toInt());
    }
    if (stream.isEmpty())
        return text("no such stream\n", "text/plain", 404);
    const QString address = nodeOf(request) + stream;
    if (request["fmt"] == "4") { // asked for the film itself
        Response response = text({}, "text/plain", 302);
        response.headers = {{"Location", address.toUtf8()}};
        return response;
    }
    if (live && live->kind == LiveItem::Event) // the only one in the envelope of the other calls
        return success(QJsonObject{{"info", address}, {"npuk", "sample"}});
    return json({{"info", address}, {"status", "OK"}, {"isothercdn", 0}, {"npuk", live ? "sample" : ""}});
}

struct Segment
{
    QByteArray length, file;
};

static QList<Segment> segments(const QString &playlist)
{
    QList<Segment> segments;
    QFile file(playlist);
    if (!file.open(QIODevice::ReadOnly))
        return segments;
    QByteArray length;
    for (const QByteArray &line : file.readAll().split('\n')) {
        if (line.startsWith("#EXTINF:"))
            length = line.sliced(8).chopped(1);
        else if (!line.isEmpty() && !line.startsWith('#'))
            segments.append({length, line});
    }
    return segments;
}

static QByteArray playlistHead(qint64 first)
{
    return "#EXTM3U\n#EXT-X-VERSION:3\n#EXT-X-TARGETDURATION:5\n#EXT-X-MEDIA-SEQUENCE:" + QByteArray::number(first)
        + '\n';
}

static const QByteArray playlistType = "application/vnd.apple.mpegurl";

// "/media/CLIP/DEFINITION/FILE"; "trial" cuts a film short after so many seconds. With "download" it comes slowly enough
// to be watched coming, and ends in a box that players skip, so that each episode has bytes of its own.
Response mediaFile(const Request &request)
{
    const QStringList parts = QString::fromUtf8(request.path).split('/', Qt::SkipEmptyParts);
    Response response;
    if (parts.size() == 4)
        response.file = Media::file(parts[1], parts[2].toInt(), parts[3]);
    if (response.file.isEmpty())
        return text("no such film\n", "text/plain", 404);
    response.type =
        parts[3].endsWith("m3u8") ? playlistType : QByteArray(parts[3].endsWith("mp4") ? "video/mp4" : "video/mp2t");
    if (const qint64 videoId = request.number("download")) {
        response.body = QByteArray::fromHex("0000001c") + "free" + QByteArray::number(videoId).rightJustified(20);
        response.rate = 100 * 1024;
    }
    if (const qint64 trial = request.number("trial"); trial > 0 && parts[3] == "index.m3u8") {
        QByteArray playlist = playlistHead(0);
        double length = 0;
        for (const Segment &segment : segments(response.file)) {
            if (length < double(trial))
                playlist += "#EXTINF:" + segment.length + ",\n" + segment.file + '\n';
            length += segment.length.toDouble();
        }
        return text(playlist + "#EXT-X-ENDLIST\n", playlistType);
    }
    return response;
}

// "/live/CLIP/DEFINITION/index.m3u8": the clip over and over, three segments at a time.
Response livePlaylist(const Request &request)
{
    const QStringList parts = QString::fromUtf8(request.path).split('/', Qt::SkipEmptyParts);
    const QList<Segment> all =
        parts.size() == 4 ? segments(Media::file(parts[1], parts[2].toInt(), "index.m3u8")) : QList<Segment>();
    if (all.isEmpty())
        return text("no such channel\n", "text/plain", 404);
    const qint64 first = QDateTime::currentSecsSinceEpoch() / 4;
    QByteArray playlist =
        playlistHead(first) + "#EXT-X-DISCONTINUITY-SEQUENCE:" + QByteArray::number((first - 1) / all.size()) + '\n';
    for (qint64 number = first; number < first + 4; ++number) {
        const Segment &segment = all[number % all.size()];
        if (number % all.size() == 0)
            playlist += "#EXT-X-DISCONTINUITY\n";
        playlist += "#EXTINF:" + segment.length + ",\n/media/" + (parts[1] + '/' + parts[2] + '/').toUtf8()
            + segment.file + '\n';
    }
    return text(playlist, playlistType);
}
