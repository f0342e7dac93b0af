#pragma once
#include "NetworkModel/JsonHttpOperation.h"

// A call whose reply must be acted on even when whoever made it is gone. Only for calls without a reply cache, which
// answer exactly once.
class DetachedCall : public JsonHttpOperationDelegate
{
public:
    using Reply = std::function<void(const std::shared_ptr<JsonData> &reply, const Error &error)>;     // no reply: it failed
    static OperationPtr start(const std::function<OperationPtr(JsonHttpOperationDelegate *)> &build, Reply reply)
    {
        auto *call = new DetachedCall;
        call->m_reply = std::move(reply);
        const OperationPtr operation = build(call);
        operation->startOperation();
        return operation;
    }
private:
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &, const QVariant &object, const Error &error) override
    {
        const std::unique_ptr<DetachedCall> self(this);
        m_reply(error ? nullptr : record<JsonData>(object), error);
    }
    Reply m_reply;
};
