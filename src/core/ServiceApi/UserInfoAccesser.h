#pragma once
#include <QVariantMap>
#include <memory>

class UserInfoData;
class UserSignConfig;

// Who is signed in: signed in means that the ticket is not empty.
// Ticket, record and saved account lie in the keychain and are answered from memory. Signing in and out takes effect
// whatever the disk says.
class UserInfoAccesser
{
public:
    static void saveUserData(const std::shared_ptr<const UserInfoData> &user);         // none removes it
    static std::shared_ptr<UserInfoData> getUserInfo(); // an empty record when there is none
    static void saveUserTicket(const QString &ticket);
    static QString getUserTicket();
    static bool isLogin() { return !getUserTicket().isEmpty(); }
    static bool hasOtherUser(const QString &uid);       // somebody else is signed in now; nobody isn't somebody

    static void saveAccountToKeyChain(const QString &nickName, const QString &account, const QString &passWord);
    static QVariantMap getAccountFromKeyChain();        // "nickName", "account", "passWord"; empty when none is saved
    static void deleteAccountInKeyChain();

    static void setUserSignConfig(std::shared_ptr<const UserSignConfig> config);
    static std::shared_ptr<const UserSignConfig> getUserSignConfig();  // all off until the service has answered
};
