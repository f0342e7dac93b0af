#include "DownloadModel/DownloadLists.h"
#include "BaseKit/DataDiskCache.h"
#include "DownloadModel/utils/DownloadFiles.h"
#include <QFileInfo>
#include <QRandomGenerator>
#include <QSet>

void DownloadRecords::removeAtIndex(int index)
{
    LocalRecords::removeAtIndex(index);
    changed();
}

void DownloadRecords::clear()
{
    LocalRecords::clear();
    changed();
}

bool DownloadRecords::save()
{
    const int before = count();
    const bool isSaved = LocalRecords::save();
    if (count() != before)
        changed();
    return isSaved;
}

void DownloadRecords::addRecord(const FileModelPtr &record)
{
    if (!record)
        return;
    add(record, IsReplaced);
    changed();
}

void DownloadRecords::removeRecord(const QString &key)
{
    if (!contains(key))
        return;
    removeObjectForKey(key);
    changed();
}

DownloadList &DownloadList::singleton()
{
    static auto *const one = new DownloadList;
    return *one;
}

DownloadList::DownloadList() : DownloadRecords("download.db", OldestFirst, &DownloadChanges::downloadListChanged) {}

FileModelPtr DownloadList::getDownloadingModel() const
{
    for (const FileModelPtr &record : array())
        if (record->state() == FileModel::Running)
            return record;
    return {};
}

FinishList &FinishList::singleton()
{
    static auto *const one = new FinishList;
    return *one;
}

FinishList::FinishList() : DownloadRecords("finish.db", NewestFirst, &DownloadChanges::finishListChanged)
{
    adoptVideos();
}

void FinishList::adoptVideos()
{
    QSet<QString> known;
    for (const FileModelPtr &record : array())
        known << storedName(*record);
    for (const QString &path : DataDiskCache::getFilenamelistFromDirPath(DataDiskCache::documentPathForKeyPath("DownLoad/Movie"))) {
        const QString name = path.section(u'/', -1);
        if (known.contains(name))
            continue;
        const auto record = std::make_shared<FileModel>();
        record->fileName = name;
        record->targetPath = path;
        record->fileSize = QString::number(QFileInfo(path).size());
        record->fileID = unusedKey();
        addAsOldest(record);
    }
}

void FinishList::replaceFinishData(const FileModelPtr &record)
{
    if (record && replace(record))
        changed();
}

FileModelPtr FinishList::adoptedRecordOf(const QString &name) const
{
    for (const FileModelPtr &record : array())
        if (!flag(record->isFinished) && !isPresent(record->fileURL) && storedName(*record) == name)
            return record;
    return {};
}

QString FinishList::unusedKey() const
{
    for (;;)
        if (const QString key = QString::number(QRandomGenerator::global()->bounded(100000000, 200000001)); !contains(key))
            return key;
}
