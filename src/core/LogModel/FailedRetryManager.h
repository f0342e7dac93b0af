#pragma once
#include "LogModel/LogSubmitOperation.h"

// When and how often a failed upload is sent again.
struct FailedRetryPolicy
{
    double retryInterval = 0;                           // seconds
    qint64 maxRetryTimes = 0;
    bool matchRetryIntervalCondition(double since) const;
    bool matchMaxRetryTimesCondition(qint64 count) const { return count < maxRetryTimes; }
};

struct FailedRetryObject
{
    LogSubmitOperation::Ptr operation;
    QString filePath;                                   // of its archive
};

// Failed uploads on disk, each an archive with its package beside it.
class FailedRetryManager
{
public:
    FailedRetryManager(const QString &rootDirectory, qint64 maxSize, const FailedRetryPolicy &policy);
    const QString rootDirectory;
    const qint64 maxSize;                               // bytes of all archives, packages not counted
    const FailedRetryPolicy failedRetryPolicy;

    bool push(const LogSubmitOperation::Ptr &operation);       // takes the package along; false: both are lost
    QList<FailedRetryObject> allOperations() const;     // drops what is damaged or goes beyond the size
    void clear() const;
};
