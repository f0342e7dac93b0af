#pragma once
#include "platform/Keychain.h"
#include <QVariant>

// Objects kept in the keychain, one under each service name such as "zoderi.iphone.account".
class KeyChainUtils
{
public:
    static int save(const QString &service, const QVariant &object);    // 0, or why the old one is still on the disk
    static QVariant load(const QString &service);       // invalid when there is none or it can't be read
    static int remove(const QString &service);
};
