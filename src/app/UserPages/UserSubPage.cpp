/*
 * Gives the user centre's pages their common behaviour: appearance is passed on to SubPage, and
 * the member's button follows the user's data. Pages open others through push().
 */
#include "UserPages/UserSubPage.h"
#include "MainView/SubPage.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "WebPages/Pages/SettingsWebViewController.h"
#include "platform/Bundle.h"
#include "platform/NotificationCenter.h"

QString userPagesSetting(const QString &key) { return text(Bundle::propertyList("UserPages").value(key)); }

void UserSubPage::viewWillAppear(bool) { SubPage::viewWillAppear(); }

void UserSubPage::viewWillDisappear(bool) { SubPage::viewWillDisappear(this); }

void UserSubPage::showVipButtonIfWanted()
{
    const auto show = [this] {
        hasVipButton = integer(UserInfoAccesser::getUserInfo()->vipInfo->showVipDesc) == 1;
        if (hasVipButton)
            setVipImage();
    };
    // The same check runs now and at each such notification, so the button follows a sign-out
    // while the page is open.
    NotificationCenter::observe(this, "turnOnUpload", [show](const Notification &) { show(); });
    show();
}

void UserSubPage::vipAction()
{
    push(new SettingsWebViewController({}, text(UserInfoAccesser::getUserInfo()->vipInfo->vipDescUrl)));
}

void UserSubPage::push(BaseViewController *page)
{
    // push() takes over the page: without a navigation stack it is deleted, so callers mustn't use
    // it afterwards.
    if (PhoneNavigationViewController *stack = navigationController())
        stack->pushViewController(page);
    else
        delete page;
}
