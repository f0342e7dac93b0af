/*
 * Bounds the retry settings in place: updateWithConfig() calls both getters just for that, so an
 * interval of 0 is stored as 60.
 */
#include "LogModel/LogConfig.h"

QVariant LogConfig::getRetryInterval()
{
    if (number(retryInterval) <= 59)
        retryInterval = 60;
    return retryInterval;
}

QVariant LogConfig::getMaxRetryTimes()
{
    if (number(maxRetryTimes) > 10)
        maxRetryTimes = 10;
    return maxRetryTimes;
}

void LogConfig::updateWithConfig(const ListedConfig &other)
{
    RIVOBaseModelConfigDelegate::updateWithConfig(other);
    getRetryInterval();
    getMaxRetryTimes();
}

#include "moc_LogConfig.cpp"
