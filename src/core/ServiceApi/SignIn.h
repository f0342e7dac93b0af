#pragma once
#include "NetworkModel/Ask.h"
#include "ServiceApi/Account.h"
#include "platform/RunLoop.h"

inline const QString networkBusyMessage = QStringLiteral("网络繁忙,请稍后再试");
inline const QString signInFailedMessage = QStringLiteral("登录失败");
inline QString refusalMessage(const NoAnswer &why) { return why.message.isEmpty() ? networkBusyMessage : why.message; }

enum class SignInPath { Quick, Password, SMSCode, Registration, Social, WebSignOn, OlderPages };

// What follows the service's yes on every path: ticket and record are stored, then what the path remembers of the account,
// then "turnOnUpload". False, with nothing changed, for a record without a ticket. The web sign-on has stored its ticket
// before, and needs a `uid` instead.
bool completeSignIn(SignInPath path, const std::shared_ptr<UserInfoData> &user, const QString &account = {},
                    const QString &password = {});

void updateSignedInUser(const std::shared_ptr<UserInfoData> &user);    // a newer record; without a ticket the old one stays
inline constexpr auto userUpdatedNotification = "SignedInUserUpdated";     // follows it
// For the question for the signed-in user, as it is asked: stores him and hands him on; none if he has gone.
Answered<UserInfoConn> keepsUser(std::function<void(const std::shared_ptr<UserInfoData> &user)> kept);
void signOutRefusedUser(const NoAnswer &why);           // when his ticket has run out
// Asks for him, and names him for later failures. An answer about somebody who has gone meanwhile changes nothing.
void refreshUser(Ask<UserInfoConn> &slot, const Call &refreshed, const Failed &failed);
inline Call forgetWebPages;                             // what they have stored; the room of web pages fills it
void signOutLocally();                                  // tells nobody: the caller posts "turnOnUpload" where that is due
void endSignIn();                                       // for a ticket that has run out: signs out, then "turnOnUpload"
