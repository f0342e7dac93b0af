/*
 * Helpers around downloads: short dates, folders below Documents, a listing of what lies in them,
 * progress and the network rule. The folder methods all go through getTargetPathWithBasepath(),
 * which makes the folder before it returns the path. The listing builds its records from the disk
 * alone, so they carry a name, a path and a size text and nothing else.
 */
#include "DownloadModel/utils/DownloadUtils.h"
#include "BaseKit/FilePathHelper.h"
#include "BaseKit/FileSizeUtils.h"
#include "DownloadModel/FileModel.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "ServiceApi/ApplicationConfig.h"
#include "platform/Log.h"
#include <QDir>

static const QString downloadTimeFormat = QStringLiteral("MM-dd HH:mm:ss");

QString DownloadUtils::dateToString(const QDateTime &date) { return date.toLocalTime().toString(downloadTimeFormat); }

QDateTime DownloadUtils::makeDate(const QString &text)
{
    // 2000 is a leap year, so "02-29 10:00:00" parses too. The result keeps that year, and text in
    // another form gives an invalid date.
    const QDateTime date = QDateTime::fromString("2000-" + text, "yyyy-" + downloadTimeFormat);    // a year that has every day
    LogDebug("", date.toString(Qt::ISODate));
    return date;
}

QString DownloadUtils::getTargetPathWithBasepath(const QString &base, const QString &sub)
{
    const QString path = FilePathHelper::getDocumentPath() + u'/' + base + u'/' + sub;
    QDir().mkpath(path);
    return path;
}

QStringList DownloadUtils::getTargetFloderPathWithBasepath(const QString &base, const QStringList &subs)
{
    QStringList paths;
    for (const QString &sub : subs)
        paths << getTargetPathWithBasepath(base, sub);
    return paths;
}

QString DownloadUtils::getTempFolderPathWithBasepath(const QString &base) { return getTargetPathWithBasepath(base, QStringLiteral("Temp")); }

QList<FileModelPtr> DownloadUtils::getAllFinishFilesListWithPatharr(const QStringList &folders)
{
    QList<FileModelPtr> found;
    for (const QString &folder : folders) {
        // Subfolders and hidden entries get a record as well; a folder that doesn't exist adds
        // none.
        for (const QString &name : QDir(folder).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot)) {
            const auto record = found.emplaceBack(std::make_shared<FileModel>());
            const QString path = folder + u'/' + name;
            record->fileName = name;
            record->targetPath = path;
            record->fileSize = FilePathHelper::getFileSizeString(QString::number(FileSizeUtils::fileSizeAtPath(path)));
        }
    }
    return found;
}

double DownloadUtils::getProgress(float totalSize, float currentSize)
{
    // 50 of 200 gives 0.25 and 200 of 200 gives 0.99999. A total of 0 or less gives 0 instead of a
    // division by it.
    return totalSize > 0 ? std::min(double(currentSize) / totalSize, 0.99999) : 0;
}

bool YRCommUties::nonWifiDownloadEnable()
{
    return ApplicationConfig::singleton().isNonWifiDownload || RIVONetworkManager::shareInstance()->isWifi();
}
