#pragma once
#include "DownloadModel/DownloadDelegates.h"
#include "DownloadModel/DownloadLists.h"
#include "platform/Error.h"
#include "platform/RunLoop.h"
#include <QElapsedTimer>

// What the chooser knows of an episode that is to be downloaded.
struct DownloadOrder
{
    QString url = {};
    QVariant videoDomains = {};                         // a list; with one, `url` is a path below each
    QString filename = {}, fileId = {};
    int fileDefine = 0;
    QString fileimage = {};
    QVariant collectionId = {}, collectionName = {}, collectionImage = {}, rootId = {}, typeId = {}, selectName = {}, selectIndex = {};
};

// All about downloads but the way their bytes travel: the folders, which record's turn it is, stopping, deleting,
// finishing, failing and the reports. Main thread.
class BaseFilesDownManage : public QObject
{
public:
    BaseFilesDownManage();                              // mends what an earlier run has left

    QString basepath = QStringLiteral("DownLoad"), TargetSubPath = QStringLiteral("Movie");
    FileModelPtr fileInfo;                              // of the last add
    Weak<DownloadDelegate> downloadDelegate;
    Weak<DownloadConfigDelegate> configDelegate;
    // An alert with one button; filled by the pages.
    static inline std::function<void(const QString &message, const QString &button, int tag, std::function<void(int index)> clicked)>
        showAlert;

    bool downFileUrl(const DownloadOrder &order);       // false: there is one with this key
    bool downFileUrlWithCategoryId(const DownloadOrder &order, const QString &categoryId);      // it holds for later ones, too
    bool isExist(const QString &key) const;
    bool isAllStop() const;

    void startLoad();                                   // one record runs, and the others know that they don't
    void changeRequestStatus(const FileModelPtr &record);       // the viewer's tap: pauses or resumes
    void retryDownload(const FileModelPtr &record);     // the same on a failed one
    void startAllRquests();
    void stopAllRquests();
    virtual void beginRequest(const FileModelPtr &, bool /*isBeginDown*/) {}   // starts or keeps its transfer, or stops it

    void deleteRequest(const FileModelPtr &record, bool isAutoStartNext = true);
    void deleteFinishFile(const FileModelPtr &record);  // doesn't save
    void saveFinishedFile();                            // both lists, now

    void updateAllowDownloadStatus();
    bool ensureDownloadIsAllowed();                     // the same, and tells the viewer when it isn't
    void setAllowCellNetworkDownload(bool allowed);
    void networkChange();                               // follows the network from now on

    // Folders (DownloadRecovery.cpp)
    void loadFiles();
    void loadFinishedfiles();
    FileModelPtr getTempfile(const QString &descriptorPath) const;
    void delFile(const QString &folder, bool isFinished);

    // Reports (DownloadReports.cpp)
    struct Quality { QString event = {}, status = {}, url = {}, errorCode = {}, level = {}, reciveCount = {}, ex = {}; };
    void postDownloadWithEvent(const Quality &quality, const FileModelPtr &record);
    void postDownloadErrorWithFileModel(const FileModelPtr &record, const QString &url, const QString &error, const QString &type,
                                        const QString &ex = {});

protected:
    virtual void stopTransfer() {}                      // the one in progress; its bytes stay
    virtual void dropTransfer(const FileModelPtr &) {}  // the record's, with the bytes that aren't at its `tempPath`
    virtual void applicationWillResignActive() {}
    virtual void applicationDidBecomeActive() { startLoadAfter(2); }
    virtual void reachabilityChanged();
    virtual double delayAfterNetworkChange() const { return 2; }
    virtual void alertViewClickedButtonAtIndex(int /*tag*/, int /*index*/) {}
    virtual void presentNotificationForDownload(const FileModelPtr &record);    // the red dot

    void startLoadAfter(double seconds);
    void saveSoon();                                    // the same, once for all that this turn changes
    // All that follows a try without the whole file. The bytes stay: the next one checks that the file is the same.
    struct Try { QString host = {}; bool hasBroughtNewBytes = false, mayBeRepeatedElsewhere = false; };
    void tryFailed(const FileModelPtr &record, const Error &error, const Try &failed);
    // Some tries have been in vain since the last new bytes: further ones like them aren't reported.
    bool isOutageKnown() const { return m_pause > 3; }
    void noteAsBegun(const FileModelPtr &record);       // the queue goes on from here
    void updateCellProgress(const FileModelPtr &record);
    void beginMeasuring(const FileModelPtr &record);    // at a transfer's first bytes
    double speedOf(const FileModel &record) const;      // kilobytes a second since then
    void finishDownload(const FileModelPtr &record, qint64 size);      // its file lies at `targetPath`
    void failDownload(const FileModelPtr &record);
    void postNotice(const QString &name, const FileModelPtr &record, const QString &errorType = {});

    // While something is on its way that ends in the record's transfer, nothing else starts one.
    bool isWaiting(const FileModel &record) const { return m_waits.contains(record.key()); }
    void stopWaiting(const FileModel &record) { m_waits.remove(record.key()); }
    void stopAllWaiting() { m_waits.clear(); }
    Call waitThen(const FileModelPtr &record, Call then);       // `then`, unless the record was stopped meanwhile

    QString tempFolder() const;                         // of what isn't finished
    void sweepPartialFiles(const std::function<QString(const FileModel &)> &partialFileOf) const;      // all but these
    static constexpr int cellularAlertTag = 101;
    bool isWifi = false, allowCellNetworkDownload = false, allowDownload = true;
    qint64 currentDownloadIndex = 0;

private:
    QString targetFolder() const;
    static bool isElsewhere(const QString &folder);     // though its path is in Documents
    void setPaths(FileModel &record, const QString &name) const;
    QString freeFileName(const QString &title) const;
    void moveFile(const QString &name);
    void importLegacyList();
    void finishInterruptedMoves();
    void moveToFinished(const FileModelPtr &record, qint64 size);
    void passTurn(const FileModelPtr &record);
    double nextPause();                                 // a few seconds at first

    QString m_categoryId;
    QElapsedTimer m_sinceFirstBytes;
    qint64 m_lastReceivedBytes = 0;
    double m_pause = 0;                                 // before the last try without new bytes, in seconds
    QHash<QString, quint64> m_waits;                    // by key; the number tells a wait from an earlier one
    quint64 m_lastWait = 0;
};
