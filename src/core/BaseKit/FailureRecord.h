#pragma once
#include <QString>

// Tells the statistics engine of a failure: a code such as "01.100002" and a detail of "key:value" pairs joined by "____".
// Ticket values in the detail are blanked on the way. A record published while nobody listens is lost.
void publishFailureRecord(const QString &errorCode, const QString &errorDetail);
void publishRecordNotification(const QString &errorCode, const QString &errorDetail, bool useSync);

// A reply for such a detail. Its beginning tells enough, be it a film that was sent by mistake.
inline QString reportedBody(const QByteArray &body) { return QString::fromUtf8(body.left(65536)); }

// Whose failures the later records are.
void publishInstallNotification(const QString &uuid, const QString &uid, const QString &nickName);
void publishInstallNotification(const QString &uid, const QString &nickName);
