#include "NetworkModel/RequestSlot.h"
#include <utility>

void RequestSlot::start(const std::shared_ptr<JsonHttpOperation> &operation)
{
    cancel();
    current = operation;
    if (operation)
        operation->startOperation();
}

void RequestSlot::cancel()
{
    const auto old = std::exchange(current, nullptr);
    if (!old)
        return;
    old->delegate = nullptr;
    old->cancel();
}
