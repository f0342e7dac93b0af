#include "Live.h"
#include "Catalogue.h"

QString LiveItem::kindName() const { return kind == Station ? "电视直播" : kind == Event ? "现场直播" : "主播直播间"; }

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
