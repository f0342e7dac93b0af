#pragma once
#include <QDateTime>
#include <QStringList>
#include <memory>

// A folder of small data files by key; and where the folders and files of the stores lie.
class DataDiskCache
{
public:
    using Ptr = std::shared_ptr<DataDiskCache>;

    static QString cachePathForKeyPath(const QString &relativePath);
    static QString documentPathForKeyPath(const QString &relativePath);
    static Ptr cacheWithKeyPath(const QString &relativePath);          // one for each relative path; none when there can't
    static Ptr documentWithKeyPath(const QString &relativePath);       // be a folder. Both share the first one made.
    static QStringList getFilenamelistFromDirPath(const QString &folder);      // full paths; files directly inside only
    static QDateTime getModificationDateOfFile(const QString &path);
    static void moveFile(const QString &name);          // from Caches to Documents

    explicit DataDiskCache(const QString &path) : path(path) {}
    const QString path;

    static QString escapeKey(const QString &key) { return QString(key).replace(u'/', u'_'); }
    QString pathForKey(const QString &key) const;       // empty for a key that leads out of the folder
    QString pathForUrl(const QString &url) const { return pathForKey(escapeKey(url)); }
    QByteArray dataForKey(const QString &key) const;    // null when there is no such file
    void cacheData(const QString &key, const QByteArray &data, bool overwrite) const;  // appends unless it overwrites
    QByteArray cacheForUrl(const QString &url) const { return dataForKey(escapeKey(url)); }
    void cacheDataForUrl(const QString &url, const QByteArray &data, bool overwrite) const { cacheData(escapeKey(url), data, overwrite); }
    bool removeCacheForKey(const QString &key) const;   // true when nothing is there any more
    bool removeCacheForUrl(const QString &url) const { return removeCacheForKey(escapeKey(url)); }
    void clearCacheWithExpiredTime(double seconds) const;      // -N removes what was last changed more than N seconds ago
};
