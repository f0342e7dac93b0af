#pragma once
#include "NetworkModel/Record.h"

class VipInfo : public PhoneRestAutoMappingObject               // the badge beside the user
{
    Q_GADGET
    RECORD(VipInfo, PhoneRestAutoMappingObject)
    VALUE(vipIcon)
    VALUE(notVipIcon)
    VALUE(showVipIcon)
    VALUE(showVipDesc)
    VALUE(vipDescUrl)
    VALUE(vipDescImg)
public:
    static void map(RestObjectMapping &table);
    QVariantMap getVipInfoDic() const;
};

class UserInfoData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(UserInfoData, PhoneRestAutoMappingObject)
    VALUE(uid)
    VALUE(nickname)
    VALUE(uuid)
    VALUE(ticket)
    VALUE(avatar)
    VALUE(gender)
    VALUE(birthday)
    VALUE(isVip)
    ONE(VipInfo, vipInfo)
    VALUE(vipExpiretime)
    VALUE(isRenew)
    VALUE(isValidated)
    VALUE(isMobile)
    VALUE(relateMobile)
    VALUE(isThird)                                      // signed in through QQ, Weibo or WeChat
public:
    QVariantMap getUserInfoDic() const;                 // for web pages; empty without a ticket
};
