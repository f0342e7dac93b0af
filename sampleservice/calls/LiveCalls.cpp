#include "Calls.h"
#include "Catalogue.h"
#include "Live.h"
#include "Media.h"
#include "Reply.h"
#include <QElapsedTimer>

static int secondsToStart(const LiveItem &live)
{
    static const auto started = std::chrono::steady_clock::now();
    const auto since =
        std::chrono::duration_cast<std::chrono::seconds>(std::chrono::steady_clock::now() - started).count();
    return std::max(0, live.facts["startsAfter"].toInt() - int(since));
}

// A camera's id is the event's followed by its number from 1.
static qint64 cameraId(const LiveItem &live, int camera) { return live.id * 10 + camera + 1; }

static QJsonObject information(const LiveItem &live)
{
    const QString address = QString("{service}/pages/live?id=%1").arg(live.id);
    QJsonArray cameras;
    const QJsonArray names = live.facts["cameras"].toArray();
    for (int camera = 0; camera < names.size(); ++camera) {
        cameras.append(QJsonObject{{"cameraId", cameraId(live, camera)}, {"cameraName", names[camera]},
            {"cameraDesc", ""}, {"cameraIcon", live.picture()}, {"cameraPic", live.picture()}});
    }
    QJsonObject data{
        {"name", live.name},
        {"desc", live.facts["desc"].toString()},
        {"commentType", "live"},
        {"commentId", live.id},
        {"reviewState", 0},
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
                {"url", "{service}/pages/activity"}}}},
        {"cameraList", cameras},
        {"countdown", secondsToStart(live)},
        {"sourceId", live.id},
        {"defaultCameraId", cameras.isEmpty() ? live.id : cameraId(live, 0)},
    };
    if (!cameras.isEmpty())
        data["cameraButton"] = QJsonObject{{"title", "机位"}, {"img", "{service}/pictures/icon/live.png"}, {"url", ""}};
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
        sources.append(QJsonObject{{"sourceId", live->id}, {"definition", definition.code}, {"name", definition.name},
            {"url",
                QString("{service}/dispatch/live/%1/%2/%3.m3u8?gsid=%1")
                    .arg(live->id)
                    .arg(camera)
                    .arg(definition.code)}});
    }
    if (secondsToStart(*live) == 0)
        data["videoSources"] = sources;
    return success(data);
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

// Of an anchor's room.
Response viewersOfRoom(const Request &request)
{
    const qint64 id = request.number("sourceId");
    return success(QJsonObject{{"num", viewers(id)}, {"likeNum", viewers(id) * 7}});
}

Response anchorProfile(const Request &request)
{
    const LiveItem *live = findLive(request.number("playerId"));
    if (!live || live->kind != LiveItem::Room)
        return refusal(10001, "主播不存在");
    for (const QJsonValue &star : catalogue("stars")["stars"].toArray()) {
        if (star["id"] == live->facts["star"]) {
            return success(QJsonObject{{"name", star["name"]}, {"cameraid", QString::number(live->id)},
                {"sourceid", QString::number(live->id)},
                {"icon", QString("{service}/pictures/star/%1.jpg").arg(star["id"].toInt())},
                {"desc", live->facts["desc"]}, {"isout", "0"}});
        }
    }
    return refusal(10001, "主播不存在");
}
