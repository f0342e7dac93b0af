#pragma once
#include "platform/Http.h"

// What both request paths tell of a request that failed: errors to its caller, records to the statistics.
Error jsonError(const char *description);
inline bool isWorthARecord(const Error &error) { return error.code != UrlErrorConnectionLost && error.code != UrlErrorCancelled; }

void recordStatus(const QUrl &url, int status, const QByteArray &body);
void recordUnreadable(const QString &url, const QByteArray &body, const QString &parserError);
void recordFailedExchange(const QString &url, const Error &error);
