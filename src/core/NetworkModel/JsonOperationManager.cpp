#include "NetworkModel/JsonOperationManager.h"
#include "NetworkModel/Guarded.h"
#include "NetworkModel/NetworkConfig.h"
#include "NetworkModel/NetworkModel.h"
#include "NetworkModel/RequestFailures.h"
#include "platform/HtmlText.h"
#include "platform/Log.h"
#include <QJsonDocument>

JsonOperationManager::JsonOperationManager(const QUrl &baseUrl) : HttpManager(baseUrl) {}

std::shared_ptr<NetworkConfig> JsonOperationManager::networkConfig() const
{
    const auto owner = model.lock();
    return owner ? owner->config.lock() : nullptr;
}

bool JsonOperationManager::canStatistics() const
{
    const auto config = networkConfig();
    return config && flag(config->canStatistics);
}

void JsonOperationManager::configRequestOperation(HttpOperation &operation, Success success, Failure failure)
{
    operation.success = std::move(success);
    operation.failure = std::move(failure);
}

QVariant JsonOperationManager::parseResponseData(const QByteArray &body, int responseType, QString *parsingError)
{
    if (responseType == RIVORequestOperation::RawBytes)
        return body;
    if (responseType != RIVORequestOperation::Json)
        return {};
    QJsonParseError error;
    const QJsonDocument document = QJsonDocument::fromJson(body, &error);
    if (error.error == QJsonParseError::NoError)
        return document.toVariant();
    if (parsingError)
        *parsingError = error.errorString();
    return {};
}

RecordPtr JsonOperationManager::processResponseObject(const Operation &operation, const QByteArray &body,
                                                      const RecordClass *classType, int responseType,
                                                      const RIVORequestOperation::Success &success,
                                                      const RIVORequestOperation::Failure &failure)
{
    const auto fail = [&](const Error &error) -> RecordPtr {
        if (failure)
            failure(operation, error);
        return nullptr;
    };
    const QString url = operation->request.url.toString(QUrl::FullyEncoded);
    const int status = operation->response().status;
    // Bodies hold what is only the viewer's, so the line tells their length.
    LogDebug("NetworkModel|", QStringLiteral("%1 processResponseObject url = %2, statusCode = %3, responseObject = %4 bytes")
                                  .arg(QLatin1String(__func__), url).arg(status).arg(body.size()));

    if (status != 200 && canStatistics())
        recordStatus(operation->request.url, status, body);

    QByteArray read = body;
    const auto config = networkConfig();
    if (responseType != RIVORequestOperation::RawBytes && config && flag(config->canFilterHTML))
        guarded(__func__, "processResponseObject filter html tag",
                [&] {
                    // A quotation mark that appears within a JSON text must not end it.
                    const QString html = QString::fromUtf8(body).replace(QLatin1String("&quot;"), QLatin1String("\\&quot;"));
                    read = plainTextFromHtml(html).toUtf8();
                });

    QVariant parsed;
    QString parserError;
    if (!guarded(__func__, "processResponseObject json parse",
                 [&] { parsed = parseResponseData(read, responseType, &parserError); }))
        return fail(jsonError("json parse exception."));
    if (!parsed.isValid()) {
        if (canStatistics())
            recordUnreadable(url, read, parserError);
        return fail(jsonError("json parse failed."));
    }

    if (!classType) {
        if (success)
            success(operation, body);
        return nullptr;
    }
    if (parsed.typeId() != QMetaType::QVariantMap)
        return fail(jsonError("json mapping error params."));

    RecordPtr reply;
    Error error;
    if (!guarded(__func__, "processResponseObject json mapping",
                 [&] { reply = recordFromDictionary(*classType, parsed.toMap(), &error); }))
        return fail({mappingErrorDomain, 0, QStringLiteral("json mapping exception."), {}});
    if (!reply) {
        LogDebug("NetworkModel|", QStringLiteral("%1 processResponseObject json mapping failed = %2")
                                      .arg(QLatin1String(__func__), error.description));
        return fail(error);
    }
    if (const auto model = std::dynamic_pointer_cast<RIVOReplyModelProtocol>(reply))
        model->setIsFromCache(false);
    return reply;
}

void JsonOperationManager::processRecordFailure(const Operation &operation, const Error &error)
{
    if (isWorthARecord(error) && canStatistics())
        recordFailedExchange(operation->request.url.toString(QUrl::FullyEncoded), error);
}
