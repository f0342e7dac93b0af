#pragma once
#include <QString>

// What failed: a domain, a code within it, and words for people.
struct Error
{
    QString domain;
    qint64 code = 0;
    QString description;
    QString reason;
    explicit operator bool() const { return !domain.isEmpty(); }
};

// The codes of the domain `urlErrorDomain`.
inline const QString urlErrorDomain = QStringLiteral("NSURLErrorDomain");
enum UrlError : int {
    UrlErrorCancelled = -999,
    UrlErrorBadUrl = -1000,
    UrlErrorTimedOut = -1001,
    UrlErrorUnsupportedUrl = -1002,
    UrlErrorCannotFindHost = -1003,
    UrlErrorCannotConnect = -1004,
    UrlErrorConnectionLost = -1005,
    UrlErrorDnsLookupFailed = -1006,
    UrlErrorNotConnected = -1009,
    UrlErrorTooManyRedirects = -1007,
    UrlErrorBadServerResponse = -1011,
    UrlErrorTooLarge = -1103,
    UrlErrorSecureConnectionFailed = -1200,
    UrlErrorUntrustedCertificate = -1202,
    UrlErrorCannotWriteToFile = -3003,
};
inline const QString httpStatusErrorDomain = QStringLiteral("HttpStatusError");
