#pragma once
#include "MoviePlayerView/Widgets/ControlView/InteractionTipsView.h"
#include "NetworkModel/RequestSlot.h"

// Fetches the tips of one video at a time. Of a failure nobody hears.
class InteractionTipsInfoManager : private JsonHttpOperationDelegate
{
public:
    void loadInteractionTipsInfo(const QString &videoId, std::function<void(const InteractionTips &)> completion)
    {
        m_block = std::move(completion);
        m_request.start(InteractionTipsOperation::getInteractionDataWith(videoId, this));
    }
    void cancel() { m_request.cancel(); }

private:
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &error) override
    {
        const auto reply = record<InteractionTipsOperation>(object);
        if (m_request.accepts(sender) && reply && !error && integer(reply->err_code) == 200)
            m_block(reply->dataRecords());
    }
    std::function<void(const InteractionTips &)> m_block;
    RequestSlot m_request;
};
