#include "ServiceApi/SignIn.h"
#include "BaseKit/FailureRecord.h"
#include "NetworkModel/JsonData.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "platform/NotificationCenter.h"
#include "platform/UserDefaults.h"

QString refusalMessage(const QVariant &reply)
{
    const auto envelope = record<JsonData>(reply);
    const QString message = envelope ? text(envelope->err_msg) : QString();
    return message.isEmpty() ? networkBusyMessage : message;
}

bool completeSignIn(SignInPath path, const std::shared_ptr<UserInfoData> &user, const QString &account, const QString &password)
{
    if (!user || text(path == SignInPath::WebSignOn ? user->uid : user->ticket).isEmpty())
        return false;
    if (!account.isEmpty() && path != SignInPath::Quick) {
        UserDefaults::set(QStringLiteral("RIVO_UserAccount"), account);
        UserDefaults::synchronize();
    }
    updateSignedInUser(user);
    if (path == SignInPath::Social)
        NotificationCenter::post(QStringLiteral("SSOSuccess"));
    else
        publishInstallNotification(text(user->uuid), text(user->uid), text(user->nickname));

    if (path == SignInPath::Password || path == SignInPath::Registration) {
        UserInfoAccesser::saveAccountToKeyChain(text(user->nickname), account, password);
    } else if (path == SignInPath::Quick) {
        const QVariantMap saved = UserInfoAccesser::getAccountFromKeyChain();
        UserInfoAccesser::saveAccountToKeyChain(text(user->nickname), text(saved["account"]), text(saved["passWord"]));
    }
    NotificationCenter::post(QStringLiteral("turnOnUpload"));
    if (path == SignInPath::Social)
        UserInfoAccesser::deleteAccountInKeyChain();    // or the next page would offer the user before
    return true;
}

void updateSignedInUser(const std::shared_ptr<UserInfoData> &user)
{
    if (!user)
        return;
    if (text(user->ticket).isEmpty())
        user->ticket = UserInfoAccesser::getUserTicket();
    UserInfoAccesser::saveUserTicket(text(user->ticket));
    UserInfoAccesser::saveUserData(user);
}

std::shared_ptr<UserInfoData> keepUserOf(const QVariant &reply)
{
    const auto envelope = record<UserInfoConn>(reply);
    const auto user = envelope && integer(envelope->err_code) == 200 ? envelope->dataRecord() : nullptr;
    if (!user || text(user->uid).isEmpty())
        return nullptr;
    updateSignedInUser(user);
    return user;
}

std::shared_ptr<UserInfoData> keepRefreshedUser(const QVariant &reply)
{
    if (const auto envelope = record<UserInfoConn>(reply); envelope && integer(envelope->err_code) == 10011)
        signOutLocally();
    return keepUserOf(reply);
}

QString announceRefreshedUser(const QVariant &reply)
{
    if (const auto user = keepRefreshedUser(reply))
        publishInstallNotification(text(user->uuid), text(user->uid), text(user->nickname));
    const auto envelope = record<UserInfoConn>(reply);
    return envelope && integer(envelope->err_code) != 200 ? text(envelope->err_msg) : QString();
}

void signOutLocally()
{
    UserInfoAccesser::saveUserTicket({});
    UserInfoAccesser::saveUserData(nullptr);
    publishInstallNotification({}, {}, {});             // later failures are nobody's
    if (forgetWebPages)
        forgetWebPages();
}
