#pragma once
#include "ServiceApi/UserInfoData.h"
#include <functional>

inline const QString networkBusyMessage = QStringLiteral("网络繁忙,请稍后再试");
inline const QString signInFailedMessage = QStringLiteral("登录失败");
QString refusalMessage(const QVariant &reply);          // its `err_msg`, or `networkBusyMessage`

enum class SignInPath { Quick, Password, SMSCode, Registration, Social, WebSignOn, OlderPages };

// What follows the service's yes on every path: ticket and record are stored, then what the path remembers of the account,
// then "turnOnUpload". False, with nothing changed, for a record without a ticket. The web sign-on has stored its ticket
// before, and needs a `uid` instead.
bool completeSignIn(SignInPath path, const std::shared_ptr<UserInfoData> &user, const QString &account = {},
                    const QString &password = {});

void updateSignedInUser(const std::shared_ptr<UserInfoData> &user);    // a newer record; without a ticket the old one stays
// What the service answers when it is asked for the signed-in user. Each does what the one before it does.
std::shared_ptr<UserInfoData> keepUserOf(const QVariant &reply);           // stores and returns him; none where it is refused
std::shared_ptr<UserInfoData> keepRefreshedUser(const QVariant &reply);    // signs out one whose ticket has run out
QString announceRefreshedUser(const QVariant &reply);   // names him for later failures; returns a refusal's words
inline std::function<void()> forgetWebPages;            // what they have stored; the room of web pages fills it
void signOutLocally();                                  // tells nobody: the caller posts "turnOnUpload" where that is due
