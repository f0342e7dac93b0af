#include "LoginView/SocialSignIn.h"
#include "platform/NotificationCenter.h"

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
    m_request.ask(WxConn::buildOperation(params), [](const auto &reply) {
        if (!completeSignIn(SignInPath::Social, reply->dataRecord()))
            fail();
    }, [](const NoAnswer &why) { fail(why.message); });
}
