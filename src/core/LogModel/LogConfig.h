#pragma once
#include "NetworkModel/ListedConfig.h"

// Where log lines go and how feedback is sent. The service's configuration changes it before the facility is loaded.
class LogConfig : public RIVOBaseModelConfigDelegate
{
    Q_GADGET
    RECORD(LogConfig, RIVOBaseModelConfigDelegate)
    VALUE(maxLogFileSize)                               // bytes; below 1: 1 MiB
    VALUE(maxLogFileCount)                              // below 1: 2
    VALUE(retryInterval)                                // seconds; read through its getter
    VALUE(maxRetryTimes)                                // read through its getter
    VALUE(baseUrl)
    VALUE(developmentBaseUrl)
public:
    static const std::shared_ptr<LogConfig> &sharedConfig() { return sharedConfigOf<LogConfig>(); }
    QVariant getRetryInterval();                        // at least 60; kept so
    QVariant getMaxRetryTimes();                        // at most 10; kept so
    void updateWithConfig(const ListedConfig &other) override;
    QString currentBaseUrl() const { return text(flag(developmentEnvironment) ? developmentBaseUrl : baseUrl); }
};
