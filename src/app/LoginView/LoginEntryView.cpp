#include "LoginView/LoginEntryView.h"
#include "ServiceApi/ModuleConfig.h"
#include "ServiceApi/ReviewStateAccesser.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/UserDefaults.h"
#include <QPointer>

LoginEntryView::LoginEntryView(LoginViewClickDelegate *delegate)
    : LoginBaseView(delegate), keyChainDic(UserInfoAccesser::getAccountFromKeyChain()), isShowKeyChainView(keyChainDic.size() > 2)
{
    if (isShowKeyChainView && !flag(UserInfoAccesser::getUserSignConfig()->isLoginCaptcha)) {
        const QString nickName = text(keyChainDic.value("nickName"));
        keyChainLoginButton = QStringLiteral("以%1身份登录").arg(nickName);
        keyChainReturnButton = QStringLiteral("我不是%1").arg(nickName);
        card = KeyChainCard;
    }
    SocialKit::of(SocialKit::WeChat).registerApp(SocialKit::setting("WeChatLoginAppId"));
    NotificationCenter::observe(this, "SSOLoading", [this](const Notification &) { isBusy = true; });
    NotificationCenter::observe(this, "SSOSuccess", [this](const Notification &) { sendEvent(LoginViewClickDelegate::Close); });
    NotificationCenter::observe(this, "SSOFail", [this](const Notification &notice) {
        const QString message = text(notice.object);
        showErrorMsg(message.isEmpty() ? signInFailedMessage : message);
    });
    hasSocialButtons = integer(ReviewStateAccesser::getReviewStatus()) != 1;
}

void LoginEntryView::click(int tag)
{
    if (isBusy && tag != LoginViewClickDelegate::Close)
        return;
    switch (tag) {
    case LoginViewClickDelegate::Account:
    case LoginViewClickDelegate::Close:
    case LoginViewClickDelegate::Register: return sendEvent(tag);
    case LoginViewClickDelegate::QQ: return qqButtonPressed();
    case LoginViewClickDelegate::WeChat: return weixinButtonPress();
    case LoginViewClickDelegate::Weibo: return weiboButtonPressed();
    }
}

void LoginEntryView::keyChainReturn()
{
    isShowKeyChainView = false;
    UserDefaults::set("needHiddenUserName", 1);
    UserDefaults::synchronize();
    showKeyChainView();
}

void LoginEntryView::showKeyChainView()
{
    if (isShowKeyChainView || card != KeyChainCard)
        return;
    card = Changing;
    KeyWindow::shared().panelChanged();
    DelayedCalls::after(0.25, this, [this] { card = MainCard; });
}

void LoginEntryView::keyChainLogin()
{
    isShowKeyChainView = false;
    loginAction();
}

void LoginEntryView::loginAction()
{
    if (keyChainDic.size() <= 2 || isBusy)
        return;
    isBusy = true;
    m_key.whenReady([this] {
        const QString password = ServiceKey::encrypt(text(keyChainDic.value("passWord")));
        if (password.isEmpty())
            return showErrorMsg(signInFailedMessage);
        const QVariantMap params{{"username", keyChainDic.value("account")}, {"password", password}};
        userLoginOperation.ask(UserLoginConn::buildOperation(params, false),
                               [this](const auto &reply) { finishSignIn(SignInPath::Quick, reply->dataRecord()); }, [this](const NoAnswer &why) {
            if (why.code() == WrongAccount)
                UserInfoAccesser::deleteAccountInKeyChain();
            showErrorMsg(refusalMessage(why));
        });
    }, [this] { showErrorMsg(networkBusyMessage); });
}

static bool isInstalledOrSaid(const SocialKit &kit)
{
    if (!kit.isInstalled)
        (new AlertView({}, QStringLiteral("未安装%1客户端").arg(kit.name()), "确定"))->show();
    return kit.isInstalled;
}

static void authorizeWith(SocialKit &kit, const SocialAuthorization &authorization, SocialKit::Reply reply)
{
    if (kit.authorize(authorization, reply) != SocialKit::Sent)
        reply({});
}

SocialKit::Reply LoginEntryView::replyOf(SocialKit::Platform platform)
{
    return [self = QPointer(this), platform](const SocialAnswer &answer) {
        if (!self)
            return;
        self->qqPress = true;
        self->m_social.authorized(platform, answer);
    };
}

void LoginEntryView::qqButtonPressed()
{
    SocialKit &kit = SocialKit::of(SocialKit::QQ);
    if (!qqPress || !isInstalledOrSaid(kit))
        return;
    qqPress = false;
    DelayedCalls::after(1, this, "canQQLoginPress", [this] { qqPress = true; });
    kit.registerApp(SocialKit::setting("QQAppId"));
    SocialAuthorization authorization;
    authorization.scope = QStringList{"get_user_info", "get_simple_userinfo", "add_t"};
    authorizeWith(kit, authorization, replyOf(SocialKit::QQ));
}

void LoginEntryView::weixinButtonPress()
{
    SocialKit &kit = SocialKit::of(SocialKit::WeChat);
    if (!isInstalledOrSaid(kit))
        return;
    SocialAuthorization authorization;
    authorization.scope = QStringList{"snsapi_userinfo"};
    authorization.state = "zoderi_iphone";
    authorizeWith(kit, authorization, replyOf(SocialKit::WeChat));
}

void LoginEntryView::weiboButtonPressed()
{
    SocialKit &kit = SocialKit::of(SocialKit::Weibo);
    if (!isInstalledOrSaid(kit))
        return;
    SocialAuthorization authorization;
    authorization.redirectUri = SocialKit::setting("WeiboRedirectUri");
    authorization.opensInstallPage = true;
    authorizeWith(kit, authorization, replyOf(SocialKit::Weibo));
}

void LoginEntryView::ssoOutButtonPressed()
{
    SocialKit::of(SocialKit::Weibo).signOut(SocialSignIn::wbtoken, "user1",
                                            [self = QPointer(this)](const QString &result, const QString &error) {
        if (self)
            (error.isEmpty() ? new AlertView("收到网络回调", result, "确定") : new AlertView("请求异常", error, "确定"))->show();
    });
}
