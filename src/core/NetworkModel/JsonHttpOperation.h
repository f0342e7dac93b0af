#pragma once
#include "NetworkModel/JsonData.h"
#include "platform/Http.h"
#include "platform/Weak.h"

class JsonHttpOperation;

class JsonHttpOperationDelegate : public Delegate
{
public:
    // `object` is the mapped reply, the raw bytes of one that can't be read, or nothing. Main thread.
    virtual void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> & /*sender*/, const QVariant & /*object*/,
                                       const Error & /*error*/) {}
};

class BaseOperation : public HttpOperation
{
public:
    using HttpOperation::HttpOperation;
    QString key;                                        // of the reply cache: the whole request URL
};

// One call of the service. With the cache on, its delegate may hear twice: the kept copy, then a reply that differs.
class JsonHttpOperation : public BaseOperation
{
public:
    JsonHttpOperation(JsonHttpOperationDelegate *delegate, const HttpRequest &request, const RestObjectMapping *mapping,
                      const QString &key, bool enableCache, bool exceptionEnable = true);
    Weak<JsonHttpOperationDelegate> delegate;
    const RestObjectMapping *mapping;
    QString method;
    bool enableCache;
    bool exceptionEnable;
    bool useDefaultParams = true;

    void startOperation();
    void reset();
};

class ZoderiJsonHttpOperation : public JsonHttpOperation
{
public:
    using JsonHttpOperation::JsonHttpOperation;
    using Ptr = std::shared_ptr<ZoderiJsonHttpOperation>;
    QString tag;

    static Ptr buildOperation(JsonHttpOperationDelegate *delegate, const QString &method, const QString &path,
                              const QVariantMap &params, const RestObjectMapping *mapping, bool enableCache = true);
    // The other builders of requests and operations follow here.
};
using PhoneJsonHttpOperation = ZoderiJsonHttpOperation;
using OperationPtr = ZoderiJsonHttpOperation::Ptr;
