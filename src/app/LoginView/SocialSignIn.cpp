#include "LoginView/SocialSignIn.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/SignIn.h"
#include "platform/NotificationCenter.h"

SocialSignIn &SocialSignIn::shared()
{
    static auto *const one = new SocialSignIn;
    return *one;
}

void SocialSignIn::fail(const QVariant &message) { NotificationCenter::post("SSOFail", message); }

void SocialSignIn::authorized(SocialKit::Platform platform, const SocialAnswer &answer)
{
    if (answer.outcome != SocialAnswer::Done || (platform == SocialKit::QQ && answer.accessToken.isEmpty()))
        return fail();
    if (platform == SocialKit::Weibo)
        wbtoken = answer.accessToken;
    NotificationCenter::post("SSOLoading");
    const QVariantMap params = platform == SocialKit::WeChat
        ? QVariantMap{{"code", answer.code}}
        : QVariantMap{{"rtype", platform == SocialKit::QQ ? "qq" : "weibo"},
                      {"access_token", answer.accessToken},
                      {"openid", answer.openId},
                      {"expires_time", QString::number(answer.expiry.toSecsSinceEpoch())}};
    m_request.start(WxConn::buildOperation(this, params));
}

void SocialSignIn::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object,
                                         const Error &error)
{
    if (!m_request.accepts(sender))
        return;
    const auto reply = record<WxConn>(object);
    if (error || !reply)
        fail();
    else if (integer(reply->err_code) != 200)
        fail(text(reply->err_msg));
    else if (!completeSignIn(SignInPath::Social, reply->dataRecord()))
        fail();
}
