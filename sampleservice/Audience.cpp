/*
 * Makes up a steady chatter for each room that has been entered. One detached thread takes the
 * next line for each room and hands it to say(), which numbers it, keeps the latest fifteen and
 * publishes it through the Broker; since() serves the same comments to those who poll. The lock
 * guards the rooms and the rate, and isn't held while publishing, so polls don't wait for the
 * broker.
 */
#include "Audience.h"
#include "Broker.h"
#include "Catalogue.h"
#include <QDateTime>
#include <QElapsedTimer>
#include <QJsonDocument>

Audience &Audience::shared()
{
    static Audience *const audience = new Audience;
    return *audience;
}

void Audience::enter(qint64 room, const QString &service)
{
    const std::lock_guard guard(m_lock);
    // m_rooms[id] makes a room elsewhere too, so enter() has to come before say() and since(), or
    // the thread wouldn't be started here.
    if (m_rooms.empty())
        std::thread([this] { talk(); }).detach();
    m_rooms[room].service = service;
}

void Audience::talk()
{
    QElapsedTimer pause;
    pause.start();
    for (double due = 0;; std::this_thread::sleep_for(std::chrono::milliseconds(10))) {
        QList<qint64> rooms;
        {
            const std::lock_guard guard(m_lock);
            // At 1.5 a second a pass of 10 ms adds 0.015, so a line falls due after about 67
            // passes. The cap of 1000 ms keeps a long stall from being made up for with a flood.
            due += m_perSecond * double(std::min<qint64>(pause.restart(), 1000)) / 1000;
            for (const auto &[id, room] : m_rooms)
                rooms << id;
        }
        for (; due >= 1; --due) {
            for (const qint64 room : rooms)
                say(room, nextLine(room));
        }
    }
}

// Each camera of an event has lines of its own among the common ones.
QJsonObject Audience::nextLine(qint64 id)
{
    static const QJsonObject file = catalogue("audience");
    static const QJsonArray names = file["names"].toArray(), common = file["lines"].toArray(), cameras = file["cameras"].toArray();
    const std::lock_guard guard(m_lock);
    Room &room = m_rooms[id];
    const qint64 turn = room.lines++, writer = (turn * 7 + id) % names.size();
    const QJsonArray own = cameras[(id + cameras.size() - 1) % 10 % cameras.size()].toArray();
    const QJsonValue line = turn % 4 == 0 ? own[turn / 4 % own.size()] : common[(turn - turn / 4 + id * 11) % common.size()];
    QJsonObject comment = line.isObject() ? line.toObject() : QJsonObject{{"barrageContent", line}};
    comment["uuid"] = QString("audience-%1").arg(writer);
    comment["nickName"] = names[writer];
    comment["avatar"] = room.service + QString("/pictures/avatar/%1.jpg").arg(300 + writer);
    return comment;
}

void Audience::say(qint64 id, QJsonObject comment)
{
    comment["createTime"] = QString::number(QDateTime::currentSecsSinceEpoch());
    qint64 number;
    {
        const std::lock_guard guard(m_lock);
        Room &room = m_rooms[id];
        number = ++room.said;
        room.latest.push_back(comment);
        if (room.latest.size() > 15)
            room.latest.pop_front();
    }
    const QJsonObject message{{"id", number}, {"datas", QString::fromUtf8(QJsonDocument(comment).toJson(QJsonDocument::Compact))}};
    Broker::shared().publish(topic(id), QJsonDocument(message).toJson(QJsonDocument::Compact));
}

QJsonObject Audience::since(qint64 id, qint64 cursor)
{
    const std::lock_guard guard(m_lock);
    const Room &room = m_rooms[id];
    // With said at 21, cursor 18 gives the last three comments; cursor 2 has missed 19 and gets
    // the 15 that are kept.
    const qint64 kept = qint64(room.latest.size()), missed = cursor > 0 ? std::max<qint64>(room.said - cursor, 0) : 0;
    QJsonArray comments;
    for (qint64 i = kept - std::min(missed, kept); i < kept; ++i)
        comments.append(room.latest[size_t(i)]);
    return {{"datas", comments}, {"total", comments.size()}, {"interval", 2}, {"currentTimeKey", QString::number(room.said)}};
}

void Audience::set(const QJsonObject &wishes)
{
    if (wishes.contains("broker"))
        Broker::shared().setSwitchedOn(wishes["broker"].toBool());
    for (const QJsonValue &payload : wishes["publish"].toArray())
        Broker::shared().publish(topic(wishes["room"].toInteger()), payload.toString().toUtf8());
    const std::lock_guard guard(m_lock);
    m_perSecond = std::clamp(wishes["perSecond"].toDouble(m_perSecond), 0.0, 20'000.0);
}
