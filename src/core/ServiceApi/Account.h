#pragma once
#include "NetworkModel/ServiceCall.h"
#include "ServiceApi/UserInfoData.h"

// The calls about the account. Each is built here, unstarted, and answered with its envelope.

class UserLoginConn : public JsonData
{
    Q_GADGET
    RECORD(UserLoginConn, JsonData)
    DATA_ONE(UserInfoData)
    // "username", "password" and "captcha", or by SMS "mobile", "code" and "captcha"
    static OperationPtr buildOperation(const QVariantMap &params, bool isSMSLogin);
};

class UserRegistrationConn : public JsonData
{
    Q_GADGET
    RECORD(UserRegistrationConn, JsonData)
    DATA_ONE(UserInfoData)
    static OperationPtr buildOperation(const QVariantMap &params);
    static OperationPtr getMobileCodeOperation(const QVariantMap &params);
};

class VerifysmsData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(VerifysmsData, PhoneRestAutoMappingObject)
    VALUE(content)                                      // proves the verified code to the registration
};

class UserVerifysmsConn : public JsonData
{
    Q_GADGET
    RECORD(UserVerifysmsConn, JsonData)
    DATA_ONE(VerifysmsData)
    static OperationPtr getVerifysmsOperation(const QVariantMap &params);
};

class WxSSOData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(WxSSOData, PhoneRestAutoMappingObject)
    VALUE(access_token)
    VALUE(expires_in)
    VALUE(refresh_token)
    VALUE(openid)
    VALUE(scope)
};

class WxConn : public JsonData                          // QQ and Weibo too
{
    Q_GADGET
    RECORD(WxConn, JsonData)
    DATA_ONE(UserInfoData)
    static OperationPtr buildOperation(const QVariantMap &params);
};

class UserInfoConn : public JsonData
{
    Q_GADGET
    RECORD(UserInfoConn, JsonData)
    DATA_ONE(UserInfoData)
    static OperationPtr buildUserInfoOperation();
};

class UserInfoEditConn : public JsonData
{
    Q_GADGET
    RECORD(UserInfoEditConn, JsonData)
    DATA_ONE(UserInfoData)
    static OperationPtr buildOperation(const QVariantMap &params);
};

class CheckTicketState : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(CheckTicketState, PhoneRestAutoMappingObject)
    VALUE(ticketState)
};

class CheckTicketConn : public JsonData
{
    Q_GADGET
    RECORD(CheckTicketConn, JsonData)
    DATA_ONE(CheckTicketState)
    static OperationPtr checkTicketOperation();
};

class UserLogoutConn : public JsonData
{
    Q_GADGET
    RECORD(UserLogoutConn, JsonData)
public:
    static OperationPtr buildOperation();
};

class UserFeedbackConn : public JsonData
{
    Q_GADGET
    RECORD(UserFeedbackConn, JsonData)
    DATA_ONE(UserFeedbackConn)
    static OperationPtr buildSubmitFeedbackOperation(const QVariantMap &params);
};

class UserCheckUpdateData : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(UserCheckUpdateData, RestAutoMappingObject)
    VALUE(hasNew)
    VALUE(downloadPath)
    VALUE(desc)
    VALUE(reviewState)                                  // 1 while this release is under store review
    VALUE(name)
    VALUE(show)
    VALUE(url)
};

class UserCheckUpdateConn : public JsonData
{
    Q_GADGET
    RECORD(UserCheckUpdateConn, JsonData)
    DATA_ONE(UserCheckUpdateData)
    static OperationPtr buildOperation();
    static OperationPtr buildGetReviewTicketOperation();    // `data` is a UserInfoData
    static const RestObjectMapping &restGetReviewTitketObjectMapping();
};

class PerfectUserInfoData : public PhoneRestAutoMappingObject  // an anchor of a live room
{
    Q_GADGET
    RECORD(PerfectUserInfoData, PhoneRestAutoMappingObject)
    VALUE(name)
    VALUE(cameraid)
    VALUE(sourceid)
    VALUE(icon)
    VALUE(desc)
    VALUE(isout)
};

class PerfectUserInfoOperation : public JsonData
{
    Q_GADGET
    RECORD(PerfectUserInfoOperation, JsonData)
    DATA_ONE(PerfectUserInfoData)
    static OperationPtr buildOperationWithParams(const QVariantMap &params);
};
