#include "DownloadModel/Classes/IOS8FilesDownManage.h"
#include "NetworkModel/CDNApi.h"
#include "NetworkModel/SourceAddresses.h"
#include "platform/Device.h"
#include "platform/Log.h"
#include "platform/Surroundings.h"
#include "platform/Url.h"

void IOS8FilesDownManage::backgroundSession()
{
    const auto allowsCellularAccess = [this] { return configDelegate && configDelegate->getNonWifiDownload(); };
    sessionManager = std::make_unique<DownloadSession>(
        DownloadSession::Configuration{tempFolder(), maximumConnectionsPerHost(), 30, allowsCellularAccess},
        static_cast<DownloadSessionDelegate *>(this));
    sweepPartialFiles([this](const FileModel &record) { return sessionManager->partialFileOf(record.key()); });
}

void IOS8FilesDownManage::logTask(const DownloadTask &task) { LogDebug("", QStringLiteral("%1---%2").arg(task.taskDescription, QString::number(task.state()))); }

void IOS8FilesDownManage::beginRequest(const FileModelPtr &record, bool isBeginDown)
{
    const DownloadTaskPtr task = taskOf(*record);
    if (task)
        logTask(*task);
    record->isFirstReceived = isBeginDown;
    if (!isBeginDown) {
        stopWaiting(*record);
        if (task && task->state() == DownloadTask::Running) {
            pauseTask(task);
            LogInfo("Download cancelByProducingResumeData|", "fileId:" + record->key());
        }
        return;
    }
    noteAsBegun(record);
    if (isWaiting(*record))
        return;
    if (task && task->state() == DownloadTask::Canceling)      // its resume data come before this turn does
        return onNextTurn(this, waitThen(record, [=, this] { beginRequest(record, true); }));
    if (task && task->state() != DownloadTask::Completed)
        return task->resume();
    downloadArray.remove(record->key());
    if (!resumeFromData(record)) {
        const bool isActive = Surroundings::phone().state() == Surroundings::Active;
        LogDebug("", text(record->fileName) + (isActive ? "--异步重新开始" : "--同步重新开始"));
        addNewTask(record);
    }
    updateCellProgress(record);
}

bool IOS8FilesDownManage::resumeFromData(const FileModelPtr &record)
{
    const QByteArray data = record->fileReceivedData.toByteArray();
    if (!isValidResumeData(data, record))
        return false;
    LogDebug("", "续传开始---" + text(record->fileName));
    LogInfo("DownloadResumeData|", QStringLiteral("fileId:%1,ReceivedDataLength:%2").arg(record->key()).arg(data.size()));
    const DownloadTaskPtr task = sessionManager->downloadTaskWithResumeData(data, record->key());
    if (task) {
        startTask(task);
    } else {
        LogDebug("", "续传失败---" + text(record->fileName));
        LogError("DownloadResume->Fail,", "fileId:" + record->key());
    }
    return bool(task);
}

void IOS8FilesDownManage::startTask(const DownloadTaskPtr &task)
{
    downloadArray.insert(task->taskDescription, task);
    const FileModelPtr record = DownloadList::singleton().objectAtKey(task->taskDescription);
    record->fileReceivedSize = QString::number(task->countOfBytesReceived());
    if (task->countOfBytesReceived() == 0)
        record->fileSize.clear();
    task->resume();
}

void IOS8FilesDownManage::addNewTask(const FileModelPtr &record)
{
    record->fileReceivedData.clear();
    dispatch(record, 0, false);
}

bool IOS8FilesDownManage::usesIPv6() const
{
    return configDelegate && Device::systemVersionNumber() >= 9 && configDelegate->getIPv6Download();
}

static QStringList dispatchersOf(const FileModel &record) { return sourceAddresses(record.domainsArr, text(record.fileURL)); }

void IOS8FilesDownManage::dispatch(const FileModelPtr &record, int attempt, bool isAnswered)
{
    const QStringList sources = dispatchersOf(*record);
    const bool isIPv6 = usesIPv6();                     // no dispatcher knows what has failed: the next source is asked
    QString url = sources.value(isIPv6 ? record->failedHosts.size() % std::max<qsizetype>(sources.size(), 1) : attempt);
    if (!url.isEmpty() && !record->failedHosts.isEmpty())
        url += "&svrip=" + record->failedHosts.join(u',');
    LogVerbose("", "RetryCDN:" + url);
    LogInfo("DownloadAddTaskStart|", QStringLiteral("fileId:%1,url:%2").arg(record->key(), url));
    const auto stream = std::make_shared<QString>();
    const Call answer = waitThen(record, [=, this] { dispatched(record, attempt, isAnswered, url, *stream); });
    onGlobalQueue([=, isRetry = !record->failedHosts.isEmpty(), isKnown = isOutageKnown(), key = record->key(), name = text(record->fileName)] {
        *stream = isIPv6 ? applyIPv6From(url) : CDNApi::getUrl(url, key, name, true, isKnown);
        if (isIPv6 && isRetry)                          // if the node fails, the next source is told
            *stream = CDNApi::redirectionOf(*stream);
        onMainThread(answer);
    });
}

void IOS8FilesDownManage::dispatched(const FileModelPtr &record, int attempt, bool isAnswered, const QString &url, const QString &stream)
{
    if (!stream.isEmpty() && !stream.startsWith(QLatin1String("20")) && !stream.startsWith(QLatin1String("22"))) {
        LogInfo("DownloadAddTask->Success,", QStringLiteral("fileId:%1,downloadUrl:%2").arg(record->key(), stream));
        startTask(sessionManager->downloadTaskWithRequest(urlFromText(stream), record->key()));
        return postDownloadWithEvent({.event = "2", .status = "0", .url = url, .level = "1"}, record);
    }
    const bool isLast = attempt + 1 >= dispatchersOf(*record).size();
    if (!CDNApi::isWithoutAnswer(stream) || !isOutageKnown())
        postDownloadWithEvent({.event = "2", .status = "-1", .url = url, .errorCode = stream, .level = isLast ? "1" : "0"}, record);
    LogError("DownloadAddTask->Fail,", QStringLiteral("fileId:%1,err_code:%2,retryCount:%3").arg(record->key(), stream).arg(attempt));
    isAnswered |= !CDNApi::isWithoutAnswer(stream);
    if (isLast)
        return tryFailed(record, {urlErrorDomain, isAnswered ? UrlErrorBadServerResponse : UrlErrorCannotConnect, stream, {}}, {});
    DelayedCalls::after(1, this, "dispatch", waitThen(record, [=, this] { dispatch(record, attempt + 1, isAnswered); }));
}

void IOS8FilesDownManage::stopTransfer()
{
    stopAllWaiting();
    for (const DownloadTaskPtr &task : std::as_const(downloadArray))
        if (task->state() == DownloadTask::Running)
            pauseTask(task);
}

void IOS8FilesDownManage::dropTransfer(const FileModelPtr &record)
{
    stopWaiting(*record);
    if (const DownloadTaskPtr task = downloadArray.take(record->key()))
        task->cancel();
    sessionManager->removePartialFile(record->key());
}
