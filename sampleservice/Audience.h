#pragma once
#include <QJsonArray>
#include <QJsonObject>
#include <deque>
#include <map>
#include <mutex>

// Those who write bullet comments, from audience.json: in each room (a camera's or an anchor's) from when a viewer first
// asks for it. What is said goes to the broker and is kept for polls. POST /_set steers them:
//
//   {"barrage": {"broker": false,                         stop the broker, or start it
//                "perSecond": 0,                          how much is said in each room
//                "room": 7011, "publish": ["{...}"]}}     push these payloads as they are
class Audience
{
public:
    static Audience &shared();
    static QString topic(qint64 room) { return QString("barrage/live/%1").arg(room); }

    void enter(qint64 room, const QString &service); // `service` is the address of its pictures
    void say(qint64 room, QJsonObject comment);
    // "datas", "total", "interval" and "currentTimeKey": the latest of what was said after the cursor; nothing after 0,
    // which is the cursor of who has just come.
    QJsonObject since(qint64 room, qint64 cursor);
    void set(const QJsonObject &wishes);

private:
    struct Room
    {
        QString service;
        std::deque<QJsonObject> latest;
        qint64 said = 1; // the cursor
        qint64 lines = 0; // how many of them by the audience
    };
    void talk();
    QJsonObject nextLine(qint64 id);
    std::mutex m_lock;
    std::map<qint64, Room> m_rooms;
    double m_perSecond = 1.5;
};
