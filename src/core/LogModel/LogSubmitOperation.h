#pragma once
#include "NetworkModel/NetworkModel.h"

class LogSubmitData : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(LogSubmitData, RestAutoMappingObject)
    OPTIONAL(appLog)
};

// What the collector answers.
class LogSubmit : public RestAutoMappingObject, public RIVOReplyModelProtocol
{
    Q_GADGET
    RECORD(LogSubmit, RestAutoMappingObject)
    VALUE(err_code)
    VALUE(err_msg)
    ONE(LogSubmitData, data)
public:
    bool validate() const override { return integer(err_code) == 200; }
    bool isRefusal() const { return integer(err_code) >= 400; }        // sending it again won't help
};

// One upload of feedback. A failed one is archived as it stands and sent again later.
class LogSubmitOperation : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(LogSubmitOperation, RestAutoMappingObject)
    VALUE(method)
    VALUE(URLString)
    VALUE(requestParams)                                // the form's fields
    VALUE(customRequestHeaders)
    VALUE(timeoutInterval)
    VALUE(zipFilePath)                                  // the package; empty when there is none
    VALUE(requestStartTimestamp)                        // seconds since 1970; 0 until then
    VALUE(requestFinishTimestamp)
    VALUE(retryTimes)
public:
    using Ptr = std::shared_ptr<LogSubmitOperation>;
    using Success = std::function<void(const Ptr &, const std::shared_ptr<LogSubmit> &reply)>;     // null: unreadable
    using Failure = std::function<void(const Ptr &, const Error &)>;
    std::weak_ptr<HttpOperation> requestOperation;
    bool isSent = false;                                // at least in part: the collector was reached
    Success successBlock;
    Failure failureBlock;
    void setCompletionBlock(Success success, Failure failure)
    {
        successBlock = std::move(success);
        failureBlock = std::move(failure);
    }
};
