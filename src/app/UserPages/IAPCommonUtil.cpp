#include "UserPages/IAPCommonUtil.h"
#include "MainView/MainViewController.h"
#include "MainView/PlaceholderViewController.h"
#include "LoginView/CommonActionUtil.h"
#include "platform/RunLoop.h"

// Nobody can pay yet: the page only asks what would have come of it.
void IAPCommonUtil::productWithVideoId(qint64, const QString &iapType, const QString &, int, CloseBlock closeBlock)
{
    auto *page = new PlaceholderViewController(iapType == "SingleFirst" ? "购买影片" : "开通会员", "这里还不能付款");
    const auto close = [=](bool isBought) {
        if (closeBlock)
            closeBlock(page, isBought);
        page->dismissViewController();
    };
    page->choices = {"当作已购买", "取消"};
    page->choose = [=](int choice) { close(choice == 0); };
    page->leave = [=] { close(false); };
    MainViewController::singleton()->presentViewController(page);
}

void IAPCommonUtil::buildIAPReceiptUploadWithDelegate(IAPResultDelegate *delegate)
{
    IAPUtil &purchases = IAPUtil::sharedHelper();
    purchases.iapDelegate = delegate;
    onMainThread([&purchases] {
        if (purchases.iapDelegate)
            purchases.iapDelegate->iapFailed();         // there is nothing to send
    });
}

void IAPCommonUtil::userLoginAction() { CommonActionUtil::userLoginWithTag(0, MainViewController::singleton(), true); }
