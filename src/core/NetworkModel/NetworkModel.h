#pragma once
#include "NetworkModel/JsonOperationManager.h"

// A request model: a configuration and the manager its requests run on. The application shares one.
class NetworkModel : public std::enable_shared_from_this<NetworkModel>
{
public:
    static const std::shared_ptr<NetworkModel> &sharedModel();
    static JsonOperationManager &operationManager();    // of the shared model
};
