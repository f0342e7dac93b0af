#pragma once
#include "NetworkModel/JsonOperationManager.h"
#include "NetworkModel/RIVORequestOperation.h"

class NetworkConfig;

// A request model: a configuration and the manager its requests run on. The application shares one;
// a module with a server of its own makes another.
class NetworkModel : public std::enable_shared_from_this<NetworkModel>
{
public:
    static const std::shared_ptr<NetworkModel> &sharedModel();
    static JsonOperationManager &operationManager();    // of the shared model

    void loadWithConfig(const RecordPtr &config);       // a NetworkConfig, which must outlive the model
    void unload();
    void requestWithOperation(const RIVORequestOperation::Ptr &operation);  // any thread

    std::weak_ptr<NetworkConfig> config;
    std::shared_ptr<JsonOperationManager> manager;
    QVariantMap defaultParams;                          // for requests that ask for them
    void setDefaultRequestParams(const QVariantMap &params) { defaultParams = params; }

private:
    HttpRequest built(const RIVORequestOperation &operation) const;
};
