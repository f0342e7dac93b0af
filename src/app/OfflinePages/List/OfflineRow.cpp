/*
 * Works out the texts, icons and flags of a row from its records each time they are read, so a
 * repaint is enough to show progress. Most answers go through `fileModel()`, which is null for the
 * summary; each method therefore rules the summary out before it looks into the record. Where
 * several conditions can hold at once, the order of the tests decides what is shown.
 */
#include "OfflinePages/List/OfflineRow.h"
#include "BaseKit/FilePathHelper.h"
#include "BaseKit/HumanInterval.h"
#include "DownloadModel/DownloadModel.h"
#include "OfflinePages/List/FinishedVideos.h"

static double megabytesOfDownload(const FileModel &record) { return double(integer(record.fileSize)) / 1024 / 1024; }
static QString downloadSizeText(const FileModel &record)
{
    return integer(record.fileSize) > 0 ? QString::asprintf("%.2fM", megabytesOfDownload(record)) : QStringLiteral("未知大小");
}

static QString downloadSpeedText(const FileModelPtr &record)
{
    // A missing record and an empty speed both read as zero speed.
    return record && !text(record->downLoadSpeed).isEmpty() ? text(record->downLoadSpeed) : QStringLiteral("0K/s");
}

static QString downloadWatchedText(const FileModel &record)
{
    const QString size = QString::asprintf("%.1fM/", megabytesOfDownload(record));
    if (!flag(record.dotShowed))
        return size + "未看";
    const double watched = number(record.playbackTime), total = number(record.totalTime);
    // 90 seconds watched of 600 give 01:30 and 15%. An unknown total gives 0% instead of a
    // division by zero.
    return QStringLiteral("%1观看至%2(%3%)").arg(size, OfflineRow::getPlaybackTime(integer(watched)),
                                              QString::number(total > 0 ? integer(watched * 100 / total) : 0));
}

QList<OfflineRow> OfflineRow::each(CellType type, const QList<FileModelPtr> &records)
{
    QList<OfflineRow> rows;
    for (const FileModelPtr &record : records)
        rows << OfflineRow{type, record->key(), {record}};
    return rows;
}

// A collection shows its latest episode.
FileModelPtr OfflineRow::fileModel() const
{
    if (records.isEmpty())
        return {};
    // Numbered episodes ascend, so the latest is at the end; other collections have the newest
    // first. For a single record both are the same.
    return FinishedVideos::hasNumberedEpisodes(*records.first()) ? records.last() : records.first();
}

bool OfflineRow::isWaveMoving() const { return isSummary() && !DownloadModel::sharedModel().isAllStop(); }

QString OfflineRow::titleLabel() const
{
    return isSummary() ? QStringLiteral("正在缓存") : cellType == Collection ? text(fileModel()->collectionName) : fileModel()->shortName();
}

bool OfflineRow::isFailed() const
{
    // `leadsOn()` must come first, as the summary has no record to look into. A finished video
    // also fails when its file is no longer on the disk, which is looked up at each call.
    return !leadsOn() && (flag(fileModel()->error) || (cellType == Finished && !FilePathHelper::isExistFile(text(fileModel()->targetPath))));
}

QString OfflineRow::subTitleLabel() const
{
    switch (cellType) {
    case Summary: {
        const DownloadList &list = DownloadList::singleton();
        return QStringLiteral("%1个任务[%2]").arg(list.count()).arg(isWaveMoving() ? downloadSpeedText(list.getDownloadingModel()) : "已暂停");
    }
    case Collection:
        return QStringLiteral("%1个视频").arg(records.size());
    case Finished:
        return isFailed() ? QStringLiteral("文件异常") : downloadWatchedText(*fileModel());
    case Unfinished:
        break;
    }
    // Running is tested before failed, so a row that is running shows its size even if an error is
    // set. A record just added shows nothing yet.
    return isRunning() ? downloadSizeText(*fileModel()) : isFailed() ? "缓存失败" : isIn(FileModel::JustAdded) ? "" : "队列中";
}

bool OfflineRow::blueCircle() const
{
    // The summary holds no records and so never has the circle. In a collection one unwatched
    // video is enough.
    return !isUnfinished() && std::ranges::any_of(records, [](const FileModelPtr &record) { return !flag(record->dotShowed); });
}

QString OfflineRow::downloadingStatusImageView() const
{
    return isRunning() ? "cache-process-white-icon" : isIn(FileModel::Queued) ? "cache-waiting-white-icon"
         : isIn(FileModel::Paused) ? "cache-pause-white-icon" : isFailed() ? "cache-retry-icon" : "";
}

QString OfflineRow::downloadingStatusLabel() const
{
    return isRunning() ? text(fileModel()->downLoadSpeed) : isIn(FileModel::Queued) ? "等待"
         : isIn(FileModel::Paused) ? "暂停" : isFailed() ? "点击重试" : "";
}

QString OfflineRow::getPlaybackTime(qint64 seconds)
{
    // 3599 seconds still use the short form; from 3600 on the hours are shown.
    return seconds < 3600 ? timeformatFromSeconds(seconds) : stringFromTimeInterval(double(seconds));
}

QString OfflineRow::olderTitleLabel() const
{
    // A name of four characters or fewer has no room for more than an extension, and gives no
    // title.
    return !isSummary() && text(fileModel()->fileName).size() > 4 ? fileModel()->shortName() : QString();
}

QString OfflineRow::sizeLabel() const
{
    const FileModelPtr record = fileModel();
    const double size = record ? number(record->fileSize) : 0, received = record ? number(record->fileReceivedSize) : 0;
    // 25 received of 100 give 25%. Before the first byte arrives, the plain size below is shown.
    if (isRunning() && received > 0)
        return QStringLiteral("%1 (已缓存 %2%,%3)").arg(downloadSizeText(*record), QString::number(size > 0 ? integer(received * 100 / size) : 0),
                                                     downloadSpeedText(record));
    // The size test has to stay first: without a record the size is 0, and the row returns before
    // `*record` is read.
    return size <= 0 ? "未知大小" : isSizeLabelRed() ? "文件异常" : downloadSizeText(*record);
}

int OfflineRow::maskState() const
{
    // Downloading wins if both flags are set, and neither of them means paused.
    return !isUnfinished() ? 0 : flag(fileModel()->isDownloading) ? 3 : flag(fileModel()->willDownloading) ? 1 : 2;
}

#include "moc_OfflineRow.cpp"
