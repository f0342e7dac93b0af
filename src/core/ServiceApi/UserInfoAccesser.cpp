#include "ServiceApi/UserInfoAccesser.h"
#include "BaseKit/Addresses.h"
#include "BaseKit/KeyChainUtils.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/ModuleConfig.h"
#include "ServiceApi/UserInfoData.h"

static QString userKey() { return ApplicationConfig::applicationKey(QStringLiteral("userinfo")); }
static QString ticketKey() { return ApplicationConfig::applicationKey(QStringLiteral("userticket")); }
static const QString accountKey = QStringLiteral("zoderi.iphone.account");

void UserInfoAccesser::saveUserData(const std::shared_ptr<const UserInfoData> &user)
{
    if (user)
        KeyChainUtils::save(userKey(), objectOf(std::const_pointer_cast<UserInfoData>(user)));
    else
        KeyChainUtils::remove(userKey());
}

std::shared_ptr<UserInfoData> UserInfoAccesser::getUserInfo()
{
    const auto stored = record<UserInfoData>(KeyChainUtils::load(userKey()));
    return stored ? stored : std::make_shared<UserInfoData>();
}

void UserInfoAccesser::saveUserTicket(const QString &ticket)
{
    keepTicketSecret(ticket);
    if (ticket.isEmpty())
        KeyChainUtils::remove(ticketKey());
    else
        KeyChainUtils::save(ticketKey(), ticket);
}

QString UserInfoAccesser::getUserTicket()
{
    const QString ticket = text(KeyChainUtils::load(ticketKey()));
    keepTicketSecret(ticket);
    return ticket;
}

bool UserInfoAccesser::hasOtherUser(const QString &uid) { return isLogin() && text(getUserInfo()->uid) != uid; }

// Every request carries it.
static const bool isCarried = (ZoderiJsonHttpOperation::userTicket = &UserInfoAccesser::getUserTicket, true);

void UserInfoAccesser::saveAccountToKeyChain(const QString &nickName, const QString &account, const QString &passWord)
{
    if (nickName.isEmpty() || account.isEmpty() || passWord.isEmpty())
        return;
    KeyChainUtils::save(accountKey, QVariantMap{{QStringLiteral("nickName"), nickName},
                                                {QStringLiteral("account"), account},
                                                {QStringLiteral("passWord"), passWord}});
}

QVariantMap UserInfoAccesser::getAccountFromKeyChain() { return KeyChainUtils::load(accountKey).toMap(); }
void UserInfoAccesser::deleteAccountInKeyChain() { KeyChainUtils::remove(accountKey); }

static std::shared_ptr<const UserSignConfig> &signConfig()
{
    static std::shared_ptr<const UserSignConfig> config = std::make_shared<UserSignConfig>();
    return config;
}

void UserInfoAccesser::setUserSignConfig(std::shared_ptr<const UserSignConfig> config)
{
    signConfig() = config ? std::move(config) : std::make_shared<UserSignConfig>();
}

std::shared_ptr<const UserSignConfig> UserInfoAccesser::getUserSignConfig() { return signConfig(); }
