#include "ServiceApi/Account.h"

OperationPtr UserLoginConn::buildOperation(const QVariantMap &params, bool isSMSLogin)
{
    return freshCall<UserLoginConn>(isSMSLogin ? "user.mobileCodeLogin" : "user.login", params);
}

OperationPtr UserRegistrationConn::buildOperation(const QVariantMap &params)
{
    return freshCall<UserRegistrationConn>("user.mobileReg", params);
}

OperationPtr UserRegistrationConn::getMobileCodeOperation(const QVariantMap &params)
{
    return freshCall<UserRegistrationConn>("user.getMobileCode", params);
}

OperationPtr UserVerifysmsConn::getVerifysmsOperation(const QVariantMap &params)
{
    return freshCall<UserVerifysmsConn>("user.verifysms", params);
}

OperationPtr WxConn::buildOperation(const QVariantMap &params)
{
    return freshCall<WxConn>("user.Wechatlogin", params);
}

OperationPtr UserInfoConn::buildUserInfoOperation()
{
    return freshCall<UserInfoConn>("user.getUserInfo");
}

OperationPtr UserInfoEditConn::buildOperation(const QVariantMap &params)
{
    return freshCall<UserInfoEditConn>("user.modifyUserInfo", params);
}

OperationPtr CheckTicketConn::checkTicketOperation()
{
    return freshCall<CheckTicketConn>("mobile.checkTicketState");
}

OperationPtr UserLogoutConn::buildOperation()
{
    return freshCall<UserLogoutConn>("user.logout");
}

OperationPtr UserFeedbackConn::buildSubmitFeedbackOperation(const QVariantMap &params)
{
    return freshCall<UserFeedbackConn>("feedback", params);
}

OperationPtr UserCheckUpdateConn::buildOperation()
{
    return freshCall<UserCheckUpdateConn>("checkUpdate");
}

OperationPtr UserCheckUpdateConn::buildGetReviewTicketOperation()
{
    return serviceCall(QStringLiteral("user.getTicket"), {}, &restGetReviewTitketObjectMapping(), ReplyCache::Off, TestTwin::Yes);
}

const RestObjectMapping &UserCheckUpdateConn::restGetReviewTitketObjectMapping()
{
    return mappingWithData<UserCheckUpdateConn, UserInfoData>();
}

OperationPtr PerfectUserInfoOperation::buildOperationWithParams(const QVariantMap &params)
{
    return freshCall<PerfectUserInfoOperation>("player.info", params);
}
