#include "Accounts.h"
#include "Catalogue.h"
#include <QCryptographicHash>
#include <QUuid>

User::User(const QJsonObject &facts)
    : uid(facts["uid"].toInteger()), name(facts["name"].toString()), mobile(facts["mobile"].toString()),
      password(facts["password"].toString()),
      uuid(QString::fromLatin1(QCryptographicHash::hash(QByteArray::number(uid), QCryptographicHash::Md5).toHex())),
      memberUntil(QDate::fromString(facts["member"].toString(), Qt::ISODate)), coupons(facts["coupons"].toInt()), profile(facts)
{
}

Accounts &Accounts::shared()
{
    static Accounts accounts;
    return accounts;
}

Accounts::Accounts()
{
    for (const QJsonValue &user : catalogue("users")["users"].toArray())
        add(user.toObject());
}

User *Accounts::signedIn(const Request &request) { return m_tickets.value(request["ticket"]); }

User *Accounts::find(const QString &nameOrMobile)
{
    for (User &user : m_users) {
        if (!nameOrMobile.isEmpty() && (user.name == nameOrMobile || user.mobile == nameOrMobile))
            return &user;
    }
    return nullptr;
}

User &Accounts::add(const QJsonObject &facts) { return m_users.emplace_back(facts); }

QString Accounts::signIn(const User &user)
{
    const QString ticket = QUuid::createUuid().toString(QUuid::Id128);
    m_tickets[ticket] = const_cast<User *>(&user);
    return ticket;
}

QString smsCode() { return catalogue("users")["smsCode"].toString(); }
