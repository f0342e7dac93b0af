#include "BaseKit/DataDiskCache.h"
#include "BaseKit/FilePathHelper.h"
#include "platform/Archive.h"
#include "platform/Clock.h"
#include "platform/Folders.h"
#include "platform/Log.h"
#include <QDir>
#include <QHash>
#include <mutex>

// A path that begins with "/" counts from there, too.
static QString below(const QString &folder, const QString &relativePath) { return QDir::cleanPath(folder + u'/' + relativePath); }

QString DataDiskCache::cachePathForKeyPath(const QString &relativePath) { return below(Folders::caches(), relativePath); }

QString DataDiskCache::documentPathForKeyPath(const QString &relativePath) { return below(Folders::documents(), relativePath); }

static DataDiskCache::Ptr instance(const QString &relativePath, QString (*fullPath)(const QString &))
{
    static std::mutex lock;
    static QHash<QString, DataDiskCache::Ptr> made;
    std::lock_guard guard(lock);
    if (const DataDiskCache::Ptr known = made.value(relativePath))
        return known;
    const QString path = fullPath(relativePath);
    if (QFileInfo::exists(path) ? !QFileInfo(path).isDir() : !QDir().mkpath(path)) {
        if (!QFileInfo::exists(path))
            Log::console(QStringLiteral("Create folder failed %1").arg(path));
        return nullptr;
    }
    return made[relativePath] = std::make_shared<DataDiskCache>(path);
}

DataDiskCache::Ptr DataDiskCache::cacheWithKeyPath(const QString &relativePath) { return instance(relativePath, &cachePathForKeyPath); }

DataDiskCache::Ptr DataDiskCache::documentWithKeyPath(const QString &relativePath)
{
    return instance(relativePath, &documentPathForKeyPath);
}

QStringList DataDiskCache::getFilenamelistFromDirPath(const QString &folder)
{
    if (folder.isEmpty())                               // it would be the working folder
        return {};
    QStringList paths;
    for (const QFileInfo &file : QDir(folder).entryInfoList(QDir::Files | QDir::Hidden | QDir::NoSymLinks, QDir::Name))
        paths << file.filePath();
    return paths;
}

QDateTime DataDiskCache::getModificationDateOfFile(const QString &path)
{
    const QDateTime date = QFileInfo(path).lastModified();
    if (!date.isValid())
        Log::console(QStringLiteral("getModificationDateOfFile : no such file %1").arg(path));
    return date;
}

void DataDiskCache::moveFile(const QString &name)
{
    const QString destination = documentPathForKeyPath(name);
    QFile::rename(cachePathForKeyPath(name), destination);
    FilePathHelper::addSkipBackupAttributeToItemAtURL(QUrl::fromLocalFile(destination));
}

QString DataDiskCache::pathForKey(const QString &key) const
{
    const QString folder = QDir::cleanPath(path), full = QDir::cleanPath(folder + u'/' + key);
    const bool inside = full == folder || full.startsWith(folder + u'/');
    return inside && !folder.isEmpty() ? full : QString();
}

QByteArray DataDiskCache::dataForKey(const QString &key) const
{
    QFile file(pathForKey(key));
    if (!QFileInfo(file).isFile() || !file.open(QIODevice::ReadOnly))
        return {};
    const QByteArray data = file.readAll();
    return data.isNull() ? QByteArray("") : data;
}

void DataDiskCache::cacheData(const QString &key, const QByteArray &data, bool overwrite) const
{
    const QString file = pathForKey(key);
    if (file.isEmpty() || QFileInfo(file).isDir())
        return;
    if (!QFileInfo::exists(file)) {
        Archive::writeFile(file, data);
        return;
    }
    QFile handle(file);
    if (overwrite || !handle.open(QIODevice::Append))
        Archive::writeFile(file, data);
    else
        handle.write(data);
    FilePathHelper::addSkipBackupAttributeToItemAtURL(QUrl::fromLocalFile(file));
}

bool DataDiskCache::removeCacheForKey(const QString &key) const
{
    const QString file = pathForKey(key);
    return !file.isEmpty() && (!QFileInfo::exists(file) || (!QFileInfo(file).isDir() && QFile::remove(file)));
}

void DataDiskCache::clearCacheWithExpiredTime(double seconds) const
{
    for (const QString &name : getFilenamelistFromDirPath(path)) {
        const QDateTime changed = getModificationDateOfFile(name);
        if (!changed.isValid() || double(changed.toMSecsSinceEpoch()) / 1000 - Clock::now() >= seconds)
            continue;
        QFile file(name);
        Log::console(QStringLiteral("clearCacheWithExpiredTime remove expired file = %1 ").arg(name)
                     + (file.remove() ? QStringLiteral("successfully.") : QStringLiteral("failed.error=") + file.errorString()));
    }
}
