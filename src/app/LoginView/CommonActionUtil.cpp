#include "LoginView/CommonActionUtil.h"
#include "LoginView/LoginViewController.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "platform/Log.h"
#include "platform/NotificationCenter.h"

void CommonActionUtil::userLoginWithTag(int tag, BaseViewController *controller, bool isAllowRefresh)
{
    if (tag == 2)
        NotificationCenter::post("VODVIEW_ROTATE_NOTIFICATION", 1);
    if (!controller)
        return;
    allowRefresh = isAllowRefresh;
    LogInfo("Login|", QStringLiteral("LoginEntrance:%1").arg(tag));
    auto *page = new LoginViewController;
    if (isAllowRefresh)                                 // what plays waits for the viewer
        page->playersHold = OrvoPlayerUtils::players().hold(Holds::PageOver);
    page->show();
}

// "turnOnUpload" follows the end of a sign-in, too, and what plays then plays on.
bool CommonActionUtil::isAllowRefresh() { return allowRefresh && UserInfoAccesser::isLogin(); }
