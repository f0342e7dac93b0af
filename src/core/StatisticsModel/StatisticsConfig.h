#pragma once
#include "NetworkModel/ListedConfig.h"

// How reports are sent. Read at each decision, so that what the server changes counts at once.
class StatisticsConfig : public RIVOBaseModelConfigDelegate
{
    Q_GADGET
    RECORD(StatisticsConfig, RIVOBaseModelConfigDelegate)
    OPTIONAL(enableCatchException)
    OPTIONAL(baseUrl)
    OPTIONAL(developmentBaseUrl)
    OPTIONAL(useLocalDB)
    OPTIONAL(maxRecordCount)
    OPTIONAL(enableApiDurationRecord)
public:
    static const std::shared_ptr<StatisticsConfig> &sharedConfig() { return sharedConfigOf<StatisticsConfig>(); }
};
