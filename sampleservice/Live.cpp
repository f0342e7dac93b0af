/*
 * Reads the stations, events and rooms of the live catalogue into one list and finds items in it.
 * The list is built at the first call and stays unchanged, so the pointers that the finders return
 * remain valid.
 */
#include "Live.h"
#include "Catalogue.h"

QString LiveItem::kindName() const { return kind == Station ? "电视直播" : kind == Event ? "现场直播" : "主播直播间"; }

QJsonObject LiveItem::roomParameters() const
{
    return {{"type", facts["type"].toInt(2)}, {"sid", facts["star"]}, {"videoId", id}, {"cameraid", id}, {"sourceId", id},
        {"category", "live"}};
}

const QList<LiveItem> &liveItems()
{
    static const QList<LiveItem> all = [] {
        QList<LiveItem> all;
        for (const auto &[list, kind] :
            {std::pair("stations", LiveItem::Station), {"events", LiveItem::Event}, {"rooms", LiveItem::Room}}) {
            for (const QJsonValue &item : catalogue("live")[list].toArray())
                all.append({kind, item["id"].toInteger(), item["name"].toString(), item.toObject()});
        }
        return all;
    }();
    return all;
}

const LiveItem *findLive(qint64 id)
{
    const auto found = std::ranges::find(liveItems(), id, &LiveItem::id);
    return found == liveItems().end() ? nullptr : &*found;
}

// A camera's id is the event's followed by its number from 1.
const LiveItem *findEventOfCamera(qint64 cameraId)
{
    // Camera 3012 is number 2 of event 301. A last digit of 0, or one above the event's count of
    // cameras, finds nothing.
    const LiveItem *live = findLive(cameraId / 10);
    return live && cameraId % 10 >= 1 && cameraId % 10 <= live->facts["cameras"].toArray().size() ? live : nullptr;
}
