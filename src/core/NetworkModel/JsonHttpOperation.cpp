#include "NetworkModel/JsonHttpOperation.h"
#include "NetworkModel/JsonDataCache.h"
#include "NetworkModel/NetworkModel.h"
#include "StatisticsModel/FailureRecord.h"
#include "platform/RunLoop.h"
#include <QJsonArray>
#include <QJsonDocument>

static Error parseError(const char *description)
{
    return {QStringLiteral("rivo.json.parse"), 0, QString::fromLatin1(description), {}};
}

JsonHttpOperation::JsonHttpOperation(JsonHttpOperationDelegate *delegate, const HttpRequest &request,
                                     const RestObjectMapping *mapping, const QString &key, bool enableCache, bool exceptionEnable)
    : BaseOperation(request), delegate(delegate), mapping(mapping), enableCache(enableCache), exceptionEnable(exceptionEnable)
{
    this->key = key;
    NetworkModel::operationManager().configRequestOperation(
        *this,
        [](const auto &operation, const QByteArray &body) { static_cast<JsonHttpOperation &>(*operation).downloadFinished(body); },
        [](const auto &operation, const Error &error) { static_cast<JsonHttpOperation &>(*operation).downloadFailed(error); });
}

void JsonHttpOperation::startOperation()
{
    onGlobalQueue([operation = self()] {
        if (operation->enableCache)
            operation->checkCache();
        NetworkModel::operationManager().queue.add(operation);
    });
}

void JsonHttpOperation::reset()
{
    key.clear();
    delegate = nullptr;
    mapping = nullptr;
}

void JsonHttpOperation::takeBack()
{
    if (const auto call = std::exchange(unanswered, {}))
        call();
}

void JsonHttpOperation::deliver(const QVariant &object, const Error &error)
{
    if (JsonHttpOperationDelegate *const target = delegate.get())
        target->didDownloadedJsonData(self(), object, error);
}

void JsonHttpOperation::checkCache()
{
    QByteArray archive;
    const QVariant copy = JsonDataCache::singleton().loadFromDiskWithKey(key, &archive);
    if (!copy.isValid())
        return;
    onMainThreadAndWait([&] {
        if (!delegate || isCancelled())
            return;
        m_copy = archive;
        deliver(copy);
    });
}

void JsonHttpOperation::downloadFinished(const QByteArray &body)
{
    if (!delegate)
        return takeBack();
    if (body.isEmpty()) {
        takeBack();
        return deliver({}, parseError("json parse exception."));
    }
    QJsonParseError parser;
    const QJsonDocument json = QJsonDocument::fromJson(body, &parser);
    const Error error = parser.error == QJsonParseError::NoError
        ? Error() : Error{QStringLiteral("NSCocoaErrorDomain"), 3840, parser.errorString(), {}};
    if (response().status != 200) {
        publishStatus();
        return deliverUnread(body, error);
    }
    if (error) {
        if (exceptionEnable && !body.contains("-----BEGIN CERTIFICATE-----"))
            publishFailureRecord(QStringLiteral("01.100001"),
                                 QStringLiteral("url:") + key + QStringLiteral("____response:") + reportedBody(body)
                                     + QStringLiteral("____errorMessage:") + error.description
                                     + QStringLiteral("____errorDesc:JSON解析错误"));
        return deliverUnread(body, error);
    }
    if (!mapping)
        return deliver({});
    const RecordPtr reply = json.isObject() ? mapping->processObject(json.object()) : mapping->processArray(json.array());
    if (reply)
        return deliverReply(reply);
    takeBack();
    deliver({}, parseError("json mapping error params."));
}

// The delegate isn't told again what it has got as the kept copy, nor of a reply without content beside it.
void JsonHttpOperation::deliverReply(const RecordPtr &reply)
{
    const QVariant object = objectOf(reply);
    if (!reply->isValid()) {
        takeBack();
        if (!m_copy)
            deliver(object);
        return;
    }
    unanswered = {};
    if (enableCache) {
        const auto archive = Archive::bytes(object);
        if (archive && JsonDataCache::singleton().needUpdateCacheWithArchive(*archive, key))
            JsonDataCache::singleton().saveArchive(*archive, key);
        if (archive && archive == m_copy)
            return;
    }
    deliver(object);
}

void JsonHttpOperation::deliverUnread(const QByteArray &body, const Error &parserError)
{
    takeBack();
    try {
        deliver(body, parserError);
    } catch (const std::exception &exception) {
        if (exceptionEnable)
            publishFailureRecord(QStringLiteral("03."),
                                 QStringLiteral("url:") + key + QStringLiteral("____response:") + reportedBody(body)
                                     + QStringLiteral("____errorMessage:") + QString::fromUtf8(exception.what())
                                     + QStringLiteral("____errorDesc:处理错误返回时异常:") + QString::number(response().status));
    }
}

void JsonHttpOperation::downloadFailed(const Error &error)
{
    if (exceptionEnable && error.code != UrlErrorConnectionLost && error.code != UrlErrorCancelled) {
        if (response().status > 0 && response().status != 200)
            publishStatus();
        else if (error.code != 0 && !key.isEmpty() && !error.description.isEmpty())
            publishFailureRecord(QStringLiteral("01.100002"),
                                 QStringLiteral("url:") + key + QStringLiteral("____errorMessage:") + error.description + u'@');
    }
    takeBack();
    deliver({}, error);
}

void JsonHttpOperation::publishStatus() const
{
    if (exceptionEnable)
        publishFailureRecord(QStringLiteral("01.10%1").arg(response().status),
                             QStringLiteral("errorDesc:http request failured____url:")
                                 + response().url.toString(QUrl::FullyEncoded) + QStringLiteral("____statusCode:")
                                 + QString::number(response().status) + QStringLiteral("____response:") + reportedBody(response().body));
}
