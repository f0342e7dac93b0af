#pragma once
#include "NetworkModel/JsonHttpOperation.h"

// What a reply brings; none when the request failed or was refused.
template<class Data>
std::shared_ptr<Data> acceptedData(const QVariant &object, const Error &error)
{
    const auto reply = error ? nullptr : record<JsonData>(object);
    return reply && integer(reply->err_code) == 200 ? record<Data>(reply->data) : nullptr;
}
