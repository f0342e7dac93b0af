#pragma once
#include "NetworkModel/JsonHttpOperation.h"

enum class ReplyCache { Off, On };
enum class TestTwin { No, Yes };                        // Yes: outside production the key is "test." and the key

// One call of the service by its key in ApiPath, unstarted.
OperationPtr serviceCall(JsonHttpOperationDelegate *delegate, const QString &key, const QVariantMap &params,
                         const RestObjectMapping *mapping, ReplyCache cache, TestTwin twin = TestTwin::No);

// The same with its reply mapped to an Envelope.
template<class Envelope>
OperationPtr serviceCall(JsonHttpOperationDelegate *delegate, const QString &key, const QVariantMap &params,
                         ReplyCache cache, TestTwin twin = TestTwin::No)
{
    return serviceCall(delegate, key, params, &Envelope::restObjectMapping(), cache, twin);
}
