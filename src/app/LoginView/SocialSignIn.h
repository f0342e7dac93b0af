#pragma once
#include "ServiceApi/SignIn.h"
#include "platform/SocialKit.h"

// Takes what a social kit has answered to the service. How it goes is told by "SSOLoading", "SSOSuccess" and "SSOFail".
class SocialSignIn
{
public:
    static SocialSignIn &shared();                      // the application's, for WeChat and Weibo: it outlives the page
    void authorized(SocialKit::Platform platform, const SocialAnswer &answer);
    static void fail(const QVariant &message = {});
    QString wbtoken;                                    // of the last authorisation by Weibo
private:
    Ask<WxConn> m_request;
};
