#include "Accounts.h"
#include "Catalogue.h"
#include <QCryptographicHash>
#include <QFile>
#include <QJsonDocument>
#include <QSaveFile>
#include <QUuid>

User::User(const QJsonObject &facts)
    : uid(facts["uid"].toInteger())
    , name(facts["name"].toString())
    , mobile(facts["mobile"].toString())
    , password(facts["password"].toString())
    , memberUntil(QDate::fromString(facts["member"].toString(), Qt::ISODate))
    , coupons(facts["coupons"].toInt())
    , profile(facts)
{
}

static QString ticketFile;

void Accounts::setFolder(const QString &folder) { ticketFile = folder + "/tickets.json"; }

Accounts &Accounts::shared()
{
    static Accounts accounts;
    return accounts;
}

Accounts::Accounts()
{
    for (const QJsonValue &user : catalogue("users")["users"].toArray())
        add(user.toObject());
    QFile file(ticketFile);
    const QJsonObject kept =
        file.open(QIODevice::ReadOnly) ? QJsonDocument::fromJson(file.readAll()).object() : QJsonObject();
    for (auto ticket = kept.begin(); ticket != kept.end(); ++ticket) {
        if (std::ranges::find(m_users, ticket->toInteger(), &User::uid) != m_users.end()) // else its user is forgotten
            m_tickets[ticket.key()] = ticket->toInteger();
    }
}

void Accounts::keepTickets() const
{
    QJsonObject kept;
    for (auto ticket = m_tickets.begin(); ticket != m_tickets.end(); ++ticket)
        kept[ticket.key()] = *ticket;
    QSaveFile file(ticketFile);
    if (file.open(QIODevice::WriteOnly) && file.setPermissions(QFile::ReadOwner | QFile::WriteOwner)
        && file.write(QJsonDocument(kept).toJson()) > 0)
        file.commit();
}

User *Accounts::signedIn(const Request &request) { return find(m_tickets.value(request["ticket"])); }

User *Accounts::find(qint64 uid)
{
    const auto user = std::ranges::find(m_users, uid, &User::uid);
    return user == m_users.end() ? nullptr : &*user;
}

User *Accounts::find(const QString &nameOrMobile)
{
    for (User &user : m_users) {
        if (!nameOrMobile.isEmpty() && (user.name == nameOrMobile || user.mobile == nameOrMobile))
            return &user;
    }
    return nullptr;
}

User &Accounts::add(const QJsonObject &facts)
{
    User &user = m_users.emplace_back(facts);
    if (!user.uid)
        user.uid = m_users[m_users.size() - 2].uid + 1;
    user.uuid =
        QString::fromLatin1(QCryptographicHash::hash(QByteArray::number(user.uid), QCryptographicHash::Md5).toHex());
    return user;
}

QString Accounts::signIn(const User &user)
{
    const QString ticket = QUuid::createUuid().toString(QUuid::Id128);
    m_tickets[ticket] = user.uid;
    keepTickets();
    return ticket;
}

void Accounts::signOut(const QString &ticket)
{
    if (m_tickets.remove(ticket))
        keepTickets();
}

bool Accounts::isFavourite(const Request &request, qint64 videoId)
{
    const std::lock_guard guard(lock);
    const User *user = signedIn(request);
    return user
        && std::ranges::any_of(user->favourites, [&](const auto &favourite) { return favourite.first == videoId; });
}

QString smsCode() { return catalogue("users")["smsCode"].toString(); }
