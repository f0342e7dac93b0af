#include "NetworkModel/ServiceCall.h"
#include "NetworkModel/ApiPath.h"
#include "NetworkModel/ZoderiJsonHttpOperationConfig.h"

OperationPtr serviceCall(const QString &key, const QVariantMap &params, const RestObjectMapping *mapping, ReplyCache cache,
                         TestTwin twin, const std::optional<CallBody> &body)
{
    const bool test = twin == TestTwin::Yes && !ZoderiJsonHttpOperationConfig::singleton().isProductEnvironment;
    const QString name = test ? QStringLiteral("test.") + key : key;
    const QString method = ApiPath::methodForKey(name);
    const QString path = ApiPath::absolutePathForKey(name);
    const bool cached = cache == ReplyCache::On;
    if (body)
        return ZoderiJsonHttpOperation::buildOperationWithHeader(method, path, params, body->header, body->postData, mapping,
                                                                 cached);
    return ZoderiJsonHttpOperation::buildOperation(method, path, params, mapping, cached);
}
