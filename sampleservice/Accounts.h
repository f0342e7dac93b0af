#pragma once
#include "Http.h"
#include <QDateTime>
#include <QJsonArray>
#include <QJsonObject>
#include <QSet>
#include <deque>
#include <mutex>

// Who there is and who is signed in. It starts from users.json; tickets, those who have registered, profiles and
// records are kept in the data folder, so that an application started again finds them.
struct User
{
    explicit User(const QJsonObject &facts);
    qint64 uid;
    QString name, mobile, password, uuid;
    QDate memberUntil;
    int coupons;
    QJsonObject profile; // "nickname", "gender", "birthday", "avatar", "third"
    QSet<qint64> bought; // videos and live events
    struct Watched
    {
        qint64 videoId;
        QString playTime, from;
        bool isEnd;
        QDateTime when;
    };
    QList<Watched> history;           // the latest first
    QHash<qint64, QDateTime> removed; // from it: a device may still tell that it was watched before
    QList<QPair<qint64, QDateTime>> favourites;
    QJsonObject records() const; // what the user can change
    void setRecords(const QJsonObject &facts);
    bool hasPassword(const QString &typed) const;
    QString avatar() const { return profile["avatar"].toString(QString("{service}/pictures/avatar/%1.jpg").arg(uid)); }
    bool isMember() const { return memberUntil >= QDate::currentDate(); }
};

class Accounts
{
public:
    static void setFolder(const QString &folder); // for what is kept; before the first use
    static QString folder();
    static QJsonObject kept(const QString &name); // a file in it
    static void keep(const QString &name, const QJsonObject &kept);
    static Accounts &shared();
    std::mutex lock;                        // held by a call while it reads or changes a user
    User *signedIn(const Request &request); // by the request's "ticket"
    User *find(const QString &nameOrMobile);
    User *find(qint64 uid);
    User &add(const QJsonObject &facts);
    User &enrol(const QString &name, const QString &mobile, const QString &password, const QString &nickname);
    QString signIn(const User &user); // a new ticket
    bool isFavourite(const Request &request, qint64 videoId);
    void signOut(const QString &ticket);
    void keepRecords(const User &user) const; // after a change of profile, history or favourites

private:
    Accounts();
    void keepTickets() const;
    void keepUsers() const;
    std::deque<User> m_users;         // a user keeps its place
    QHash<QString, qint64> m_tickets; // whose they are
};

QString smsCode();
