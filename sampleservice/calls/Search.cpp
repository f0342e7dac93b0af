#include "Calls.h"
#include "Cards.h"
#include "Catalogue.h"
#include "Live.h"
#include "Reply.h"
#include "Titles.h"

static QString vipIcon(const Title &title)
{
    return title.access(1).isEmpty() ? "" : "{service}/pictures/icon/vip.png";
}

static QStringList cast(const Title &title)
{
    QStringList names;
    for (const QJsonValue &name : title.facts["cast"].toArray())
        names += name.toString();
    return names;
}

static bool matches(const Title &title, const QString &text)
{
    return title.name.contains(text, Qt::CaseInsensitive) || cast(title).contains(text)
        || title.facts["director"] == text || title.facts["genre"] == text || kindName(title.kind) == text;
}

static QJsonObject suggestion(const Title &title, const char *type)
{
    return {{"name", title.name}, {"desc", title.facts["desc"]}, {"image", title.poster()},
        {"videoId", title.videoId(1)}, {"categoryId", title.kind}, {"type", type}, {"time", title.facts["year"]},
        {"playCount", title.playCount()},
        {"videoType", QString("%1 / %2").arg(kindName(title.kind), title.facts["genre"].toString())},
        {"descStr", "导演：" + title.facts["director"].toString()}};
}

Response hotWords(const Request &)
{
    QJsonArray words;
    for (const QJsonValue &id : catalogue("search")["hot"].toArray())
        words.append(suggestion(*findTitle(id.toInteger()), "titStyle"));
    return success(words);
}

// The best match with its picture, the others by name.
Response suggestions(const Request &request)
{
    QJsonArray found;
    for (const Title &title : titles()) {
        if (!request["name"].isEmpty() && matches(title, request["name"]) && found.size() < 10)
            found.append(suggestion(title, found.isEmpty() ? "imgStyle" : "titStyle"));
    }
    return success(found);
}

static QJsonObject hit(const Title &title)
{
    QJsonArray entries;
    const auto entry = [&](int episode, const QString &name) {
        const bool isNew = !title.facts["ended"].toBool() && episode == title.episodes;
        entries.append(QJsonObject{{"jumpType", "videoplayer"}, {"videoId", title.videoId(episode)},
            {"cid", title.kind}, {"name", name}, {"image", title.still(episode)},
            {"icon", isNew ? "{service}/pictures/icon/new.png" : ""}});
    };
    if (title.hasIssues) {
        entry(title.episodes, title.episodeName(title.episodes));
    } else if (!title.isFilm) {
        for (int episode = title.episodes; episode > std::max(0, title.episodes - 5); --episode)
            entry(episode, QString::number(episode));
    }
    const QString address = QString("{service}/pages/video?id=%1").arg(title.videoId(1));
    return {
        {"jumpType", "videoplayer"},
        {"videoId", title.videoId(title.hasIssues ? title.episodes : 1)},
        {"cid", title.kind},
        {"name", title.name},
        {"image", title.poster()},
        {"updateDesc", title.updateText()},
        {"desc", "导演：" + title.facts["director"].toString()},
        {"videoType", QString("类型：%1").arg(title.facts["genre"].toString())},
        {"layoutId",
            title.isFilm          ? 3
                : title.hasIssues ? 2
                                  : 1},
        {"vipIcon", vipIcon(title)},
        {"playCount", title.playCount()},
        {"publishTime", QString::number(title.facts["year"].toInt())},
        {"playTime", "02:00"},
        {"sources", QJsonArray{QJsonObject{{"name", "orvo"}, {"jumpType", "videoplayer"}, {"webUrl", address}}}},
        {"videos",
            entries.isEmpty() ? QJsonArray()
                              : QJsonArray{QJsonObject{{"name", "正片"},
                                  {"isMore", int(title.episodes > entries.size())}, {"list", entries}}}},
        {"qwid", QString("t%1").arg(title.id)},
    };
}

static QJsonObject clip(const Title &title, int episode)
{
    const Video video{&title, episode};
    return {{"jumpType", "videoplayer"}, {"videoId", video.id()}, {"cid", title.kind}, {"name", video.name()},
        {"image", title.still(episode)}, {"layoutId", 5}, {"playCount", title.playCount(episode)},
        {"playTime", "02:00"}, {"qwid", QString("v%1").arg(video.id())}};
}

static QJsonObject starNamed(const QString &name)
{
    for (const QJsonValue &found : catalogue("stars")["stars"].toArray()) {
        if (found["name"] != name)
            continue;
        QJsonObject star = found.toObject();
        const int id = star["id"].toInt();
        star["starId"] = id;
        star["image"] = QString("{service}/pictures/star/%1.jpg").arg(id);
        star["jumpType"] = "webview";
        star["webUrl"] = QString("{service}/pages/star?id=%1").arg(id);
        if (star.contains("subjectId"))
            star["jumpType"] = "subjectpage";
        star["constellathion"] = star.take("constellation"); // spelled so
        QJsonArray others;
        for (const QJsonValue &other : catalogue("stars")["stars"].toArray()) {
            if (other["id"] != id)
                others.append(QJsonObject{{"starId", QString::number(other["id"].toInt())}, {"name", other["name"]},
                    {"image", QString("{service}/pictures/star/%1.jpg").arg(other["id"].toInt())}});
        }
        star["relative_stars"] = others;
        QJsonArray tabs;
        for (const QJsonValue &kind : catalogue("titles")["kinds"].toArray()) {
            QJsonArray videos;
            for (const Title &title : titles()) {
                if (title.kind == kind["id"].toInt() && cast(title).contains(name))
                    videos.append(hit(title));
            }
            if (!videos.isEmpty())
                tabs.append(QJsonObject{{"title", kind["name"]}, {"videos", videos}});
        }
        return {{"info", star}, {"tablist", tabs}};
    }
    return {};
}

// "corr" 1 lets a known misspelling be corrected.
Response searched(const Request &request)
{
    QString text = request["name"].trimmed();
    QJsonObject data;
    if (const QString meant = catalogue("search")["corrections"][text].toString();
        !meant.isEmpty() && request["corr"] != "0")
        data["qcorr"] = text = meant;
    QJsonArray hits, clips;
    for (const Title &title : titles()) {
        if (text.isEmpty() || !matches(title, text))
            continue;
        hits.append(hit(title));
        for (int number = 901; number <= 900 + title.trailers(); ++number)
            clips.append(clip(title, number));
    }
    for (const LiveItem &live : liveItems()) {
        if (!text.isEmpty() && live.kind == LiveItem::Event && live.name.contains(text, Qt::CaseInsensitive)) {
            hits.append(QJsonObject{{"jumpType", "concertliveplayer"}, {"activityId", live.id}, {"name", live.name},
                {"image", live.picture()}, {"desc", live.facts["desc"]}, {"layoutId", 4}, {"vipIcon", ""},
                {"qwid", QString("l%1").arg(live.id)}});
        }
    }
    for (const QJsonValue &other : catalogue("search")["others"].toArray()) {
        if (!text.isEmpty() && other["name"].toString().contains(text, Qt::CaseInsensitive))
            hits.append(other);
    }
    for (const QJsonValue &clip : clips)
        hits.append(clip);
    data["total"] = hits.size();
    data["hitDocs"] = page(hits, request);
    if (const QJsonObject famous = starNamed(text); !famous.isEmpty())
        data["famous"] = famous;
    return success(data);
}

Response guessedForSearch(const Request &)
{
    QJsonArray items;
    for (const Title &title : titles()) {
        if (items.size() < 8)
            items.append(QJsonObject{{"videoId", title.videoId(1)}, {"name", title.name}, {"image", title.poster()},
                {"videoIndex", 1}, {"icon", vipIcon(title)}, {"pid", title.id}});
    }
    return withVersion(items);
}

Response searchRanks(const Request &)
{
    QJsonArray ranks;
    for (const QJsonValue &rank : catalogue("search")["ranks"].toArray()) {
        QJsonArray written = rank["cards"].toArray(), cards;
        for (int i = 0; i < written.size(); ++i) {
            QJsonObject one = card(written[i]);
            if (const Title *title = findTitle(one["videoId"].toInteger() / 1000))
                one["picUrl"] = title->poster();
            one["hotType"] = i % 3;
            cards.append(one);
        }
        ranks.append(
            QJsonObject{{"type", "searchTitle"}, {"templateData", QJsonArray{QJsonObject{{"name", rank["title"]}}}}});
        ranks.append(QJsonObject{{"type", "searchRank"}, {"templateData", cards}});
    }
    return withVersion(ranks);
}
