#pragma once
#include <QJsonArray>
#include <QJsonObject>
#include <QList>

// A television channel, an event with its cameras or an anchor's room, of live.json. Optional there: "paid", "wifiOnly",
// "startsAfter" (seconds after the service's start), "cameras", "cameraPage" (a web page chooses among them),
// "type" (of a room; only in 2, the usual one, its star is voted for).
struct LiveItem
{
    enum Kind { Station, Event, Room };
    Kind kind;
    qint64 id;
    QString name;
    QJsonObject facts;
    QString kindName() const;
    QJsonObject roomParameters() const;                 // that open a room, but for its page
    QString picture() const { return QString("{service}/pictures/live/%1.jpg").arg(id); }
};

const QList<LiveItem> &liveItems();
const LiveItem *findLive(qint64 id);
const LiveItem *findEventOfCamera(qint64 cameraId);
