/*
 * Holds one dictionary for the whole process and adds list editing to it.
 */
#include "StatisticsModel/StatisticsMemoryCache.h"

YRSafeMutableDictionary &StatisticsMemoryCache::defaultMemoryCache()
{
    static YRSafeMutableDictionary *const shared = new YRSafeMutableDictionary;
    return *shared;
}

void StatisticsMemoryCache::setArrayObject(const QVariant &object, const QString &key)
{
    const std::lock_guard guard(defaultMemoryCache());
    const QVariant held = objectForKey(key);
    // A key that holds something other than a list is left as it is. The guard spans reading and
    // writing, so two threads appending at once both keep their object.
    if (object.isValid() && (!held.isValid() || held.typeId() == QMetaType::QVariantList))
        setObject(held.toList() << object, key);
}

void StatisticsMemoryCache::removeArrayObject(const QVariant &object, const QString &key)
{
    const std::lock_guard guard(defaultMemoryCache());
    QVariantList list = objectForKey(key).toList();
    // Written back only if something was removed, so a missing key doesn't turn into an empty
    // list.
    if (list.removeAll(object))
        setObject(list, key);
}
