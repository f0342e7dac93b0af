#include "DownloadModel/Classes/BaseFilesDownManage.h"
#include "BaseKit/DataDiskCache.h"
#include "BaseKit/Digest.h"
#include "BaseKit/FilePathHelper.h"
#include "BaseKit/FileSizeUtils.h"
#include "DownloadModel/utils/DownloadFiles.h"
#include "DownloadModel/utils/DownloadUtils.h"
#include "platform/Bundle.h"
#include "platform/Device.h"
#include "platform/FileTransfer.h"
#include <QDirIterator>
#include <QSet>
#include <QStorageInfo>

// Where the files lie, and what a start does about those that earlier runs and versions have left.

QString BaseFilesDownManage::targetFolder() const { return DownloadUtils::getTargetPathWithBasepath(basepath, TargetSubPath); }

// Beside the videos, whose folder may lie on another disk, where other installations keep theirs, too.
QString BaseFilesDownManage::tempFolder() const
{
    return targetFolder() + QStringLiteral("/.zoderi-") + md5StringFromString(Device::installationId()).first(8);
}

// Behind a link, or on a disk of its own: it may be away, and other people's videos may lie there.
bool BaseFilesDownManage::isElsewhere(const QString &folder)
{
    const QString documents = FilePathHelper::getDocumentPath();
    return QFileInfo(folder).canonicalFilePath() != QFileInfo(documents).canonicalFilePath() + folder.sliced(documents.size())
        || QStorageInfo(folder) != QStorageInfo(documents);
}

void BaseFilesDownManage::setPaths(FileModel &record, const QString &name) const
{
    record.targetPath = name.isEmpty() ? QString() : targetFolder() + u'/' + name;
    record.tempPath = name.isEmpty() ? QString() : tempFolder() + u'/' + name;
}

QString BaseFilesDownManage::freeFileName(const QString &title) const
{
    QSet<QString> taken;
    for (const FileModelPtr &record : DownloadList::singleton().array() + FinishList::singleton().array())
        taken << storedName(*record);
    const QDir folder(targetFolder());
    for (int copy = 1;; ++copy)
        if (const QString name = safeFileName(title, copy); !taken.contains(name) && !folder.exists(name))
            return name;
}

void BaseFilesDownManage::moveFile(const QString &name)
{
    if (QFileInfo::exists(DataDiskCache::cachePathForKeyPath(name)))
        DataDiskCache::moveFile(name);
    if (isElsewhere(targetFolder()))
        return;
    const QString earlier = DownloadUtils::getTempFolderPathWithBasepath(basepath);            // where an earlier version kept them
    if (!placeFile(earlier, tempFolder()))
        FilePathHelper::deleteFile(earlier);
}

// What the property lists of earlier versions say of a download.
static FileModelPtr legacyRecord(const QVariantMap &entry)
{
    const auto record = std::make_shared<FileModel>();
    record->fileName = entry.value(QStringLiteral("filename"));
    record->fileType = extensionOf(text(record->fileName));
    record->fileSize = entry.value(QStringLiteral("filesize"));
    record->time = entry.value(QStringLiteral("time"));
    record->fileimage = entry.value(QStringLiteral("fileimage"));
    return record;
}

FileModelPtr BaseFilesDownManage::getTempfile(const QString &descriptorPath) const
{
    const QVariantMap descriptor = Bundle::readPropertyList(descriptorPath);
    const FileModelPtr record = legacyRecord(descriptor);
    record->fileURL = descriptor.value(QStringLiteral("fileurl"));
    setPaths(*record, storedName(*record));
    record->fileReceivedSize = QString::number(FileSizeUtils::fileSizeAtPath(text(record->tempPath)));
    return record;
}

void BaseFilesDownManage::loadFiles()
{
    for (const QFileInfo &descriptor : QDir(tempFolder()).entryInfoList({QStringLiteral("*.plist")}, QDir::Files)) {
        FilePathHelper::deleteFile(text(getTempfile(descriptor.filePath())->tempPath));
        FilePathHelper::deleteFile(descriptor.filePath());
    }
    loadFinishedfiles();
    for (const FileModelPtr &record : DownloadList::singleton().array())
        setPaths(*record, storedName(*record));
    finishInterruptedMoves();
}

void BaseFilesDownManage::loadFinishedfiles()
{
    importLegacyList();
    const QDir folder(targetFolder());
    const bool mayBeAway = isElsewhere(folder.path());
    for (const FileModelPtr &record : FinishList::singleton().array()) {
        const QString name = storedName(*record);
        record->targetPath = name.isEmpty() ? QString() : folder.filePath(name);
        if (!mayBeAway && !QFileInfo(text(record->targetPath)).isFile())
            FinishList::singleton().removeFinishData(record->key());
    }
}

void BaseFilesDownManage::importLegacyList()
{
    QFile file(FilePathHelper::getDocumentPath() + u'/' + basepath + QStringLiteral("/finishPlist.plist"));
    if (!file.open(QIODevice::ReadOnly))
        return;
    FinishList &finished = FinishList::singleton();
    for (const QVariant &entry : Bundle::propertyListFromData(file.readAll()).toList()) {
        const FileModelPtr record = legacyRecord(entry.toMap());
        const FileModelPtr twin = finished.adoptedRecordOf(storedName(*record));
        record->fileID = twin ? twin->key() : finished.unusedKey();
        record->isFinished = true;
        finished.addFinishData(record);
    }
    if (finished.save())
        file.remove();
}

// A file gets its name only when it is whole, and no other download's. If the program was killed before both lists
// knew of it, its record still counts as unfinished, and the file may have been adopted.
void BaseFilesDownManage::finishInterruptedMoves()
{
    FinishList &finished = FinishList::singleton();
    for (const FileModelPtr &record : DownloadList::singleton().array()) {
        if (finished.isFinishData(record->key())) {
            DownloadList::singleton().removeDownloadData(record->key());
        } else if (const FileModelPtr twin = finished.adoptedRecordOf(storedName(*record))) {
            finished.removeFinishData(twin->key());
            moveToFinished(record, FileSizeUtils::fileSizeAtPath(text(record->targetPath)));
        }
    }
}

// Their disk was away when they were deleted, or a manager for another version of the system has left them.
void BaseFilesDownManage::sweepPartialFiles(const std::function<QString(const FileModel &)> &partialFileOf) const
{
    if (DownloadList::singleton().isUnread())
        return;
    QSet<QString> wanted;
    for (const FileModelPtr &record : DownloadList::singleton().array())
        wanted << partialFileOf(*record) << FileTransfer::originPathOf(partialFileOf(*record));
    for (const QString &file : DataDiskCache::getFilenamelistFromDirPath(tempFolder()))
        if (!wanted.contains(file))
            QFile::remove(file);
}

void BaseFilesDownManage::delFile(const QString &folder, bool isFinished)
{
    if (folder.isEmpty())
        return;
    QStringList unknown;
    for (QDirIterator entries(folder, QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot, QDirIterator::Subdirectories); entries.hasNext();) {
        const QFileInfo entry = entries.nextFileInfo();
        if (!(isFinished ? FinishList::singleton().isFinishData(entry.fileName()) : DownloadList::singleton().isDownloadData(entry.fileName())))
            unknown << entry.filePath();
    }
    for (const QString &path : std::as_const(unknown))
        FilePathHelper::deleteFile(path);
}
