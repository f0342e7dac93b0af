#pragma once
#include "NetworkModel/Ask.h"
#include "ServiceApi/RSADataAccesser.h"
#include "platform/RunLoop.h"

// The service's key as one form uses it: fetched for each password, since the service may have changed it. The one from
// before serves where that fails.
class ServiceKey
{
public:
    void whenReady(Call ready, Call failed);            // one of the two follows. Until then, further calls are ignored
    static QString encrypt(const QString &password);    // empty without a key, and for an empty password

private:
    Ask<RsaKeyConn> rsaKeyOperation;
    bool m_isFetching = false;
};
