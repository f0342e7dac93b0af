#include "NetworkModel/JsonOperationManager.h"

RecordPtr JsonOperationManager::fetchLocalCache(const QString &, const QString &, const QVariantMap &, const RecordClass *) const
{
    return nullptr;
}

bool JsonOperationManager::updateCache(const QString &, const QString &, const QVariantMap &, bool, const RecordPtr &)
{
    return true;
}
