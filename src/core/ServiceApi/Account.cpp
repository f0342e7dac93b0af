#include "ServiceApi/Account.h"

OperationPtr UserLoginConn::buildOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params, bool isSMSLogin)
{
    return freshCall<UserLoginConn>(delegate, isSMSLogin ? "user.mobileCodeLogin" : "user.login", params);
}

OperationPtr UserRegistrationConn::buildOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return freshCall<UserRegistrationConn>(delegate, "user.mobileReg", params);
}

OperationPtr UserRegistrationConn::getMobileCodeOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return freshCall<UserRegistrationConn>(delegate, "user.getMobileCode", params);
}

OperationPtr UserVerifysmsConn::getVerifysmsOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return freshCall<UserVerifysmsConn>(delegate, "user.verifysms", params);
}

OperationPtr WxConn::buildOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return freshCall<WxConn>(delegate, "user.Wechatlogin", params);
}

OperationPtr UserInfoConn::buildUserInfoOperation(JsonHttpOperationDelegate *delegate)
{
    return freshCall<UserInfoConn>(delegate, "user.getUserInfo");
}

OperationPtr UserInfoEditConn::buildOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return freshCall<UserInfoEditConn>(delegate, "user.modifyUserInfo", params);
}

OperationPtr CheckTicketConn::checkTicketOperation(JsonHttpOperationDelegate *delegate)
{
    return freshCall<CheckTicketConn>(delegate, "mobile.checkTicketState");
}

OperationPtr UserLogoutConn::buildOperation(JsonHttpOperationDelegate *delegate)
{
    return freshCall<UserLogoutConn>(delegate, "user.logout");
}

OperationPtr UserFeedbackConn::buildSubmitFeedbackOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return freshCall<UserFeedbackConn>(delegate, "feedback", params);
}

OperationPtr UserCheckUpdateConn::buildOperation(JsonHttpOperationDelegate *delegate)
{
    return freshCall<UserCheckUpdateConn>(delegate, "checkUpdate");
}

OperationPtr UserCheckUpdateConn::buildGetReviewTicketOperation(JsonHttpOperationDelegate *delegate)
{
    return serviceCall(delegate, QStringLiteral("user.getTicket"), {}, &restGetReviewTitketObjectMapping(), ReplyCache::Off, TestTwin::Yes);
}

const RestObjectMapping &UserCheckUpdateConn::restGetReviewTitketObjectMapping()
{
    return mappingWithData<UserCheckUpdateConn, UserInfoData>();
}

OperationPtr PerfectUserInfoOperation::buildOperationWithParams(const QVariantMap &params, JsonHttpOperationDelegate *delegate)
{
    return freshCall<PerfectUserInfoOperation>(delegate, "player.info", params);
}
