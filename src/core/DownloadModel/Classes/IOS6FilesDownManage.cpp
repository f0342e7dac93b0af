/*
 * Downloads one record at a time with a single DownloadRequest. beginRequest stops whatever runs,
 * asks for the file's address on a background queue and comes back to the main thread to start the
 * transfer. The request's signals then lead through headers and bytes to requestFinished or
 * requestFailed, which finish the record, give it up or hand it to tryFailed. currentDownload and
 * m_currentKey describe the running transfer and are set together in start; the key is left
 * standing afterwards, so it means something only while currentDownload is set.
 */
#include "DownloadModel/Classes/IOS6FilesDownManage.h"
#include "BaseKit/FailureRecord.h"
#include "BaseKit/FilePathHelper.h"
#include "BaseKit/FileSizeUtils.h"
#include "DownloadModel/utils/DownloadFiles.h"
#include "NetworkModel/CDNApi.h"
#include "NetworkModel/SourceAddresses.h"
#include "platform/Device.h"
#include "platform/Log.h"
#include "platform/Url.h"
#include "platform/UserDefaults.h"
#include <QDir>

IOS6FilesDownManage &IOS6FilesDownManage::sharedInstance()
{
    static auto *const one = new IOS6FilesDownManage;
    return *one;
}

// Starting and stopping

void IOS6FilesDownManage::beginRequest(const FileModelPtr &record, bool isBeginDown)
{
    updateCellProgress(record);
    if (!isBeginDown)
        return dropTransfer(record);
    // A second call for the record that is already waiting or running must leave before
    // stopTransfer, which would cancel its own transfer.
    if (isWaiting(*record) || (currentDownload && m_currentKey == record->key()))
        return;
    stopTransfer();

    // Shared by the worker and the answer. The worker fills it before it posts the answer, so the
    // main thread reads it only when it is complete.
    struct Source { QString url; int status = 0; };
    const auto source = std::make_shared<Source>();
    const Call answer = waitThen(record, [=, this] {
        noteAsBegun(record);
        // Status 0 is treated as a failed connection and may be tried again. 404 pauses the record
        // and lets the queue go on; any other status starts the transfer.
        if (source->status == 0)
            return tryFailed(record, {urlErrorDomain, UrlErrorCannotConnect, {}, {}}, {});
        if (source->status == 404) {
            record->setState(FileModel::Paused);
            startLoad();
        } else {
            start({record, source->url});
        }
        updateCellProgress(record);
    });
    const QString dispatcher = sourceAddresses(record->domainsArr, text(record->fileURL)).value(0);
    onGlobalQueue([=, isKnown = isOutageKnown(), key = record->key(), name = text(record->fileName)] {
        const QString url = CDNApi::getUrl(dispatcher, key, name, true, isKnown);
        // An empty result, or one that begins with "20" and does not stand for a missing answer,
        // is no usable address and is treated like a 404.
        const bool isRefused = url.isEmpty() || (url.startsWith("20") && !CDNApi::isWithoutAnswer(url));
        *source = {url, isRefused ? 404 : CDNApi::statusOf(url)};
        onMainThread(answer);
    });
}

void IOS6FilesDownManage::start(const Download &download)
{
    HttpRequest request;
    request.url = urlFromText(download.url);
    request.timeout = 30;
    QDir().mkpath(tempFolder());
    currentDownload = std::make_unique<DownloadRequest>(request, text(download.record->tempPath), 2);
    m_currentKey = download.record->key();
    // Marks that no bytes have come yet; didReceiveBytes and requestFailed both rely on it.
    download.record->isFirstReceived = true;
    LogDebug("", "request started: " + download.url);

    DownloadRequest *const started = currentDownload.get();
    connect(started, &DownloadRequest::answered, this, std::bind_front(&IOS6FilesDownManage::didReceiveResponseHeaders, this, download));
    connect(started, &DownloadRequest::progressed, this, std::bind_front(&IOS6FilesDownManage::didReceiveBytes, this, download.record));
    connect(started, &DownloadRequest::ended, this, [=, this](const Error &error) {
        // The status has to be read before the reset destroys the request. The reset comes before
        // the handlers, so that they find no running transfer when they move on to the next
        // download.
        const int status = started->statusCode();
        currentDownload.reset();
        // An error that is only an HTTP status is an answer from the server, so it goes to
        // requestFinished, marked as not bringing the file.
        if (!error || error.domain == httpStatusErrorDomain)
            requestFinished(download, status, !error);
        else
            requestFailed(download, status, error);
    });
}

void IOS6FilesDownManage::stopTransfer()
{
    stopAllWaiting();
    if (currentDownload)
        currentDownload->cancel();
}

void IOS6FilesDownManage::dropTransfer(const FileModelPtr &record)
{
    stopWaiting(*record);
    // Another record's transfer is left alone.
    if (currentDownload && m_currentKey == record->key())
        currentDownload->cancel();
}

// What the request tells

void IOS6FilesDownManage::didReceiveResponseHeaders(const Download &download, const HttpResponse &response, qint64 offset, qint64 total)
{
    const FileModelPtr &record = download.record;
    record->isFirstReceived = true;
    const QByteArray range = response.header("Content-Range");
    // A usable Content-Range has exactly one slash, as in "bytes 100-999/5000". A 206 without a
    // known offset is just as useless, since the bytes could not be put in their place.
    if ((!range.isEmpty() && range.count('/') != 1) || (response.status == 206 && offset < 0)) {
        recordFailure(download, QStringLiteral("001"), QStringLiteral("parse Content-Range failed"));
        // The request goes first, so that it no longer works on the partial file when that is
        // removed.
        currentDownload.reset();
        FileTransfer::removePartialFile(text(record->tempPath));       // nobody knows where its last bytes belong
        record->fileReceivedSize.clear();
        return failDownload(record);
    }
    // This is only recorded: the transfer goes on, without a new fileSize and without the check
    // for disk space.
    if (response.header("Content-Length").isEmpty())
        return recordFailure(download, QString::number(response.status), QStringLiteral("Content-Length == 0"));
    if (total < 0)
        return;
    record->fileSize = QString::number(total);
    // Twice the file's size must be free. For a total of 300 MB, 500 MB free gives 250 and stops
    // all requests, while 600 MB is just enough.
    if (Device::freeDiskSpace(tempFolder()) / 2 < quint64(total)) {
        postNotice(notEnoughDiskSizeNotification, record);
        stopAllRquests();
    }
}

void IOS6FilesDownManage::didReceiveBytes(const FileModelPtr &record, qint64 length)
{
    record->fileReceivedSize = QString::number(length);
    // The first bytes start the measuring and exclude the partial file from backups; speed is
    // worked out only from later calls.
    if (flag(record->isFirstReceived)) {
        beginMeasuring(record);
        FilePathHelper::addSkipBackupAttributeToItemAtURL(QUrl::fromLocalFile(text(record->tempPath)));
        return record->changed();
    }
    record->downLoadSpeed = QString::number(speedOf(*record), 'f', 0) + "k/s";
    updateCellProgress(record);
}

void IOS6FilesDownManage::requestFinished(const Download &download, int status, bool bringsTheFile)
{
    constexpr qint64 smallestFile = 10240;
    const FileModelPtr &record = download.record;
    const QString partialFile = text(record->tempPath);
    // The body of an error answer counts as 0 bytes, so a 404 page of 20000 bytes is not taken for
    // a video.
    const qint64 size = bringsTheFile ? FileSizeUtils::fileSizeAtPath(partialFile) : 0;
    // When the file cannot be placed, this returns before the removal below, so the complete
    // partial file remains for the next try.
    if (size >= smallestFile && !placeFile(partialFile, text(record->targetPath)))
        return requestFailed(download, status, {urlErrorDomain, UrlErrorCannotWriteToFile, qt_error_string(), {}});
    FileTransfer::removePartialFile(partialFile);
    if (size >= smallestFile)
        return finishDownload(record, size);

    record->fileSize = QString::number(size);
    // A file that is too small is not tried again: its record leaves the list and is failed for
    // good.
    DownloadList::singleton().removeDownloadData(record->key());
    if (status == 200)
        recordFailure(download, QStringLiteral("001"), QStringLiteral("download failed"));
    else
        recordFailure(download, QString::number(status), QStringLiteral("responseStatusCode=%1 download failed").arg(status));
    failDownload(record);
}

void IOS6FilesDownManage::requestFailed(const Download &download, int status, const Error &error)
{
    const FileModelPtr &record = download.record;
    LogDebug("", QStringLiteral("request failed: %1 %2").arg(QString::number(error.code), error.description));
    const bool isOutage = isWithoutAnswer(error) || error.code == UrlErrorCannotWriteToFile;
    // Nothing is published after a 200, nor for an outage or a failed write while such trouble is
    // already known.
    if (status != 200 && !(isOutage && isOutageKnown()))
        publishFailureRecord(status ? "05.100001" : "05.100002",
                             QStringLiteral("errorMessage:request failed____url:%1____responseCode:%2____videoid:%3____videoInfo:%4")
                                 .arg(download.url, QString::number(status), record->key(), text(record->fileName)));
    // A cancelled request ends quietly, because stopTransfer and dropTransfer cause that
    // themselves. For other errors, a flag that is still set means that this request brought no
    // bytes.
    if (error.code != DownloadRequest::cancelledCode)
        tryFailed(record, error, {.hasBroughtNewBytes = !flag(record->isFirstReceived)});
}

void IOS6FilesDownManage::recordFailure(const Download &download, const QString &number, const QString &message)
{
    publishFailureRecord("05.100" + number, QStringLiteral("url:%1____videoid:%2____videoInfo:%3____errorMessage:%4")
                                                .arg(download.url, download.record->key(), text(download.record->fileName), message));
}

void IOS6FilesDownManage::alertViewClickedButtonAtIndex(int tag, int index)
{
    if (tag == cellularAlertTag) {
        // Button 1 allows downloads without Wi-Fi and any other forbids them. The choice is saved
        // first, so that the update after it can take it into account.
        if (configDelegate)
            configDelegate->saveNonWifiDownload(index == 1);
        updateAllowDownloadStatus();
    } else if (tag == 100 && index == 0) {
        UserDefaults::set(QStringLiteral("defaultDownloadFlag"), true);
    }
}
