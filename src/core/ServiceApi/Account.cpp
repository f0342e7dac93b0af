#include "ServiceApi/Account.h"

// What belongs to one user never comes from the reply cache.
template<class Envelope>
static OperationPtr call(JsonHttpOperationDelegate *delegate, const char *key, const QVariantMap &params = {})
{
    return serviceCall<Envelope>(delegate, QString::fromLatin1(key), params, ReplyCache::Off);
}

OperationPtr UserLoginConn::buildOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params, bool isSMSLogin)
{
    return call<UserLoginConn>(delegate, isSMSLogin ? "user.mobileCodeLogin" : "user.login", params);
}

OperationPtr UserRegistrationConn::buildOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return call<UserRegistrationConn>(delegate, "user.mobileReg", params);
}

OperationPtr UserRegistrationConn::getMobileCodeOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return call<UserRegistrationConn>(delegate, "user.getMobileCode", params);
}

OperationPtr UserVerifysmsConn::getVerifysmsOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return call<UserVerifysmsConn>(delegate, "user.verifysms", params);
}

OperationPtr WxConn::buildOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return call<WxConn>(delegate, "user.Wechatlogin", params);
}

OperationPtr UserInfoConn::buildUserInfoOperation(JsonHttpOperationDelegate *delegate)
{
    return call<UserInfoConn>(delegate, "user.getUserInfo");
}

OperationPtr UserInfoEditConn::buildOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return call<UserInfoEditConn>(delegate, "user.modifyUserInfo", params);
}

OperationPtr CheckTicketConn::checkTicketOperation(JsonHttpOperationDelegate *delegate)
{
    return call<CheckTicketConn>(delegate, "mobile.checkTicketState");
}

OperationPtr UserLogoutConn::buildOperation(JsonHttpOperationDelegate *delegate) { return call<UserLogoutConn>(delegate, "user.logout"); }

OperationPtr UserFeedbackConn::buildSubmitFeedbackOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return call<UserFeedbackConn>(delegate, "feedback", params);
}

OperationPtr UserCheckUpdateConn::buildOperation(JsonHttpOperationDelegate *delegate)
{
    return call<UserCheckUpdateConn>(delegate, "checkUpdate");
}

OperationPtr UserCheckUpdateConn::buildGetReviewTicketOperation(JsonHttpOperationDelegate *delegate)
{
    return serviceCall(delegate, QStringLiteral("user.getTicket"), {}, &restGetReviewTitketObjectMapping(), ReplyCache::Off, TestTwin::Yes);
}

const RestObjectMapping &UserCheckUpdateConn::restGetReviewTitketObjectMapping()
{
    static const RestObjectMapping table = [] {
        RestObjectMapping made = JsonData::restObjectMapping().cloneWithClass(staticRecordClass());
        made.connectOne<UserInfoData>(QStringLiteral("data"), QStringLiteral("data"));
        return made;
    }();
    return table;
}

OperationPtr PerfectUserInfoOperation::buildOperationWithParams(const QVariantMap &params, JsonHttpOperationDelegate *delegate)
{
    return call<PerfectUserInfoOperation>(delegate, "player.info", params);
}
