/*
 * Ties each store to a fixed file name and one shared instance made on first use. Watched episodes
 * are changed in memory and reach their file only through save.
 */
#include "unused/core/LegacyStores.h"

ZodeRIWathedSerieEpsions::ZodeRIWathedSerieEpsions()
    : m_filePath(localStorePath("WatchedEpsions.db")), m_watcheds(readLocalStore(m_filePath).toStringList())
{
}

ZodeRIWathedSerieEpsions &ZodeRIWathedSerieEpsions::singleton()
{
    static ZodeRIWathedSerieEpsions store;
    return store;
}

void ZodeRIWathedSerieEpsions::addWatched(const QString &episode)
{
    if (!isWatched(episode))
        m_watcheds << episode;
}

bool ZodeRIWathedSerieEpsions::save()
{
    // Cuts the list in memory too, dropping the oldest. The smaller number is taken because last()
    // must not be asked for more than there is.
    m_watcheds = m_watcheds.last(std::min(mostLocalRecords, m_watcheds.size()));
    return Archive::write(m_filePath, QVariantList(m_watcheds.begin(), m_watcheds.end()));
}

PadDownloading::PadDownloading() : LocalRecords("downloading.db") {}
PadDownloaded::PadDownloaded() : PadDownloading("downloaded.db") {}

PadDownloading &PadDownloading::singleton()
{
    static PadDownloading store;
    return store;
}

PadDownloaded &PadDownloaded::singleton()
{
    static PadDownloaded store;
    return store;
}

void PadDownloading::setArrayObject(const QList<RecordPtr> &records)
{
    // Cleared first, so the given records replace the old ones instead of joining them.
    clear();
    for (const RecordPtr &record : records)
        addObject(record);
}
