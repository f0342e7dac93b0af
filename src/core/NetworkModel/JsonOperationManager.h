#pragma once
#include "NetworkModel/RIVORequestOperation.h"
#include "platform/Http.h"
#include <memory>

class NetworkModel;
class NetworkConfig;

// The HTTP manager of both request paths: base URL, serialiser, the one operation queue,
// and the reply handling of the newer path.
class JsonOperationManager : public HttpManager
{
public:
    explicit JsonOperationManager(const QUrl &baseUrl);
    std::weak_ptr<NetworkModel> model;
    std::shared_ptr<NetworkConfig> networkConfig() const;   // the model's; without one every switch is off

    using Operation = std::shared_ptr<HttpOperation>;
    using Success = std::function<void(const Operation &, const QByteArray &)>;
    using Failure = std::function<void(const Operation &, const Error &)>;
    // Equips an operation that was built elsewhere.
    void configRequestOperation(HttpOperation &operation, Success success, Failure failure);

    // The reply as a record. Without a class `success` gets the body as received, a failure goes to `failure`,
    // and nothing comes back.
    RecordPtr processResponseObject(const Operation &operation, const QByteArray &body, const RecordClass *classType,
                                    int responseType, const RIVORequestOperation::Success &success,
                                    const RIVORequestOperation::Failure &failure);
    // No call of the service answers in XML: such a reply gives nothing, and nobody is called.
    RecordPtr processXMLResponseObject(const Operation &, const QByteArray &, const RecordClass *, const RIVORequestOperation::Success &,
                                       const RIVORequestOperation::Failure &) { return nullptr; }
    static QVariant parseResponseData(const QByteArray &body, int responseType, QString *parsingError);
    void processRecordFailure(const Operation &operation, const Error &error);

    QString makeRequestKey(const QString &method, const QString &url, const QVariantMap &parameters) const;
    QVariant checkCache(const QString &method, const QString &url, const QVariantMap &parameters) const;
    bool existCacheForKey(const QString &key) const;
    RecordPtr fetchLocalCache(const QString &method, const QString &url, const QVariantMap &parameters,
                              const RecordClass *classType) const;
    // Keeps a valid reply; whether it is to be delivered.
    bool updateCache(const QString &method, const QString &url, const QVariantMap &parameters, bool enableCache,
                     const RecordPtr &reply);

private:
    bool canStatistics() const;
};
