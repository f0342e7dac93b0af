#include "Calls.h"
#include "Catalogue.h"
#include "Live.h"
#include "Media.h"
#include "Reply.h"
#include <QDateTime>
#include <QUrl>
#include <atomic>

static int secondsToStart(const LiveItem &live)
{
    static const auto started = std::chrono::steady_clock::now();
    const auto since =
        std::chrono::duration_cast<std::chrono::seconds>(std::chrono::steady_clock::now() - started).count();
    return std::max(0, live.facts["startsAfter"].toInt() - int(since));
}

static qint64 cameraId(const LiveItem &live, int camera) { return live.id * 10 + camera + 1; }

static QJsonObject information(const LiveItem &live)
{
    const QString address = QString("{service}/pages/live?id=%1").arg(live.id);
    QJsonArray cameras;
    const QJsonArray names = live.facts["cameras"].toArray();
    for (int camera = 0; camera < names.size(); ++camera) {
        cameras.append(QJsonObject{{"cameraId", cameraId(live, camera)}, {"cameraName", names[camera]},
            {"cameraDesc", live.facts["cameraDescs"][camera].toString()},
            {"cameraIcon", camera == names.size() - 1 ? "{service}/pictures/corner/vip.png" : ""},
            {"cameraPic", "{service}/pictures/camera/"}});
    }
    QJsonObject data{
        {"name", live.name},
        {"desc", live.facts["desc"].toString()},
        {"commentType", "live"},
        {"commentId", live.id},
        {"reviewState", int(live.facts["wifiOnly"].toBool())},
        {"redirectUrl", ""},
        {"imageUrl", live.picture()},
        {"pcUrl", address},
        {"shareImageUrl", live.picture()},
        {"shareTitle", live.name},
        {"shareUrl", address},
        {"shareDesc", live.facts["desc"].toString()},
        {"speakUrl", "{service}/pages/speak"},
        {"hudong",
            QJsonArray{QJsonObject{{"title", "送祝福"}, {"img", "{service}/pictures/icon/interactive.png"},
                {"url", "{service}/pages/activity?live"}},
                QJsonObject{{"title", "节目单"}, {"img", "{service}/pictures/icon/clock.png"},
                    {"url", "{service}/pages/programme"}}}},
        {"cameraList", cameras},
        {"countdown", secondsToStart(live)},
        {"sourceId", live.id},
        {"defaultCameraId", cameras.isEmpty() ? live.id : cameraId(live, 0)},
    };
    if (!cameras.isEmpty()) {
        QStringList listed;
        for (const QJsonValue &name : names)
            listed << QUrl::toPercentEncoding(name.toString());
        const QString page = QString("{service}/pages/cameras?id=%1&names=").arg(live.id) + listed.join(',');
        data["cameraButton"] =
            QJsonObject{{"title", "机位"}, {"img", ""}, {"url", live.facts["cameraPage"].toBool() ? page : QString()}};
    }
    return data;
}

static const LiveItem *wanted(const Request &request)
{
    return findLive(request.parameters.contains("actId") ? request.number("actId") : request.number("liveId"));
}

static Response unknownLive() { return refusal(10001, "直播不存在或已结束"); }

Response liveInformation(const Request &request)
{
    const LiveItem *live = wanted(request);
    return live ? success(information(*live)) : unknownLive();
}

Response liveSource(const Request &request)
{
    const LiveItem *live = wanted(request);
    if (!live)
        return unknownLive();
    QJsonObject data = information(*live);
    if (request.parameters.contains("cameraId"))
        data.remove("defaultCameraId");
    const QString access = live->facts["paid"].toBool() ? "paid" : "";
    if (const std::optional<QJsonObject> refused =
            accessPanel(request, live->id, access, live->facts["price"].toString())) {
        for (const char *part : {"info", "middle", "bottom"}) {
            if (!(*refused)[part].isNull())
                data[part] = (*refused)[part];
        }
        return refusal((*refused)["code"].toInt(), (*refused)["message"].toString(), data);
    }
    const int cameras = std::max(1, int(live->facts["cameras"].toArray().size()));
    const int camera = std::clamp(int(request.number("cameraId") - cameraId(*live, 0)), 0, cameras - 1);
    QJsonArray sources;
    for (const Definition &definition : definitions()) {
        // A station's first source is the one that plays, so that is its best.
        sources.insert(live->kind == LiveItem::Station ? 0 : sources.size(), QJsonObject{{"sourceId", cameraId(*live, camera) * 10 + definition.code},
            {"definition", definition.code}, {"name", definition.name},
            {"url",
                QString("{service}/dispatch/live/%1/%2/%3.m3u8?gsid=%1")
                    .arg(live->id)
                    .arg(camera)
                    .arg(definition.code)}});
    }
    data["videoSources"] = sources;
    return success(data);
}

// What lies over a video in full screen. "id" is "$ID$velmotv", of a film, an event or one of its cameras.
Response overlayMarks(const Request &request)
{
    if (request["appKey"].isEmpty())
        return text("who asks?\n", "text/plain", 403);
    const qint64 asked = request["id"].section('$', 1, 1).toLongLong();
    const LiveItem *event = findEventOfCamera(asked);
    return json(QJsonObject{{"marks", catalogue("overlay")[QString::number(event ? event->id : asked)].toArray()}});
}

// Viewers come and go a little with the minute.
static int viewers(qint64 id)
{
    return int(20'000 + id * 37 % 9000
        + std::chrono::system_clock::now().time_since_epoch().count() / 60'000'000'000 * 13 % 500);
}

// Of an event and its cameras.
Response viewersOfCameras(const Request &request)
{
    const LiveItem *live = findLive(request.number("activityId"));
    if (!live)
        return unknownLive();
    QJsonArray cameras;
    int total = 0;
    for (int camera = 0; camera < live->facts["cameras"].toArray().size(); ++camera) {
        const int count = viewers(cameraId(*live, camera)) / (camera + 1);
        cameras.append(QJsonObject{{"cid", QString::number(cameraId(*live, camera))}, {"num", count}});
        total += count;
    }
    return success(QJsonObject{{"total", total ? total : viewers(live->id)}, {"camera", cameras}});
}

// Of an anchor's room, with the likes since the last question: one in two seconds.
Response viewersOfRoom(const Request &request)
{
    static std::atomic<qint64> asked = 0;
    const qint64 now = QDateTime::currentSecsSinceEpoch();
    const qint64 likes = std::clamp<qint64>((now - asked.exchange(now)) / 2, 5, 36);
    return success(QJsonObject{{"num", viewers(request.number("sourceId"))}, {"likeNum", likes}});
}

Response anchorProfile(const Request &request)
{
    for (const QJsonValue &star : catalogue("stars")["stars"].toArray()) {
        const auto room = std::ranges::find(liveItems(), star["id"], [](const LiveItem &live) { return live.facts["star"]; });
        if (star["id"].toInteger() == request.number("playerId") && room != liveItems().end()) {
            return success(QJsonObject{{"name", star["name"]}, {"cameraid", QString::number(room->id)},
                {"sourceid", QString::number(room->id)},
                {"icon", QString("{service}/pictures/star/%1.jpg").arg(star["id"].toInt())},
                {"desc", room->facts["desc"]}, {"isout", "0"}});
        }
    }
    return refusal(10001, "主播不存在");
}
