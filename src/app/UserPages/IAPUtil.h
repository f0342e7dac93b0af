#pragma once
#include "platform/Weak.h"
#include <QString>

// Hears how sending receipts again went.
class IAPResultDelegate : public Delegate
{
public:
    virtual void iapSuccess() {}
    virtual void iapFailed() {}
    virtual void iapUnLogin() {}
};

// Purchases that the service hasn't confirmed. Nothing can be bought yet, so there are none.
class IAPUtil
{
public:
    static IAPUtil &sharedHelper()
    {
        static IAPUtil shared;
        return shared;
    }
    bool isContainLocalVipTransactionWithUserId(const QString & /*userId*/) const { return false; }
    bool isContainLocalVideoTransactionWithVideoId(qint64 /*videoId*/, const QString & /*userId*/) const { return false; }
    Weak<IAPResultDelegate> iapDelegate;
};
