#include "UserPages/IAPCommonUtil.h"
#include "LoginView/CommonActionUtil.h"
#include "MainView/MainViewController.h"
#include "UserPages/Purchase/NewIAPViewController.h"

void IAPCommonUtil::openVIPWithUserId(const QString &userId, int entranceType, IAPResultDelegate *delegate, CloseBlock closeBlock)
{
    if (IAPUtil::sharedHelper().isContainLocalVipTransactionWithUserId(userId))
        buildIAPReceiptUploadWithDelegate(delegate);
    else
        productWithVideoId(0, "VIPOnly", "VOD", entranceType, std::move(closeBlock));
}

void IAPCommonUtil::productWithVideoId(qint64 videoId, const QString &iapType, const QString &sourceType, int entranceType,
                                       CloseBlock closeBlock)
{
    BaseViewController *presenter = MainViewController::singleton()->frontPresenter();
    if (qobject_cast<NewIAPViewController *>(presenter->frontPage()))       // asked twice
        return;
    presenter->presentViewController(
        new PhoneNavigationViewController(new NewIAPViewController(videoId, iapType, sourceType, entranceType, std::move(closeBlock))));
}

void IAPCommonUtil::buildIAPReceiptUploadWithDelegate(IAPResultDelegate *delegate)
{
    IAPUtil::sharedHelper().uploadUnPostTransactionWithProgress(delegate);
}

void IAPCommonUtil::userLoginAction() { CommonActionUtil::userLoginWithTag(0, MainViewController::singleton(), true); }
