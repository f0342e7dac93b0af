/*
 * Turns the short notation of the catalogue's pages into full cards. card() reads a word or an id,
 * looks up what it points at and puts the written differences on top; sections() does this for
 * each card of a section and adds a picture that suits the section's type. Cards are built anew at
 * each call. An entry that matches nothing has "undefined" as its jumpType, unless it brings one
 * itself.
 */
#include "Cards.h"
#include "Catalogue.h"
#include "Live.h"
#include "Titles.h"

static QJsonObject entry(const char *file, const char *list, qint64 id)
{
    for (const QJsonValue &found : catalogue(file)[list].toArray()) {
        if (found["id"].toInteger() == id)
            return found.toObject();
    }
    return {};
}

static QJsonObject cardOf(const Title &title)
{
    QJsonArray newest;
    // Newest first and three at most: 40 episodes give 40, 39 and 38, while 2 episodes give 2 and
    // 1.
    for (int episode = title.episodes; episode > std::max(0, title.episodes - 3); --episode)
        newest.append(
            QJsonObject{{"index", QString::number(episode)}, {"videoId", QString::number(title.videoId(episode))}});
    // A title with issues opens at its newest, others at episode 1. There is no picUrl here, and
    // sections() goes by that to choose a picture.
    return {
        {"name", title.name},
        {"jumpType", "videoplayer"},
        {"videoId", title.videoId(title.hasIssues ? title.episodes : 1)},
        {"desc", title.facts["desc"]},
        {"tag", title.updateText()},
        {"icon", title.access(1).isEmpty() ? "" : "{service}/pictures/icon/vip.png"},
        {"cid", title.id},
        {"rootId", title.kind},
        {"ended", int(title.facts["ended"].toBool())},
        {"isFormal", 1},
        {"updateList", newest},
    };
}

static QString linkToRoom(const LiveItem &live)
{
    // hUrl holds a second address within the query, so its slashes, question mark and equals sign
    // are escaped; the & that follows ends it, and the parameters belong to the outer link.
    QString link = "{service}/pages/room?hUrl={service}%2Fpages%2Froom%3FvideoId%3D" + QString::number(live.id);
    const QJsonObject parameters = live.roomParameters();
    for (const QString &key : parameters.keys())
        link += '&' + key + '=' + parameters[key].toVariant().toString();
    return link;
}

static QJsonObject cardOf(const LiveItem &live)
{
    QJsonObject card{{"name", live.name}, {"picUrl", live.picture()}, {"icon", "{service}/pictures/icon/live.png"},
        {"tag", live.kindName()}, {"ext", int(live.facts["paid"].toBool())}};
    if (live.kind == LiveItem::Station) {
        card["jumpType"] = "liveplayer";
        card["videoId"] = live.id;
        card["playUrl"] = QString("{service}/dispatch/live/%1/0/1.m3u8").arg(live.id);
        card["desc"] = QString("正在播出：%1").arg(live.facts["now"].toString());
        return card;
    }
    card["jumpType"] = "concertliveplayer";
    card["desc"] = live.facts["desc"];
    // Only an event is opened by its activityId; the remaining kinds are opened through the room's
    // page.
    if (live.kind == LiveItem::Event)
        card["activityId"] = live.id;
    else
        card["webUrl"] = linkToRoom(live);
    return card;
}

QJsonObject card(const QJsonValue &written)
{
    const QJsonValue target = written.isObject() ? written["id"] : written;
    // "star 1" gives the word star and id 1. A number has no text, so the word stays empty and the
    // id is looked up; an id written as text, such as "402", would become the word and leave 0 as
    // id.
    const QString word = target.toString().section(' ', 0, 0), what = target.toString().section(' ', 1);
    const qint64 id = target.isString() ? what.toLongLong() : target.toInteger();
    // Words are tried first, then titles, live items and pages in turn, so an id used twice goes
    // to the earlier kind.
    QJsonObject card{{"jumpType", "undefined"}};
    if (const QJsonObject star = word == "star" ? entry("stars", "stars", id) : QJsonObject(); !star.isEmpty()) {
        card = {{"name", star["name"]}, {"picUrl", QString("{service}/pictures/star/%1.jpg").arg(id)},
            {"jumpType", "webview"}, {"webUrl", QString("{service}/pages/star?id=%1").arg(id)}, {"canShare", 1}};
    } else if (word == "library") {
        card = {{"jumpType", "videolibrary"}, {"libId", id}, {"picUrl", "{service}/pictures/banner/1002.jpg"}};
    } else if (word == "channel") {
        card = {{"jumpChannel", 1}, {"channelId", id}, {"picUrl", "{service}/pictures/banner/1001.jpg"}};
    } else if (word == "web") {
        card = {{"jumpType", "webview"}, {"webUrl", "{service}/pages/" + what}, {"canShare", 1},
            {"picUrl", "{service}/pictures/banner/1001.jpg"}};
    } else if (word == "app") {
        card = {{"jumpType", "otherapp"}, {"playUrl", "zoderikids://"}, {"picUrl", "{service}/pictures/poster/402.jpg"},
            {"webUrl", "https://store.example/cn/app/zoderi-kids/id414706506"}};
    } else if (const Title *title = findTitle(id)) {
        card = cardOf(*title);
    } else if (const LiveItem *live = findLive(id)) {
        card = cardOf(*live);
    } else if (const QJsonObject page = entry("pages", "pages", id); !page.isEmpty()) {
        card = {{"name", page["title"]}, {"desc", page["desc"]}, {"jumpType", "subjectpage"}, {"subjectId", id},
            {"picUrl", QString("{service}/pictures/banner/%1.jpg").arg(id)}};
    }
    // A plain id or word makes an empty object here and changes nothing. With {"id": "star 1",
    // "name": "A"} the star's link and picture stay and only the name differs.
    const QJsonObject changes = written.toObject();
    for (auto change = changes.begin(); change != changes.end(); ++change) {
        if (change.key() != "id")
            card[change.key()] = *change;
    }
    return card;
}

QJsonArray sections(const QJsonArray &written)
{
    static const QStringList uprightTypes{"tvportrait", "movieportrait"};
    QJsonArray sections;
    for (const QJsonValue &section : written) {
        const QString type = section["type"].toString();
        QJsonArray cards;
        for (const QJsonValue &written : section["cards"].toArray()) {
            QJsonObject one = card(written);
            // Video 402001 splits into title 402 and episode 1. A card that already has a picUrl
            // keeps it.
            if (const Title *title = one.contains("picUrl") ? nullptr : findTitle(one["videoId"].toInteger() / 1000))
                one["picUrl"] = uprightTypes.contains(type) ? title->poster()
                    : type == "largeportrait"               ? title->square()
                                                            : title->still(int(one["videoId"].toInteger() % 1000));
            cards.append(one);
        }
        sections.append(QJsonObject{{"type", type}, {"templateData", cards}});
    }
    return sections;
}
