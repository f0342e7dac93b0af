/*
 * Stores the user after a sign-in, keeps his record up to date and clears his traces when he
 * leaves. The shared state is the ticket and the record in UserInfoAccesser: completeSignIn() and
 * keepsUser() both write them through updateSignedInUser(), and signOutLocally() empties them.
 * Answers come later than their questions, so refreshUser() and keepsUser() check who is signed in
 * before they store anything.
 */
#include "ServiceApi/SignIn.h"
#include "BaseKit/FailureRecord.h"
#include "NetworkModel/JsonData.h"
#include "ServiceApi/PlayHistory.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "platform/NotificationCenter.h"
#include "platform/UserDefaults.h"

bool completeSignIn(SignInPath path, const std::shared_ptr<UserInfoData> &user, const QString &account, const QString &password)
{
    if (!user || text(path == SignInPath::WebSignOn ? user->uid : user->ticket).isEmpty())
        return false;
    // The quick path leaves the remembered account as it is.
    if (!account.isEmpty() && path != SignInPath::Quick) {
        UserDefaults::set(QStringLiteral("RIVO_UserAccount"), account);
        UserDefaults::synchronize();
    }
    // Comes before the notifications below, so whoever hears them finds the new ticket and record.
    updateSignedInUser(user);
    if (path == SignInPath::Social)
        NotificationCenter::post(QStringLiteral("SSOSuccess"));
    else
        publishInstallNotification(text(user->uuid), text(user->uid), text(user->nickname));

    // Password and registration save what was typed. The quick path only renews the nickname and
    // writes the saved account and password back. SMS code, web sign-on and the older pages leave
    // the entry alone.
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

// The quick sign-in then offers the new nickname, if the saved account is his.
static void renameSavedAccount(const UserInfoData &before, const UserInfoData &user)
{
    const QVariantMap saved = UserInfoAccesser::getAccountFromKeyChain();
    // The uid must be the same, the nickname new, and the entry saved under the old one. If "Ann"
    // becomes "Bea", an entry for "Ann" is renamed, one for "Tom" is not.
    if (text(before.uid) == text(user.uid) && text(before.nickname) != text(user.nickname) && text(before.nickname) == text(saved["nickName"]))
        UserInfoAccesser::saveAccountToKeyChain(text(user.nickname), text(saved["account"]), text(saved["passWord"]));
}

void updateSignedInUser(const std::shared_ptr<UserInfoData> &user)
{
    if (!user)
        return;
    // Fills the caller's own record, so the ticket is also in what is saved below.
    if (text(user->ticket).isEmpty())
        user->ticket = UserInfoAccesser::getUserTicket();
    // Has to run before saveUserData(), which replaces the old record it compares with.
    renameSavedAccount(*UserInfoAccesser::getUserInfo(), *user);
    UserInfoAccesser::saveUserTicket(text(user->ticket));
    UserInfoAccesser::saveUserData(user);
    NotificationCenter::post(userUpdatedNotification);
}

Answered<UserInfoConn> keepsUser(std::function<void(const std::shared_ptr<UserInfoData> &user)> kept)
{
    return [=](const auto &reply) {
        const auto user = reply->dataRecord();
        const QString uid = user ? text(user->uid) : QString(), here = text(UserInfoAccesser::getUserInfo()->uid);
        // An empty stored uid is let through: there is a ticket, but no record yet to contradict
        // the answer. In the refused cases `kept` is still called, with null.
        if (uid.isEmpty() || !UserInfoAccesser::isLogin() || (!here.isEmpty() && here != uid))
            return kept(nullptr);
        updateSignedInUser(user);
        kept(user);
    };
}

void signOutRefusedUser(const NoAnswer &why)
{
    // Other failures, such as a lost connection, leave him signed in.
    if (why.code() == JsonData::LoginExpired)
        endSignIn();
}

void refreshUser(Ask<UserInfoConn> &slot, const Call &refreshed, const Failed &failed)
{
    // The ticket at the time of asking marks whose answer it is. If it has changed by then,
    // neither `refreshed` nor `failed` is called.
    const QString ticket = UserInfoAccesser::getUserTicket();
    const auto keep = keepsUser([=](const auto &user) {
        if (user)
            publishInstallNotification(text(user->uuid), text(user->uid), text(user->nickname));
        refreshed();
    });
    slot.ask(UserInfoConn::buildUserInfoOperation(), [=](const auto &reply) {
        if (UserInfoAccesser::getUserTicket() == ticket)
            keep(reply);
    }, [=](const NoAnswer &why) {
        if (UserInfoAccesser::getUserTicket() != ticket)
            return;
        // Signs out first, so `failed` already sees the state without him.
        signOutRefusedUser(why);
        failed(why);
    });
}

void signOutLocally()
{
    UserInfoAccesser::saveUserTicket({});
    UserInfoAccesser::saveUserData(nullptr);
    UserDefaults::remove(lastPlayKey);                  // the next viewer would be offered it
    publishInstallNotification({}, {}, {});             // later failures are nobody's
    clearCookies();
    // Empty until somebody fills it, hence the test.
    if (forgetWebPages)
        forgetWebPages();
}

void endSignIn()
{
    // With nobody signed in, nothing is cleared and nothing is posted.
    if (!UserInfoAccesser::isLogin())
        return;
    signOutLocally();
    NotificationCenter::post(QStringLiteral("turnOnUpload"));
}
