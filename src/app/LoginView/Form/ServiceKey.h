#pragma once
#include "NetworkModel/Ask.h"
#include "ServiceApi/RSADataAccesser.h"
#include "platform/RunLoop.h"

// The service's key as one form uses it: the stored one, or else one that it fetches, once.
class ServiceKey
{
public:
    enum Failure { NotFetched, StillMissing };          // the request brought no certificate; the one try is used up
    bool wantsFreshKey = false;                         // the first use fetches one whatever is stored

    // One of the two follows, at once or after the request. While that runs, further calls are ignored.
    void whenReady(Call ready, std::function<void(Failure)> failed);
    static QString encrypt(const QString &password);    // empty without a key, and for an empty password

private:
    Ask<RsaKeyConn> rsaKeyOperation;
    bool isAreadyRetry = false;
    bool m_isFetching = false;
};
