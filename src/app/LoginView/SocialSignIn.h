#pragma once
#include "NetworkModel/RequestSlot.h"
#include "platform/SocialKit.h"

// Takes what a social kit has answered to the service. How it goes is told by "SSOLoading", "SSOSuccess" and "SSOFail".
class SocialSignIn : public JsonHttpOperationDelegate
{
public:
    static SocialSignIn &shared();                      // the application's, for WeChat and Weibo: it outlives the page
    void authorized(SocialKit::Platform platform, const SocialAnswer &answer);
    static void fail(const QVariant &message = {});
    QString wbtoken;                                    // of the last authorisation by Weibo
private:
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &error) override;
    RequestSlot m_request;
};
