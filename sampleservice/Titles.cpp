#include "Titles.h"
#include "Catalogue.h"

Title::Title(const QJsonObject &from)
    : id(from["id"].toInt())
    , kind(from["kind"].toInt())
    , episodes(from["episodes"].toInt(1))
    , name(from["name"].toString())
    , isFilm(!from.contains("episodes"))
    , hasIssues(kind == 1)
    , facts(from)
{
}

QString Title::episodeName(int episode) const
{
    if (episode > 900)
        return QString("%1 片花%2").arg(name).arg(episode - 900);
    return isFilm ? name : QString(hasIssues ? "%1 第%2期" : "%1 第%2集").arg(name).arg(episode);
}

QString Title::access(int episode) const
{
    const int memberFrom = facts["memberFrom"].toInt();
    return memberFrom && episode >= memberFrom ? "member" : facts["access"].toString();
}

QString Title::updateText() const
{
    if (isFilm)
        return QString("%1分").arg(facts["score"].toDouble(), 0, 'f', 1);
    const QString unit = hasIssues ? "期" : "集";
    return facts["ended"].toBool() ? QString("全%1%2").arg(episodes).arg(unit)
                                   : QString("更新至%1%2").arg(episodes).arg(unit);
}

int Title::seconds() const { return facts["seconds"].toInt(120); }

QString Title::poster() const { return QString("{service}/pictures/poster/%1.jpg").arg(id); }

QString Title::square() const { return QString("{service}/pictures/square/%1.jpg").arg(id); }

QString Title::still(int episode) const { return QString("{service}/pictures/still/%1.jpg").arg(videoId(episode)); }

QString Title::playCount(int episode) const
{
    return shortCount((id * 7919LL + episode * 104729LL) % 9'000'000 + 12'000);
}

const QList<Title> &titles()
{
    static const QList<Title> all = [] {
        QList<Title> all;
        for (const QJsonValue &title : catalogue("titles")["titles"].toArray())
            all.append(Title(title.toObject()));
        return all;
    }();
    return all;
}

const Title *findTitle(qint64 id)
{
    const auto found = std::ranges::find(titles(), id, &Title::id);
    return found == titles().end() ? nullptr : &*found;
}

Video findVideo(qint64 videoId)
{
    const Title *title = findTitle(videoId / 1000);
    const int episode = int(videoId % 1000);
    const bool exists = title
        && ((episode >= 1 && episode <= title->episodes) || (episode > 900 && episode <= 900 + title->trailers()));
    return exists ? Video{title, episode} : Video();
}

QString kindName(int kind)
{
    for (const QJsonValue &entry : catalogue("titles")["kinds"].toArray()) {
        if (entry["id"] == kind)
            return entry["name"].toString();
    }
    return {};
}

QString shortCount(qint64 count)
{
    return count < 10'000 ? QString::number(count) : QString("%1万").arg(count / 10'000.0, 0, 'f', 1);
}

QJsonArray Video::tips() const
{
    QJsonArray own;
    for (const QJsonValue &tip : title->facts["tips"].toArray()) {
        if (tip["episode"].toInt(episode) == episode)
            own << tip;
    }
    return own;
}
