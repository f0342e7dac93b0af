#pragma once
#include "NetworkModel/ListedConfig.h"

class DownloadConfig : public RIVOBaseModelConfigDelegate
{
    Q_GADGET
    RECORD(DownloadConfig, RIVOBaseModelConfigDelegate)
    VALUE(canStatistics)
public:
    static const std::shared_ptr<DownloadConfig> &sharedConfig() { return sharedConfigOf<DownloadConfig>(); }
};
