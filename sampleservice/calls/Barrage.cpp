#include "Accounts.h"
#include "Audience.h"
#include "Broker.h"
#include "Calls.h"
#include "Live.h"
#include "Reply.h"
#include <QUuid>

// The room of a camera, whose id is its event's and one digit, or of an event or anchor; 0 when there is no such.
static qint64 enteredRoom(const Request &request, const QString &parameter)
{
    const qint64 id = request.number(parameter);
    if (!findLive(id) && !findLive(id / 10))
        return 0;
    Audience::shared().enter(id, "http://" + QString::fromUtf8(request.header("Host")));
    return id;
}

static Response noSuchRoom() { return refusal(10001, "直播不存在或已结束"); }

Response barrageToken(const Request &request)
{
    const qint64 room = enteredRoom(request, "key");
    if (!room)
        return noSuchRoom();
    const std::optional<int> port = Broker::shared().port();
    return success(QJsonObject{{"clientId", QUuid::createUuid().toString(QUuid::Id128)}, {"account", "viewer"},
        {"password", ""}, {"topic", Audience::topic(room)}, {"tryCount", 2}, {"tryInterval", 2}, {"ping", 30},
        {"syringe_addr", "127.0.0.1"}, {"syringe_port", port.value_or(0)}, {"c", port ? 0 : 1}});
}

Response barrageLiveRead(const Request &request)
{
    const qint64 room = enteredRoom(request, "videoId");
    if (!room)
        return noSuchRoom();
    QJsonObject read = Audience::shared().since(room, request.number("currentTimeKey"));
    read["c"] = Broker::shared().port() ? 2 : 0;
    return success(read);
}

Response barrageLiveWrite(const Request &request)
{
    const qint64 room = enteredRoom(request, "videoId");
    const QString content = request["barrageContent"];
    if (!room)
        return noSuchRoom();
    Request withTicket = request;
    withTicket.parameters["ticket"] = QString::fromUtf8(request.header("ticket"));
    QJsonObject comment;
    {
        Accounts &accounts = Accounts::shared();
        const std::lock_guard guard(accounts.lock);
        const User *user = accounts.signedIn(withTicket);
        if (!user)
            return signedOut();
        // Of a high level, so that no other comment takes its turn.
        comment = {{"uuid", user->uuid}, {"nickName", user->profile["nickname"]}, {"barrageContent", content}, {"type", 1},
            {"isVip", int(user->isMember())},
            {"avatar", user->avatar().replace("{service}", "http://" + QString::fromUtf8(request.header("Host")))}};
    }
    if (content.isEmpty() || content.size() > 48)
        return refusal(10002, "弹幕为空或过长");
    Audience::shared().say(room, comment);
    return json({{"err_code", 200}, {"err_msg", ""}, {"sendInterval", 1}});
}

// An anchor's room knows plain comments only.
Response barrageOfAnchor(const Request &request)
{
    const qint64 room = enteredRoom(request, "videoId");
    if (!room)
        return noSuchRoom();
    QJsonObject read = Audience::shared().since(room, request.number("currentTimeKey"));
    QJsonArray comments;
    for (const QJsonValue &comment : read["datas"].toArray()) {
        if (comment["barrageContent"].isString())
            comments.append(comment);
    }
    read["datas"] = comments;
    read["total"] = comments.size();
    return success(read);
}
