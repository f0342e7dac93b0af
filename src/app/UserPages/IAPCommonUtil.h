#pragma once
#include "UserPages/IAPUtil.h"
#include <functional>

class BaseViewController;

// The ways to purchases and sign-in for all other rooms.
class IAPCommonUtil
{
public:
    // Called as the viewer closes the purchase page, which then goes by itself.
    using CloseBlock = std::function<void(BaseViewController *page, bool isBought)>;

    // The membership; where the user has paid for one that isn't proved yet, its receipt is sent again instead.
    static void openVIPWithUserId(const QString &userId, int entranceType, IAPResultDelegate *delegate, CloseBlock closeBlock = {});
    // `iapType` is "VIPFirst", "VIPOnly" or "SingleFirst"; `entranceType` says for the reports what led there.
    static void productWithVideoId(qint64 videoId, const QString &iapType, const QString &sourceType, int entranceType,
                                   CloseBlock closeBlock);
    static void buildIAPReceiptUploadWithDelegate(IAPResultDelegate *delegate);     // sends unconfirmed receipts again
    static void userLoginAction();
};
