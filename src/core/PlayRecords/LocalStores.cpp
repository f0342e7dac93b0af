#include "PlayRecords/LocalStores.h"
#include "BaseKit/DataDiskCache.h"
#include "BaseKit/FailureRecord.h"
#include "platform/Clock.h"

QString localStorePath(const char *file) { return DataDiskCache::documentPathForKeyPath(QString::fromLatin1(file)); }

QVariant readLocalStore(const QString &path, Archive::Found *found)
{
    const Archive::File file = Archive::read(path);
    if (file.found == Archive::Found::Damaged) {
        const QString aside = Archive::setAside(path);
        const QString reason = aside.isEmpty() ? QStringLiteral("damaged archive") : QStringLiteral("damaged archive, kept as ") + aside;
        publishRecordNotification(QStringLiteral("03."), QStringLiteral("reason:%1____track:%2").arg(reason, path), false);
    }
    if (found)
        *found = file.found;
    return file.value;
}

ZodeRIPlayRecords::ZodeRIPlayRecords() : LocalRecords("PlayRecords3.db") {}
ZodeRIMyFavorites::ZodeRIMyFavorites() : LocalRecords("Favorites3.db") {}

bool ZodeRIMyFavorites::keep(const Record &video, bool isFavorite)
{
    return isFavorited(video->key()) == isFavorite || saveChange([&] {
        if (!isFavorite)
            return removeFavorite(video->key());
        if (!isPresent(video->videoId))
            return;
        video->favoriteTime = QString::number(Clock::now(), 'f', 6);
        addFavorite(video);
    });
}

ZodeRIPlayRecords &ZodeRIPlayRecords::singleton()
{
    static ZodeRIPlayRecords store;
    return store;
}

ZodeRIMyFavorites &ZodeRIMyFavorites::singleton()
{
    static ZodeRIMyFavorites store;
    return store;
}

namespace {
// The file's dictionary. Its keys and values lie side by side, since a plain map would lose their order.
struct WatchedTimes : Archivable
{
    QVariantList keys, objects;
    QByteArray archiveName() const override { return "WatchedTimes"; }
    QVariantMap encoded() const override { return {{QStringLiteral("keys"), keys}, {QStringLiteral("objects"), objects}}; }
    void decode(const QVariantMap &fields) override
    {
        keys = fields.value(QStringLiteral("keys")).toList();
        objects = fields.value(QStringLiteral("objects")).toList();
    }
};
const bool isRegistered = (Archive::registerClass("WatchedTimes", [] { return ArchivablePtr(std::make_shared<WatchedTimes>()); }), true);
}

ZodeRIWatchedStartTimes::ZodeRIWatchedStartTimes() : m_filePath(localStorePath("Watched.db"))
{
    if (const auto stored = record<WatchedTimes>(readLocalStore(m_filePath)))
        for (qsizetype i = 0; i < std::min(stored->keys.size(), stored->objects.size()); ++i)
            m_watcheds.emplaceBack(text(stored->keys[i]), number(stored->objects[i]));
}

ZodeRIWatchedStartTimes &ZodeRIWatchedStartTimes::singleton()
{
    static ZodeRIWatchedStartTimes store;
    return store;
}

void ZodeRIWatchedStartTimes::setWatched(const QVariant &videoId, double startTime)
{
    const QString key = text(videoId);
    if (key.isEmpty())
        return;
    m_watcheds.removeIf([&](const auto &watched) { return watched.first == key; });
    m_watcheds.emplaceBack(key, startTime);
    save();
}

double ZodeRIWatchedStartTimes::startTimeForVideoId(const QVariant &videoId) const
{
    const auto found = std::ranges::find(m_watcheds, text(videoId), &std::pair<QString, double>::first);
    return found == m_watcheds.end() ? 0 : found->second;
}

bool ZodeRIWatchedStartTimes::save()
{
    m_watcheds = m_watcheds.last(std::min(mostLocalRecords, m_watcheds.size()));
    const auto all = std::make_shared<WatchedTimes>();
    for (const auto &[videoId, seconds] : std::as_const(m_watcheds))
        all->keys << videoId, all->objects << seconds;
    return Archive::write(m_filePath, QVariant::fromValue(ArchivablePtr(all)));
}
