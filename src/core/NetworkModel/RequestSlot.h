#pragma once
#include "NetworkModel/JsonHttpOperation.h"

// The one request of its kind that a page has running. A new one replaces the old quietly.
//
//     void didDownloadedJsonData(sender, object, error) override
//     {
//         if (!information.accepts(sender)) return;   // an older request, or one that was called off
class RequestSlot
{
public:
    ~RequestSlot() { cancel(); }
    void start(const std::shared_ptr<JsonHttpOperation> &operation);
    void cancel();                                      // no answer comes any more
    bool accepts(const std::shared_ptr<JsonHttpOperation> &sender) const { return sender && sender == current; }
    const std::shared_ptr<JsonHttpOperation> &operation() const { return current; }
protected:
    std::shared_ptr<JsonHttpOperation> current;
};
