/*
 * Turns the events of a download session into changes to the records, reports and retries. Each
 * task carries its record's key as its description, and a task whose record has left the
 * DownloadList is mostly ignored. Progress events fill in size and speed; the end of a task either
 * places the file and finishes the record or passes an error to tryFailed. downloadArray holds the
 * current task for each key, and taking a task out of it marks its end as dealt with, so that a
 * later completion event does not handle it twice.
 */
#include "DownloadModel/Classes/IOS8FilesDownManage.h"
#include "BaseKit/FailureRecord.h"
#include "BaseKit/FileSizeUtils.h"
#include "DownloadModel/utils/DownloadFiles.h"
#include "NetworkModel/CDNErrorCode.h"
#include "platform/Device.h"
#include "platform/LocalNotifications.h"
#include "platform/Log.h"
#include "platform/Surroundings.h"

static constexpr qint64 smallestVideo = 102400;         // bytes; less is some server's excuse

static FileModelPtr recordOfTask(const DownloadTask &task) { return DownloadList::singleton().objectAtKey(task.taskDescription); }
// A size on record separates the two kinds of report: without one a failure counts as a failure of
// the first bytes, with one as a download that broke off.
static bool isSized(const FileModel &record) { return integer(record.fileSize) != 0; }
static bool bringsTheFile(const DownloadTask &task) { return task.statusCode() == 200 || task.statusCode() == 206; }
static QString addressOfTask(const DownloadTask &task) { return task.url.toString(QUrl::FullyEncoded); }
static QString responseOfTask(const DownloadTask &task) { return QStringLiteral("%1 %2").arg(QString::number(task.statusCode()), addressOfTask(task)); }

// The report on a task's first bytes, or on their not coming.
static BaseFilesDownManage::Quality qualityOfTask(const FileModel &record, const DownloadTask &task, const QString &errorCode = {},
                                                  const QString &ex = {})
{
    return {"3", errorCode.isEmpty() ? "0" : "-1", addressOfTask(task), errorCode, record.getRetryCount() == 2 ? "1" : "0",
            QString::number(task.countOfBytesExpectedToReceive()), ex};
}

// Progress

void IOS8FilesDownManage::didResumeAtOffset(const DownloadTaskPtr &task, qint64 offset)
{
    const FileModelPtr record = recordOfTask(*task);
    if (!record)
        return;
    const QString name = text(record->fileName), size = text(record->fileSize), response = responseOfTask(*task);
    const QString total = QString::number(task->countOfBytesExpectedToReceive()), from = QString::number(offset);
    // A resume has worked only if it starts past zero and the server's total still equals the size
    // on record. With 5000000 on record, offset 1200000 and total 5000000 succeed; a total of
    // 4000000 means that the file has changed.
    if (offset == 0 || task->countOfBytesExpectedToReceive() != integer(record->fileSize)) {
        LogDebug("", QStringLiteral("%1--续传失败-name-%2--%3--%4--%5").arg(name, size, total, from, response));
        LogError("DownloadResume->Fail,", QStringLiteral("fileId:%1,filesize:%2,expectedTotalBytes:%3,fileOffset:%4,description:%5")
                                              .arg(record->key(), size, total, from, response));
    } else {
        LogDebug("", QStringLiteral("%1--续传成功---%2---%3--%4").arg(name, total, from, response));
        LogInfo("DownloadResume->Success,", QStringLiteral("fileId:%1,expectedTotalBytes:%2,fileOffset:%3,description:%4")
                                                .arg(record->key(), total, from, response));
    }
    // didWriteData cancels a task that has fewer bytes than the record claims. Without this reset,
    // a restart from zero with 3000000 on record would be cancelled at its first bytes.
    if (offset == 0)
        record->fileReceivedSize = QStringLiteral("0");
}

void IOS8FilesDownManage::didWriteData(const DownloadTaskPtr &task, qint64 bytesWritten)
{
    const FileModelPtr record = recordOfTask(*task);
    const QString name = record ? text(record->fileName) : QString(), received = QString::number(task->countOfBytesReceived());
    // The count may only grow. If it falls below the record's, or the record is gone, the task is
    // cancelled and the queue is started again after a delay.
    if (!record || task->countOfBytesReceived() < integer(record->fileReceivedSize)) {
        LogDebug("", QStringLiteral("%1--重头下载--%2---%3").arg(name, received, responseOfTask(*task)));
        task->cancel();
        return startLoadAfter(2);
    }
    record->fileReceivedSize = received;
    if (!flag(record->isFirstReceived)) {
        LogDebug("", progressLineFormat().arg(name, received, QString::number(bytesWritten), text(record->fileSize)));
        // The speed shown is capped, so 3500 becomes "2000K/s".
        record->downLoadSpeed = QString::number(std::min(speedOf(*record), 2000.0), 'f', 0) + "K/s";
        return updateCellProgress(record);
    }
    beginMeasuring(record);
    // This has to come before fileSize is set below, since from then on the record counts as sized
    // and its first bytes would go unreported.
    if (!isSized(*record))
        reportFirstBytes(record, *task);
    const QString total = QString::number(task->countOfBytesExpectedToReceive());
    // A total of 102400 bytes or less is not taken as the video's size; fileSize stays as it was,
    // and didFinishDownloadingToURL judges the file by its real length.
    if (task->countOfBytesExpectedToReceive() > smallestVideo) {
        record->fileSize = total;
        didReceiveFirstBytes(record);
    }
    LogDebug("", QStringLiteral("%1--下载成功---%2---%3").arg(name, total, responseOfTask(*task)));
    record->changed();
}

// Any status but 200 and 206 is reported as a failure, except on system versions from 8 up to but
// not including 9, where nothing is sent. Status 404 gives code "301404", and no status at all
// gives "305001".
void IOS8FilesDownManage::reportFirstBytes(const FileModelPtr &record, const DownloadTask &task)
{
    const QString status = QString::number(task.statusCode());
    if (bringsTheFile(task)) {
        postDownloadWithEvent(qualityOfTask(*record, task), record);
        LogInfo("DownloadFirstReceived->Success,", QStringLiteral("fileId:%1,httpCode:%2").arg(record->key(), status));
    } else if (const float system = Device::systemVersionNumber(); system < 8 || system >= 9) {
        const QString code = task.statusCode() ? "301" + status : QStringLiteral("305001");
        postDownloadWithEvent(qualityOfTask(*record, task, code), record);
        LogError("DownloadFirstReceived->Fail,", QStringLiteral("fileId:%1,errorCode:%2,url:%3").arg(record->key(), code, addressOfTask(task)));
    }
}

// The file

void IOS8FilesDownManage::didFinishDownloadingToURL(const DownloadTaskPtr &task, const QString &location)
{
    const FileModelPtr record = recordOfTask(*task);
    if (!record)
        return;
    // With the entry gone, didCompleteWithError no longer sees this task as current and returns
    // before it can report or retry a second time.
    downloadArray.remove(record->key());
    const qint64 size = location.isEmpty() ? 0 : FileSizeUtils::fileSizeAtPath(location);
    if (size >= smallestVideo) {
        // The system's error text is read at once, before another call can replace it. The record
        // keeps its sizes here, as the download itself was complete.
        if (!placeFile(location, text(record->targetPath)))
            return tryFailed(record, {urlErrorDomain, UrlErrorCannotWriteToFile, qt_error_string(), {}},
                             {.hasBroughtNewBytes = task->hasBroughtNewBytes()});
        record->fileReceivedSize = QString::number(size);
        postDownloadErrorWithFileModel(record, addressOfTask(*task), {}, QStringLiteral("3"));
        LogInfo("Download->Success,", "fileId:" + record->key());
        return finishDownload(record, size);
    }
    // The server announced success but brought nothing, which gets a report of its own before the
    // retry.
    if (size == 0 && bringsTheFile(*task))
        postDownloadWithEvent(qualityOfTask(*record, *task, QStringLiteral("305001")), record);
    if (!location.isEmpty()) {                          // there is no more of it to come
        // A file that is too small is dropped together with its byte count, so that the next try
        // does not continue from it.
        sessionManager->removePartialFile(record->key());
        record->fileReceivedSize.clear();
    }
    tryFailed(record, {urlErrorDomain, UrlErrorBadServerResponse, {}, {}}, smallFile(*task));
}

BaseFilesDownManage::Try IOS8FilesDownManage::smallFile(const DownloadTask &task) const
{
    // Only from system version 9 on may the try be repeated at another host.
    return {.host = task.url.host(), .mayBeRepeatedElsewhere = Device::systemVersionNumber() >= 9};
}

void IOS8FilesDownManage::presentNotificationForDownload(const FileModelPtr &record)
{
    if (Surroundings::phone().state() != Surroundings::Background)
        return BaseFilesDownManage::presentNotificationForDownload(record);
    // didFinishDownloadingToURL has stored the real size before finishDownload runs. On a pad, a
    // file of 500000 bytes passes the minimum of 102400 but still gets the text that asks for a
    // new download.
    const bool looksBroken = Device::isPad() && integer(record->fileReceivedSize) < 1048576;
    LocalNotifications &notices = LocalNotifications::shared();
    notices.present({record->shortName() + (looksBroken ? " 下载错误，请重新下载。" : " 已缓存完成。"), QStringLiteral("查看该缓存文件。"),
                     true, notices.applicationIconBadgeNumber + 1});
}

// The end of a task

bool IOS8FilesDownManage::takeResumeData(const FileModelPtr &record, const DownloadTask &, const Error &error, const QByteArray &data)
{
    // Empty data does not overwrite what an earlier interruption has stored. The result false
    // tells didCompleteWithError to go on with the error; true would end its work there.
    if (!data.isEmpty()) {
        record->fileReceivedData = data;
        saveSoon();
    }
    LogError("Download didCompleteWithError,", QStringLiteral("fileId:%1,receiveddataLentgh:%2,error:%3")
                 .arg(record->key(), QString::number(record->fileReceivedData.toByteArray().size()), error.description));
    return false;
}

void IOS8FilesDownManage::didCompleteWithError(const DownloadTaskPtr &task, const Error &error, const QByteArray &resumeData)
{
    // A newer task may already run under the same key, so the entry is removed only if it is this
    // very task.
    const bool isCurrent = downloadArray.value(task->taskDescription) == task;
    if (isCurrent)
        downloadArray.remove(task->taskDescription);
    const FileModelPtr record = recordOfTask(*task);
    if (!record)
        return;
    LogDebug("", QStringLiteral("error ---- %1").arg(error.code));
    // An outdated task still passes through here, but with empty data, so that it cannot replace
    // the resume data of its successor.
    if (takeResumeData(record, *task, error, isCurrent ? resumeData : QByteArray()) || !isCurrent || !error)
        return;
    if (error.code == UrlErrorCancelled)
        return;                                         // the bytes wait for the next begin
    const bool isOutage = isWithoutAnswer(error), isForTheDisk = error.code == UrlErrorCannotWriteToFile;
    // No report is made for an outage that came after new bytes, nor for an outage or a failed
    // write to the disk while such trouble is already known. The retry below happens all the same.
    if (!(isOutage && task->hasBroughtNewBytes()) && !((isOutage || isForTheDisk) && isOutageKnown()))
        reportError(record, *task, error);
    tryFailed(record, error, {task->url.host(), task->hasBroughtNewBytes(), isWifi});
    // tryFailed decides the state, so this can only be asked afterwards; it also replaces the 3
    // that reportError may have set.
    if (record->state() == FileModel::Failed)
        record->cdnType = 2;
}

QString IOS8FilesDownManage::unsizedErrorExtra(const FileModel &record) const
{
    return "&ReceiveLength" + QString::number(record.fileReceivedData.toByteArray().size());
}

void IOS8FilesDownManage::reportError(const FileModelPtr &record, const DownloadTask &task, const Error &error)
{
    const QString url = addressOfTask(task), status = QString::number(task.statusCode());
    if (url.isEmpty())
        return;
    // A status from 400 on becomes part of the number, as 503 gives "05.100503"; below that, only
    // an unsupported address is told apart from the rest.
    publishFailureRecord(task.statusCode() >= 400 ? "05.100" + status : error.code == UrlErrorUnsupportedUrl ? "05.100002" : "05.100001",
                         QStringLiteral("url:%1____videoId:%2____videoInfo:%3____errorMessage:statusCode = %4 %5")
                             .arg(url, record->key(), text(record->fileName), status, error.description));

    // Status 404 gives "301404" and "101404". With 0, 200 or 206 the status does not explain the
    // failure, so the code is derived from the error instead, and the error text becomes "99." and
    // that code.
    QString code = "301" + status, errorText = "101" + status, ex;
    if (task.statusCode() == 0 || bringsTheFile(task)) {
        const CDNErrorCode::Description described = CDNErrorCode::getErrorDesWithStep(3, error);
        code = described.errorCode;
        errorText = "99." + code;
        ex = described.ex();
    }
    const QString line = QStringLiteral("fileId:%1,err_code:%2,err_msg:%3,url:%4,errorDes:%5,retryCount:%6,fileReceivedDataLength:%7")
                             .arg(record->key(), code, ex, url, error.description, QString::number(record->getRetryCount()),
                                  QString::number(record->fileReceivedData.toByteArray().size()));
    // A sized record had got past its first bytes, so this is a broken-off download of type "2";
    // otherwise the first-bytes report is sent, with the length of the stored resume data added.
    if (isSized(*record)) {
        record->cdnType = 3;
        postDownloadErrorWithFileModel(record, url, errorText, QStringLiteral("2"), ex);
        LogError("Download->Fail,", line);
    } else {
        postDownloadWithEvent(qualityOfTask(*record, task, code, ex + unsizedErrorExtra(*record)), record);
        LogError("DownloadFirstReceived->Fail,", line);
    }
}

void IOS8FilesDownManage::didFinishEventsForBackgroundURLSession()
{
    Log::console(QStringLiteral("All tasks are finished"));
    if (configDelegate)
        configDelegate->sessionDidFinishEvents();
}
