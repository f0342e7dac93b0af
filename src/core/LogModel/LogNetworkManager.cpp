/*
 * Sends an upload as a form, with the package if its file exists and with the fields alone if not.
 * A new upload is filled in by submit() and then takes the same way as a repeated one:
 * retrySubmit() sets what belongs to this attempt and requestWithOperation() builds and queues the
 * request. The answer comes back through the blocks stored in the operation, and the success block
 * may get a null reply when the body can't be read as one.
 */
#include "LogModel/LogNetworkManager.h"
#include "NetworkModel/DictionaryMapping.h"
#include "platform/Clock.h"
#include <QFile>
#include <QFileInfo>
#include <QJsonDocument>

void LogNetworkManager::submit(const QVariantMap &fields, const QString &packagedFilePath, Success success, Failure failure)
{
    const auto operation = std::make_shared<LogSubmitOperation>();
    operation->requestParams = fields;
    operation->zipFilePath = packagedFilePath;
    operation->timeoutInterval = 10.0;
    operation->retryTimes = 0;
    retrySubmit(operation, std::move(success), std::move(failure));
}

void LogNetworkManager::retrySubmit(const LogSubmitOperation::Ptr &operation, Success success, Failure failure)
{
    // Set on each attempt, so an upload from an older archive goes to the present path.
    operation->method = QStringLiteral("POST");
    operation->URLString = QStringLiteral("mobile/report");
    operation->requestStartTimestamp = Clock::now();
    operation->requestFinishTimestamp = 0.0;
    // Blocks aren't archived, so one read from disk has none until now.
    operation->setCompletionBlock(std::move(success), std::move(failure));
    requestWithOperation(operation);
}

void LogNetworkManager::requestWithOperation(const LogSubmitOperation::Ptr &operation)
{
    const QByteArray method = text(operation->method).toLatin1();
    const QUrl url = manager.resolved(text(operation->URLString));
    const QVariantMap fields = operation->requestParams.toMap();
    QFile package(text(operation->zipFilePath));
    HttpRequest request;
    // An empty path and a file that has gone both end in the plain request, so a lost package
    // doesn't hold up the fields.
    if (QFileInfo(package).isFile() && package.open(QIODevice::ReadOnly))
        request = manager.multipartRequest(method, url, fields, [&](MultipartForm &form) {
            form.append(QStringLiteral("appLog"), package.readAll(), QFileInfo(package).fileName(), "application/zip");
        });
    else
        request = manager.request(method, url, fields, manager.serializer);
    for (const auto &[name, value] : operation->customRequestHeaders.toMap().asKeyValueRange())
        if (isPresent(value))
            request.setHeader(name.toLatin1(), text(value).toUtf8());
    // 0, when no timeout was set, gives 30 seconds; 300 stays 300.
    request.timeout = std::max(30.0, uploadTimeout);

    const auto exchange = std::make_shared<HttpOperation>(request);
    // Any progress counts as sent; settle() uses this to tell whether a resend costs a turn.
    exchange->uploadProgress = [operation](qint64, qint64) { operation->isSent = true; };
    // The exchange's callbacks own the operation, while the operation points back weakly. Two
    // strong pointers would keep both alive for good.
    exchange->success = [operation](const auto &, const QByteArray &body) {
        operation->requestFinishTimestamp = Clock::now();
        operation->successBlock(operation, parseResponseData(body));
    };
    exchange->failure = [operation](const auto &, const Error &error) {
        // Noted before the block runs, since that may archive the operation with this time in it.
        operation->requestFinishTimestamp = Clock::now();
        operation->failureBlock(operation, error);
    };
    // Set before queueing, so the blocks can look up the response's status through it.
    operation->requestOperation = exchange;
    manager.queue.add(exchange);
}

std::shared_ptr<LogSubmit> LogNetworkManager::parseResponseData(const QByteArray &body)
{
    // A body that isn't JSON turns into an empty map, so bad input ends in the conversion to a
    // record and needs no check here.
    return recordFromDictionary<LogSubmit>(QJsonDocument::fromJson(body).toVariant().toMap());
}

#include "moc_LogSubmitOperation.cpp"
