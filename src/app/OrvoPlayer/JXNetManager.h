#pragma once
#include "platform/Folders.h"
#include <QDir>

// Peer-to-peer acceleration. There is no kit for it on this system, so streams always come from their own addresses.
class JXNetManager
{
public:
    static JXNetManager &shareInstance()
    {
        static JXNetManager shared;
        return shared;
    }
    bool isP2PEnabled() const { return false; }
    static void clearP2PCache() { QDir(Folders::caches() + QStringLiteral("/p2pCache")).removeRecursively(); }
};
