#pragma once
#include <QString>

// The calls of the service by key, from the property list ApiPath. What the list doesn't have is a null text and a log line.
class ApiPath
{
public:
    static QString methodForKey(const QString &key);
    static QString domainForKey(const QString &key);
    static QString pathForKey(const QString &key);
    static QString absolutePathForKey(const QString &key);      // with the call's own server, where it has one
};
