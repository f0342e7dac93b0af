#pragma once
#include "DownloadModel/FileModel.h"
#include "platform/Weak.h"

// What the engine asks of the application.
class DownloadConfigDelegate : public Delegate
{
public:
    virtual bool getIPv6Download() = 0;
    virtual bool getNonWifiDownload() = 0;
    virtual void saveNonWifiDownload(bool allowed) = 0;
    virtual void sessionDidFinishEvents() = 0;
    virtual void addRedView() = 0;                      // on the downloads' tab
};

// The page that shows the downloads just now. Called on the main thread.
class DownloadDelegate : public Delegate
{
public:
    virtual void startDownload(const FileModelPtr &) {}
    virtual void updateCellProgress(const FileModelPtr &) {}
    virtual void finishedDownload(const FileModelPtr &) {}
    virtual void failedDownload() {}
    virtual void clickDownload(const FileModelPtr &) {} // it was added
    virtual void deleteDownload() {}
    virtual void allowNextRequest() {}
};

// Posted by the manager, with the record under "fileInfo".
inline const QString downloadBeginNotification = QStringLiteral("DownloadManagerNotificationDownloadBegin");
inline const QString downloadSuccessNotification = QStringLiteral("DownloadManagerNotificationDownloadSuccess");
inline const QString downloadFailedNotification = QStringLiteral("DownloadManagerNotificationDownloadFailed");
inline const QString notEnoughDiskSizeNotification = QStringLiteral("DownloadManagerNotificationNotEnoughDiskSize");
inline FileModelPtr fileInfoOf(const QVariantMap &userInfo) { return record<FileModel>(userInfo.value(QStringLiteral("fileInfo"))); }
