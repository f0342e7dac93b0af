#pragma once
#include <QString>

// Whoever reads a record needs the beginning of a reply, not all of a film sent by mistake.
QString reportedBody(const QByteArray &body);

// Tells the statistics engine of a failure: a code such as "01.100002" and a detail of "key:value" pairs joined by "____".
// Ticket values in the detail are blanked on the way. A record published while nobody listens is lost.
void publishFailureRecord(const QString &errorCode, const QString &errorDetail);
void publishRecordNotification(const QString &errorCode, const QString &errorDetail, bool useSync);

// Whose failures the later records are.
void publishInstallNotification(const QString &uuid, const QString &uid, const QString &nickName);
void publishInstallNotification(const QString &uid, const QString &nickName);
