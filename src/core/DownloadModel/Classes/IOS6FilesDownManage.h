#pragma once
#include "DownloadModel/Classes/BaseFilesDownManage.h"
#include "platform/DownloadRequest.h"

// The manager of systems before 7, which have no sessions: one request at a time, into the record's `tempPath`, and
// only while the application is active.
class IOS6FilesDownManage : public BaseFilesDownManage
{
public:
    IOS6FilesDownManage() { sweepPartialFiles([](const FileModel &record) { return text(record.tempPath); }); }
    static IOS6FilesDownManage &sharedInstance();

    void beginRequest(const FileModelPtr &record, bool isBeginDown) override;

protected:
    void stopTransfer() override;
    void dropTransfer(const FileModelPtr &record) override;
    void applicationWillResignActive() override { stopTransfer(); }
    void alertViewClickedButtonAtIndex(int tag, int index) override;

private:
    struct Download
    {
        FileModelPtr record;
        QString url;
    };
    void start(const Download &download);

    void didReceiveResponseHeaders(const Download &download, const HttpResponse &response, qint64 offset, qint64 total);
    void didReceiveBytes(const FileModelPtr &record, qint64 length);
    void requestFinished(const Download &download, int status, bool bringsTheFile);
    void requestFailed(const Download &download, int status, const Error &error);
    static void recordFailure(const Download &download, const QString &number, const QString &message);

    std::unique_ptr<DownloadRequest> currentDownload;   // never one that has ended
    QString m_currentKey;                               // of its record
};
