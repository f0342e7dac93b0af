#pragma once
#include <QString>

// The player kit as a whole.
class OrvoPlayer
{
public:
    static OrvoPlayer &shareInstance();                 // made at launch, when it tidies up
    static QString currentVersion() { return QStringLiteral("1.3.160217"); }
    void removeUnusedFiles();                           // films of ads that are not listed, or long not played
    void clearAllCache();                               // every film of an ad and the list of them
private:
    OrvoPlayer();
};
