/*
 * Holds the users, their tickets and what they can change in memory, with JSON files behind it.
 * The first shared() builds it all from the catalogue and the data folder, so setFolder() and the
 * loading of the catalogue have to come before it. Tickets and registrations are written at once,
 * records when keepRecords() is called. Callers hold the lock themselves while they look up or
 * change a user; isFavourite() is the exception and takes it.
 */
#include "Accounts.h"
#include "Catalogue.h"
#include "Titles.h"
#include <QCryptographicHash>
#include <QFile>
#include <QJsonDocument>
#include <QSaveFile>
#include <QUuid>
#include <openssl/evp.h>

User::User(const QJsonObject &facts)
    : uid(facts["uid"].toInteger())
    , name(facts["name"].toString())
    , mobile(facts["mobile"].toString())
    , password(facts["password"].toString())
    , memberUntil(QDate::fromString(facts["member"].toString(), Qt::ISODate))
    , coupons(facts["coupons"].toInt())
    , profile(facts)
{
    setRecords(facts);
}

// Written by records() and read back by setRecords(), so a field added here is kept without
// further code.
static const QStringList editedFields{"nickname", "gender", "birthday", "avatar"};

QJsonObject User::records() const
{
    QJsonArray watchedList, likedList;
    for (const Watched &one : history) {
        watchedList.append(QJsonObject{{"videoId", one.videoId}, {"playTime", one.playTime}, {"from", one.from},
            {"isEnd", one.isEnd}, {"when", one.when.toSecsSinceEpoch()}});
    }
    for (const auto &[videoId, when] : favourites)
        likedList.append(QJsonObject{{"videoId", videoId}, {"when", when.toSecsSinceEpoch()}});
    QJsonArray removedList;
    for (const auto &[videoId, when] : removed.asKeyValueRange())
        removedList.append(QJsonObject{{"videoId", videoId}, {"when", when.toSecsSinceEpoch()}});
    QJsonObject facts{{"history", watchedList}, {"favourites", likedList}, {"removed", removedList}};
    for (const QString &field : editedFields)
        facts.insert(field, profile[field]);
    return facts;
}

// A record's time is "when", or in the catalogue "daysAgo".
void User::setRecords(const QJsonObject &facts)
{
    // For example, daysAgo 2 gives this time of day two days back; with neither key it is now.
    const auto timeOf = [](const QJsonValue &one) {
        return one["when"].isDouble() ? QDateTime::fromSecsSinceEpoch(one["when"].toInteger())
                                      : QDateTime::currentDateTime().addDays(-one["daysAgo"].toInt());
    };
    history.clear();
    favourites.clear();
    for (const QJsonValue &one : facts["history"].toArray()) {
        if (const qint64 id = one["videoId"].toInteger(); findVideo(id))
            history.append({id, one["playTime"].toString(), one["from"].toString(), one["isEnd"].toBool(), timeOf(one)});
    }
    for (const QJsonValue &one : facts["favourites"].toArray()) {
        if (const qint64 id = one["videoId"].toInteger(); findVideo(id))
            favourites.append({id, timeOf(one)});
    }
    for (const QJsonValue &one : facts["removed"].toArray())
        removed[one["videoId"].toInteger()] = timeOf(one);
    // A field absent from the facts is undefined, and inserting that removes it from the profile.
    for (const QString &field : editedFields)
        profile.insert(field, facts[field]);
}

static QString accountsFolder;

QJsonObject Accounts::kept(const QString &name)
{
    QFile file(accountsFolder + '/' + name);
    return file.open(QIODevice::ReadOnly) ? QJsonDocument::fromJson(file.readAll()).object() : QJsonObject();
}

void Accounts::keep(const QString &name, const QJsonObject &kept)
{
    // QSaveFile writes to a temporary file and commit() puts it in place of the old one, so when a
    // step fails the old content stays.
    QSaveFile file(accountsFolder + '/' + name);
    if (file.open(QIODevice::WriteOnly) && file.setPermissions(QFile::ReadOwner | QFile::WriteOwner)
        && file.write(QJsonDocument(kept).toJson()) > 0 && file.flush())
        file.commit();
}

// PBKDF2 with HMAC-SHA-256 gives 32 bytes, hence 64 hex digits. The salt goes in as its text, not
// decoded. With other rounds or another salt form the digests already in users.json would no
// longer match.
static QString digestOf(const QString &password, const QString &salt)
{
    const QByteArray secret = password.toUtf8(), grain = salt.toUtf8();
    QByteArray digest(32, '\0');
    PKCS5_PBKDF2_HMAC(secret.constData(), int(secret.size()), reinterpret_cast<const unsigned char *>(grain.constData()),
        int(grain.size()), 20'000, EVP_sha256(), int(digest.size()), reinterpret_cast<unsigned char *>(digest.data()));
    return QString::fromLatin1(digest.toHex());
}

// Of those who have registered only a digest is known.
bool User::hasPassword(const QString &typed) const
{
    if (profile.contains("digest"))
        return digestOf(typed, profile["salt"].toString()) == profile["digest"].toString();
    // A user without a password has an empty one, which an empty entry would otherwise equal.
    return !typed.isEmpty() && typed == password;
}

void Accounts::setFolder(const QString &folder) { accountsFolder = folder; }

QString Accounts::folder() { return accountsFolder; }

static QString recordsFile(const User &user) { return QString("user-%1.json").arg(user.uid); }

void Accounts::keepRecords(const User &user) const { keep(recordsFile(user), user.records()); }

Accounts &Accounts::shared()
{
    static Accounts accounts;
    return accounts;
}

Accounts::Accounts()
{
    // The order matters: the catalogue wins over users.json for the same uid, kept records then
    // replace the catalogue's, and tickets come last because they are checked against the finished
    // list of users.
    for (const QJsonValue &user : catalogue("users")["users"].toArray())
        add(user.toObject());
    for (const QJsonValue &user : kept("users.json").value("users").toArray()) {
        if (!find(user["uid"].toInteger()))
            add(user.toObject());
    }
    for (User &user : m_users) {
        if (const QJsonObject records = kept(recordsFile(user)); !records.isEmpty())
            user.setRecords(records);
    }
    const QJsonObject tickets = kept("tickets.json");
    for (auto ticket = tickets.begin(); ticket != tickets.end(); ++ticket) {
        if (std::ranges::find(m_users, ticket->toInteger(), &User::uid) != m_users.end()) // else its user is forgotten
            m_tickets[ticket.key()] = ticket->toInteger();
    }
}

void Accounts::keepTickets() const
{
    QJsonObject kept;
    for (auto ticket = m_tickets.begin(); ticket != m_tickets.end(); ++ticket)
        kept[ticket.key()] = *ticket;
    keep("tickets.json", kept);
}

void Accounts::keepUsers() const
{
    QJsonArray users;
    for (const User &user : m_users) {
        // Only users with a digest are written; the rest come from the catalogue again at the next
        // start.
        if (user.profile.contains("digest"))
            users.append(user.profile);
    }
    keep("users.json", {{"users", users}});
}

// An unknown ticket looks up uid 0, so it gives null as long as no user has that uid.
User *Accounts::signedIn(const Request &request) { return find(m_tickets.value(request["ticket"])); }

User *Accounts::find(qint64 uid)
{
    const auto user = std::ranges::find(m_users, uid, &User::uid);
    return user == m_users.end() ? nullptr : &*user;
}

User *Accounts::find(const QString &nameOrMobile)
{
    for (User &user : m_users) {
        // The first match wins. An empty text is refused, or it would match a user without a
        // mobile.
        if (!nameOrMobile.isEmpty() && (user.name == nameOrMobile || user.mobile == nameOrMobile))
            return &user;
    }
    return nullptr;
}

// A deque leaves its elements in place when it grows at the end, so pointers from find() stay
// valid. The uuid is derived from the uid alone and is therefore the same after each start.
User &Accounts::add(const QJsonObject &facts)
{
    User &user = m_users.emplace_back(facts);
    user.uuid =
        QString::fromLatin1(QCryptographicHash::hash(QByteArray::number(user.uid), QCryptographicHash::Md5).toHex());
    return user;
}

User &Accounts::enrol(const QString &name, const QString &mobile, const QString &password, const QString &nickname)
{
    // With 1003 as the last uid this gives 20001, and the next one gets 20002. At least one user
    // has to be there, since back() of an empty deque is undefined.
    const qint64 uid = std::max<qint64>(m_users.back().uid, 20000) + 1; // clear of those that users.json may get
    const QString salt = QUuid::createUuid().toString(QUuid::Id128);
    User &user = add({{"uid", uid}, {"name", name}, {"mobile", mobile}, {"nickname", nickname}, {"salt", salt},
        {"digest", digestOf(password, salt)}});
    keepUsers();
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

// Takes the lock, which isn't recursive, so a caller that holds it already must not call this.
bool Accounts::isFavourite(const Request &request, qint64 videoId)
{
    const std::lock_guard guard(lock);
    const User *user = signedIn(request);
    return user
        && std::ranges::any_of(user->favourites, [&](const auto &favourite) { return favourite.first == videoId; });
}

QString smsCode() { return catalogue("users")["smsCode"].toString(); }
