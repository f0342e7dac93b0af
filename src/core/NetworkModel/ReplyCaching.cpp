#include "NetworkModel/Guarded.h"
#include "NetworkModel/JsonDataCache.h"
#include "NetworkModel/JsonOperationManager.h"
#include <QJsonDocument>
#include <QJsonObject>

QString JsonOperationManager::makeRequestKey(const QString &method, const QString &url, const QVariantMap &parameters) const
{
    const QString argument = parameters.isEmpty()
        ? QString() : QString::fromUtf8(QJsonDocument(QJsonObject::fromVariantMap(parameters)).toJson(QJsonDocument::Compact));
    return QStringLiteral("Method:") + method + QStringLiteral(" Url:") + resolved(url).toString(QUrl::FullyEncoded)
        + QStringLiteral(" Argument:") + argument;
}

// The cache takes what follows a "?" for a query and drops parts of it, which here would mix up different arguments.
static QString whole(QString key)
{
    return key.replace(u'?', QLatin1String("%3F"));
}

QVariant JsonOperationManager::checkCache(const QString &method, const QString &url, const QVariantMap &parameters) const
{
    return JsonDataCache::singleton().loadFromDiskWithKey(whole(makeRequestKey(method, url, parameters)));
}

bool JsonOperationManager::existCacheForKey(const QString &key) const
{
    return isPresent(JsonDataCache::singleton().loadFromDiskWithKey(whole(key)));
}

RecordPtr JsonOperationManager::fetchLocalCache(const QString &method, const QString &url, const QVariantMap &parameters,
                                                const RecordClass *classType) const
{
    RecordPtr kept;
    guarded(__func__, "processLocalCache", [&] {
        if (classType)
            kept = record<DynamicCodingJsonData>(checkCache(method, url, parameters));
        if (kept && !kept->recordClass().isKindOf(*classType))
            kept = nullptr;
        if (const auto model = std::dynamic_pointer_cast<RIVOReplyModelProtocol>(kept))
            model->setIsFromCache(true);
    });
    return kept;
}

bool JsonOperationManager::updateCache(const QString &method, const QString &url, const QVariantMap &parameters, bool enableCache,
                                       const RecordPtr &reply)
{
    if (!enableCache)
        return true;
    bool changed = false;
    QString key;
    guarded(__func__, "updateCache", [&] {
        const auto model = std::dynamic_pointer_cast<RIVOReplyModelProtocol>(reply);
        if (!model)
            return;
        key = makeRequestKey(method, url, parameters);
        const QVariant object = objectOf(reply);
        changed = model->validate() && JsonDataCache::singleton().needUpdateCacheWithData(object, whole(key));
        if (changed)
            JsonDataCache::singleton().saveData(object, whole(key));
    });
    return changed || key.isEmpty() || !existCacheForKey(key);
}
