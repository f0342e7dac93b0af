#pragma once
#include "BaseKit/YRSafeMutableDictionary.h"

// What the page views remember while the program runs: the current page, and for each page the one before.
class StatisticsMemoryCache
{
public:
    static YRSafeMutableDictionary &defaultMemoryCache();
    static void setObject(const QVariant &object, const QString &key) { defaultMemoryCache().setObject(object, key); }
    static QVariant objectForKey(const QString &key) { return defaultMemoryCache().objectForKey(key); }
    static void removeObjectForKey(const QString &key) { defaultMemoryCache().removeObjectForKey(key); }
    static void setArrayObject(const QVariant &object, const QString &key);    // appends to the list there, or starts one
    static void removeArrayObject(const QVariant &object, const QString &key);
};
