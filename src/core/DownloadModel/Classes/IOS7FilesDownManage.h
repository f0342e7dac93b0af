#pragma once
#include "DownloadModel/Classes/IOS8FilesDownManage.h"

// The session manager of systems 7.x. A paused download is a suspended task, and resume data are used at once or never.
class IOS7FilesDownManage : public IOS8FilesDownManage
{
public:
    static IOS7FilesDownManage &sharedInstance() { return sharedWithSession<IOS7FilesDownManage>(); }

    void beginRequest(const FileModelPtr &record, bool isBeginDown) override;
    bool isValidResumeData(const QByteArray &data, const FileModelPtr &record) override;

protected:
    int maximumConnectionsPerHost() const override { return 100; }
    double delayAfterNetworkChange() const override { return 3; }
    void pauseTask(const DownloadTaskPtr &task) override { task->suspend(); }
    bool usesIPv6() const override { return false; }
    void didReceiveFirstBytes(const FileModelPtr &) override {}
    QString progressLineFormat() const override { return QStringLiteral("%1,--%2,%3,%4"); }
    Try smallFile(const DownloadTask &) const override { return {.mayBeRepeatedElsewhere = true}; }
    bool takeResumeData(const FileModelPtr &record, const DownloadTask &task, const Error &error, const QByteArray &data) override;
    QString unsizedErrorExtra(const FileModel &) const override { return {}; }
};
