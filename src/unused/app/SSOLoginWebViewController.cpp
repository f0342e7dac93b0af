/*
 * Runs a sign-in through a web page and closes the page when it ends. Each address about to load
 * is offered to m_signOn, and a caught one puts up a waiting notice. The end of the sign-in
 * arrives through the callback given in the constructor and leads to dismiss, while the back
 * button cancels and posts "SSOFail".
 */
#include "unused/app/SSOLoginWebViewController.h"
#include "MainView/SubPage.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"

SSOLoginWebViewController::SSOLoginWebViewController()
    : m_signOn([this](const QString &failure) { onNextTurn(this, [this, failure] { dismiss(failure); }); })
{
    hasDarkToolBar = true;
}

QString SSOLoginWebViewController::errorString(int code)
{
    switch (code) {
    case 2100: return "登录密码错误";
    case 2101: return "帐号已经被管理员删除";
    case 2102: return "无此用户名";
    }
    return "服务器正忙，请稍后重试";
}

void SSOLoginWebViewController::viewDidLoad()
{
    RedirectViewController::viewDidLoad();
    insertCustomNavigationBar();
    setBackButton([this] { backButtonClick(); });
}

BaseViewController *SSOLoginWebViewController::hudPage()
{
    // The notice must be shown and hidden on the same page, so each use asks here.
    return navigationController() ? static_cast<BaseViewController *>(navigationController()) : this;
}

bool SSOLoginWebViewController::webViewShouldStartLoadWithRequest(const QString &url)
{
    if (m_signOn.catchRedirect(url))
        hudPage()->showWithLabel("第三方帐号登录中");
    // A caught address is still loaded, and the base class's own filter is not applied.
    return true;
}

void SSOLoginWebViewController::backButtonClick()
{
    m_signOn.cancelOperation();
    hudPage()->hideHUD();
    NotificationCenter::post("SSOFail");
    // With other pages below, only this one leaves the stack; as the first page it is dismissed.
    if (navigationController() && navigationController()->viewControllers().size() > 1)
        SubPage::popSelf(this);
    else
        dismissViewController();
}

void SSOLoginWebViewController::dismiss(const QString &message)
{
    hudPage()->hideHUD();
    if (!message.isEmpty())
        (new AlertView({}, message, "确定"))->show();
    dismissViewController();
}

#include "moc_SSOLoginWebViewController.cpp"
