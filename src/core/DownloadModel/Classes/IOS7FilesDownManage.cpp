#include "DownloadModel/Classes/IOS7FilesDownManage.h"
#include "platform/Bundle.h"
#include "platform/Log.h"
#include <QFileInfo>

void IOS7FilesDownManage::beginRequest(const FileModelPtr &record, bool isBeginDown)
{
    updateCellProgress(record);
    record->isFirstReceived = isBeginDown;
    const DownloadTaskPtr task = taskOf(*record);
    if (task)
        logTask(*task);
    if (!isBeginDown) {
        stopWaiting(*record);
        if (task && task->state() == DownloadTask::Running)
            return pauseTask(task);
        return updateCellProgress(record);
    }
    noteAsBegun(record);
    if (isWaiting(*record))
        return;
    if (task && (task->state() == DownloadTask::Running || task->state() == DownloadTask::Suspended)) {
        record->fileReceivedData.clear();               // a later system's, which this task has outdated
        return task->resume();
    }
    downloadArray.remove(record->key());
    LogDebug("", text(record->fileName) + "--重新开始");
    addNewTask(record);
    updateCellProgress(record);
}

// Deleting a record deletes its `tempPath`, so that is never any file but the record's own.
bool IOS7FilesDownManage::isValidResumeData(const QByteArray &data, const FileModelPtr &record)
{
    const QString path = Bundle::propertyListFromData(data).toMap().value(resumeInfoLocalPathKey).toString();
    if (path != sessionManager->partialFileOf(record->key()))
        return false;
    record->tempPath = path;
    if (QFileInfo::exists(path))
        return true;
    sessionManager->removePartialFile(record->key());
    LogDebug("", "临时文件丢失---" + text(record->fileName));
    return false;
}

bool IOS7FilesDownManage::takeResumeData(const FileModelPtr &record, const DownloadTask &task, const Error &error, const QByteArray &data)
{
    // Without new bytes another task would only end the same way.
    const bool goesOn = !data.isEmpty() && isValidResumeData(data, record) && record->state() == FileModel::Running && task.hasBroughtNewBytes();
    const DownloadTaskPtr next = goesOn ? sessionManager->downloadTaskWithResumeData(data, record->key()) : nullptr;
    if (next)
        startTask(next);
    LogError("Download didCompleteWithError,", QStringLiteral("fileId:%1,error:%2").arg(record->key(), error.description));
    return bool(next);
}
