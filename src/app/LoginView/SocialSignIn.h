#pragma once
#include "ServiceApi/SignIn.h"
#include "platform/SocialKit.h"

// Takes what a social kit has answered to the service, for as long as the viewer waits for it. How it goes is told by
// "SSOLoading", "SSOSuccess" and "SSOFail".
class SocialSignIn
{
public:
    void authorized(SocialKit::Platform platform, const SocialAnswer &answer);
    static void fail(const QVariant &message = {});
    static inline QString wbtoken;                      // of the last authorisation by Weibo
private:
    Ask<WxConn> m_request;
};
