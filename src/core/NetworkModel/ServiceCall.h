#pragma once
#include "NetworkModel/JsonHttpOperation.h"

enum class ReplyCache { Off, On };
enum class TestTwin { No, Yes };                        // Yes: outside production the key is "test." and the key

// What a call carries beside its parameters, which then travel in the query.
struct CallBody
{
    std::optional<QVariantMap> postData;
    QVariantMap header;
};

// One call of the service by its key in ApiPath, unstarted.
OperationPtr serviceCall(const QString &key, const QVariantMap &params, const RestObjectMapping *mapping, ReplyCache cache,
                         TestTwin twin = TestTwin::No, const std::optional<CallBody> &body = {});

// The same with its reply mapped to an Envelope.
template<class Envelope>
OperationPtr serviceCall(const QString &key, const QVariantMap &params, ReplyCache cache, TestTwin twin = TestTwin::No,
                         const std::optional<CallBody> &body = {})
{
    return serviceCall(key, params, &Envelope::restObjectMapping(), cache, twin, body);
}

// One whose reply is never kept: it belongs to one user, or to this moment.
template<class Envelope>
OperationPtr freshCall(const char *key, const QVariantMap &params = {})
{
    return serviceCall<Envelope>(QString::fromLatin1(key), params, ReplyCache::Off);
}
