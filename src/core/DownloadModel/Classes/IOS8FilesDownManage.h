#pragma once
#include "DownloadModel/Classes/BaseFilesDownManage.h"
#include "platform/DownloadSession.h"

// Downloads through a background session: a task for the record that runs, its address from a dispatcher, other
// nodes after an error. A paused record keeps resume data. The session's events are in DownloadSessionEvents.cpp.
class IOS8FilesDownManage : public BaseFilesDownManage, private DownloadSessionDelegate
{
public:
    static IOS8FilesDownManage &sharedInstance() { return sharedWithSession<IOS8FilesDownManage>(); }
    void backgroundSession();                           // once, after it is made

    void beginRequest(const FileModelPtr &record, bool isBeginDown) override;

protected:
    template<typename Manager> static Manager &sharedWithSession()
    {
        static Manager *const one = [] {
            auto *const made = new Manager;
            made->backgroundSession();
            return made;
        }();
        return *one;
    }

    void stopTransfer() override;
    void dropTransfer(const FileModelPtr &record) override;
    void applicationDidBecomeActive() override {}
    void presentNotificationForDownload(const FileModelPtr &record) override;

    // What a manager for another version of the system may do otherwise.
    virtual int maximumConnectionsPerHost() const { return 1; }
    virtual void pauseTask(const DownloadTaskPtr &task) { task->cancelByProducingResumeData(); }       // a running one
    virtual bool isValidResumeData(const QByteArray &data, const FileModelPtr &) { return !data.isEmpty(); }
    virtual bool usesIPv6() const;
    virtual void didReceiveFirstBytes(const FileModelPtr &record) { record->failedHosts.clear(); }
    virtual QString progressLineFormat() const { return QStringLiteral("%1, --%2, %3, %4"); }
    virtual Try smallFile(const DownloadTask &task) const;      // what may follow one
    // A task has ended, with or without resume data. true: the download goes on, and nothing more is done about the error.
    virtual bool takeResumeData(const FileModelPtr &record, const DownloadTask &task, const Error &error, const QByteArray &data);
    virtual QString unsizedErrorExtra(const FileModel &record) const;

    DownloadTaskPtr taskOf(const FileModel &record) const { return downloadArray.value(record.key()); }
    void startTask(const DownloadTaskPtr &task);
    void addNewTask(const FileModelPtr &record);        // once a dispatcher has named a node; bytes of the same film stay
    static void logTask(const DownloadTask &task);

    std::unique_ptr<DownloadSession> sessionManager;
    QHash<QString, DownloadTaskPtr> downloadArray;      // by their records' keys, until they have completed

private:
    bool resumeFromData(const FileModelPtr &record);
    void dispatch(const FileModelPtr &record, int attempt, bool isAnswered);    // by an earlier one
    void dispatched(const FileModelPtr &record, int attempt, bool isAnswered, const QString &url, const QString &stream);

    void didResumeAtOffset(const DownloadTaskPtr &task, qint64 offset) override;
    void didWriteData(const DownloadTaskPtr &task, qint64 bytesWritten) override;
    void didFinishDownloadingToURL(const DownloadTaskPtr &task, const QString &location) override;
    void didCompleteWithError(const DownloadTaskPtr &task, const Error &error, const QByteArray &resumeData) override;
    void didFinishEventsForBackgroundURLSession() override;
    void reportFirstBytes(const FileModelPtr &record, const DownloadTask &task);
    void reportError(const FileModelPtr &record, const DownloadTask &task, const Error &error);
};
