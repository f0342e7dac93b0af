#include "Calls.h"
#include "Accounts.h"
#include "Reply.h"

static QJsonObject record(const User &user, const QString &ticket)
{
    return {
        { "uid", user.uid },
        { "nickname", user.profile["nickname"] },
        { "uuid", user.uuid },
        { "ticket", ticket },
        { "avatar", user.profile["avatar"].toString(QString("{service}/pictures/avatar/%1.jpg").arg(user.uid)) },
        { "gender", user.profile["gender"].toInt() },
        { "birthday", user.profile["birthday"].toString() },
        { "isVip", int(user.isMember()) },
        { "vipInfo", QJsonObject {
            { "vipIcon", "{service}/pictures/icon/vip.png" },
            { "notVipIcon", "{service}/pictures/icon/novip.png" },
            { "showVipIcon", 1 },
            { "showVipDesc", 1 },
            { "VipDescUrl", "{service}/pages/vip" },
            { "VipDescImg", "{service}/pictures/icon/vipdesc.png" } } },
        { "vipExpiretime", user.memberUntil.toString(Qt::ISODate) },
        { "isRenew", 0 },
        { "isValidated", 1 },
        { "isMobile", int(!user.mobile.isEmpty()) },
        { "relateMobile", user.mobile },
        { "isThird", int(user.profile.contains("third")) },
    };
}

static Response signedOut() { return refusal(10007, "请先登录"); }

Response userInformation(const Request &request)
{
    Accounts &accounts = Accounts::shared();
    const std::lock_guard guard(accounts.lock);
    const User *user = accounts.signedIn(request);
    return user ? success(record(*user, request["ticket"])) : signedOut();
}

// Every code sent by SMS is the one in users.json.
Response signInByMobile(const Request &request)
{
    Accounts &accounts = Accounts::shared();
    const std::lock_guard guard(accounts.lock);
    if (request["code"] != smsCode())
        return refusal(10004, "验证码错误");
    const User *user = accounts.find(request["mobile"]);
    return user ? success(record(*user, accounts.signIn(*user))) : refusal(10003, "该手机号尚未注册");
}
