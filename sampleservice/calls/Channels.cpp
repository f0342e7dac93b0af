#include "Accounts.h"
#include "Calls.h"
#include "Cards.h"
#include "Catalogue.h"
#include "Reply.h"
#include "Titles.h"

Response channelList(const Request &)
{
    QJsonArray locked, normal;
    for (const QJsonValue &channel : catalogue("pages")["channels"].toArray()) {
        const QString badge = channel["badge"].toString();
        QJsonObject item{{"channelId", channel["id"]}, {"channelName", channel["name"]}, {"type", channel["type"]},
            {"iconUrl", QString("{service}/pictures/channel/%1.jpg").arg(channel["id"].toInt())},
            {"hasMore", channel["more"].toString()}, {"libId", channel["library"].toInt()},
            {"isSubIcon", int(!badge.isEmpty())},
            {"subIconUrl", badge.isEmpty() ? "" : "{service}/pictures/icon/" + badge + ".png"}};
        (channel["locked"].toBool() ? locked : normal).append(item);
    }
    return success(QJsonObject{
        {"versionCode", catalogue("pages")["versionCode"]}, {"lockedChannel", locked}, {"normalChannel", normal}});
}

static Response pageOf(const char *list, qint64 id)
{
    for (const QJsonValue &page : catalogue("pages")[list].toArray()) {
        if (page["id"].toInteger() == id)
            return success(sections(page["sections"].toArray()));
    }
    return refusal(10001, "页面不存在");
}

Response channelPage(const Request &request) { return pageOf("channels", request.number("channelId")); }

Response subjectPage(const Request &request) { return pageOf("pages", request.number("subjectId")); }

Response featuredCards(const Request &request)
{
    QJsonArray cards;
    for (const QJsonValue &written : catalogue("pages")["featured"].toArray()) {
        QJsonObject one = card(written);
        const qint64 id = one["videoId"].toInteger();
        one["picUrl"] = QString("{service}/pictures/upright/%1.jpg").arg(id ? id / 1000 : cards.size());
        if (findTitle(id / 1000)) {
            one["playUrl"] = QString("{service}/pages/video?id=%1").arg(id);
            one["isFavorite"] = int(Accounts::shared().isFavourite(request, id));
            one["admireCount"] = likes(id);
        } else if (!one.contains("playUrl")) {
            one["playUrl"] = one["webUrl"].toString("{service}/pages/app");
        }
        one["image"] = one.value("picUrl");             // one["picUrl"] may be moved by the new member
        cards.append(one);
    }
    return success(cards);
}

Response filters(const Request &) { return success(catalogue("filters")["data"]); }

Response userCentre(const Request &)
{
    QJsonArray sections;
    for (const QJsonValue &section : catalogue("pages")["userCentre"].toArray())
        sections.append(QJsonObject{{"section", section}});
    return success(sections);
}
