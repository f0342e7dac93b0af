#pragma once
#include <QString>

// The player kit as a whole.
class OrvoPlayer
{
public:
    static OrvoPlayer &shareInstance();                 // the first time drops ad films that are no longer listed
    static QString currentVersion() { return QStringLiteral("1.3.160217"); }
    void clearAllCache();                               // every film of an ad and the list of them
private:
    OrvoPlayer();
};
