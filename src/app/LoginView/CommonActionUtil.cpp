#include "LoginView/CommonActionUtil.h"
#include "MainView/PlaceholderViewController.h"
#include "NetworkModel/RequestSlot.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "platform/Log.h"
#include "platform/NotificationCenter.h"

namespace {

// There is no form for an own account yet: the page offers the one that the service lends.
class SignInPage : public PlaceholderViewController, public JsonHttpOperationDelegate
{
public:
    SignInPage() : PlaceholderViewController("登录", "还不能用自己的账号登录")
    {
        modalPresentationStyle = OverCurrentContext;    // the page below stays as it is
        choices = {"以体验用户登录", "取消"};
        leave = [this] { dismissViewController(); };
        choose = [this](int choice) {
            if (choice == 0)
                m_request.start(UserCheckUpdateConn::buildGetReviewTicketOperation(this));
            else
                leave();
        };
    }
private:
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &, const QVariant &object, const Error &) override
    {
        const auto reply = record<JsonData>(object);
        const auto user = reply ? record<UserInfoData>(reply->data) : nullptr;
        if (!user || text(user->ticket).isEmpty())
            return showErrorToast("登录失败");
        UserInfoAccesser::saveUserTicket(text(user->ticket));
        UserInfoAccesser::saveUserData(user);
        leave();
        NotificationCenter::post("turnOnUpload");
    }
    RequestSlot m_request;
};

}

void CommonActionUtil::userLoginWithTag(int tag, BaseViewController *controller, bool isAllowRefresh)
{
    if (tag == 2)
        NotificationCenter::post("VODVIEW_ROTATE_NOTIFICATION", 1);
    if (!controller)
        return;
    allowRefresh = isAllowRefresh;
    LogInfo("Login|", QStringLiteral("LoginEntrance:%1").arg(tag));
    controller->presentViewController(new SignInPage);
}
