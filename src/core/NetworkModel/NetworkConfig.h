#pragma once
#include "NetworkModel/ListedConfig.h"

// The request layer's configuration. Never changes once it is read.
class NetworkConfig : public RIVOBaseModelConfigDelegate
{
    Q_GADGET
    RECORD(NetworkConfig, RIVOBaseModelConfigDelegate)
    VALUE(baseUrl)
    VALUE(developmentBaseUrl)
    OPTIONAL(requestTiemout)
    OPTIONAL(cachePolicy)
    VALUE(canStatistics)
    OPTIONAL(canFilterHTML)
    OPTIONAL(requestSerializer)
public:
    static const std::shared_ptr<NetworkConfig> &sharedConfig() { return sharedConfigOf<NetworkConfig>(); }
    QString currentBaseUrl() const { return text(flag(developmentEnvironment) ? developmentBaseUrl : baseUrl); }
};
