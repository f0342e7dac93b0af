#pragma once
#include "platform/Archive.h"
#include <QHash>
#include <QObject>
#include <mutex>

// The last known replies, so that a page shows something at once, and a few documents under names of their own.
// Keys are request addresses or such names. One file a key; everything here may be called from any thread.
// Each load makes a fresh object: what its reader does to it doesn't reach the next one.
class JsonDataCache
{
public:
    static JsonDataCache &singleton();                  // "JSONCache"
    explicit JsonDataCache(const QString &name);

    const QString name;
    const QString cachePath;                            // the folder

    bool saveData(const QVariant &data, const QString &key);               // false: in memory only, it can't be archived
    QVariant loadFromDiskWithKey(const QString &key, QByteArray *archive = nullptr);   // invalid when there is none
    bool needUpdateCacheWithData(const QVariant &data, const QString &key);    // whether the file is missing or differs
    void removeFromDiskWithKey(const QString &key);

    // The same for who has made the archive already.
    bool needUpdateCacheWithArchive(const QByteArray &archive, const QString &key);
    void saveArchive(const QByteArray &archive, const QString &key);

    static QString convertCacheKey(const QString &key); // without what changes from request to request or is secret
    QString cachePathForKey(const QString &normalisedKey) const;

    void clearMemory();
    void clearDisk();
    void clear();
    void cleanDisk();                                   // files older than 7 days
    qint64 cacheSize() const;                           // bytes
    static void clean();                                // the shared cache, memory and disk

private:
    struct Kept { QByteArray archive; QVariant object; };   // the object only where it has no archive
    Kept kept(const QString &key);

    mutable std::recursive_mutex m_lock;
    QHash<QString, Kept> m_memory;
    QObject m_observer;
};
