#pragma once
#include "NetworkModel/RIVORequestOperation.h"

class Push : public RestAutoMappingObject               // what a tapped message opens
{
    Q_GADGET
    RECORD(Push, RestAutoMappingObject)
    VALUE(type)                                         // 1 video, 2 web page, 3 live, 4 paid live
    VALUE(videoId)
    VALUE(content)                                      // the page's address
    VALUE(activityId)
public:
    static std::shared_ptr<Push> instance(const QVariantMap &payload);
};

// Tells the service whether and how this device takes messages. Sent at once, never repeated.
class PostPushOperation
{
public:
    static void buildOperationWithParams(const QVariantMap &params, const RIVORequestOperation::Success &success,
                                         const RIVORequestOperation::Failure &failure);
};
