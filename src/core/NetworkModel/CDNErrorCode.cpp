/*
 * Turns a step and an error into a short code, by the error's domain first and then, for URL
 * errors, by its code.
 */
#include "NetworkModel/CDNErrorCode.h"

static QString inWords(const Error &error)
{
    return error.domain + u'_' + error.reason + u'_' + error.description;
}

CDNErrorCode::Description CDNErrorCode::getErrorDesWithStep(qint64 step, const Error &error)
{
    // The step appears twice: 22.0 for step 2.
    if (!error)
        return {QStringLiteral("%1%1.0").arg(step), {}};
    if (error.domain == urlErrorDomain) {
        // The step goes in front here: 03000 becomes 203000 for step 2.
        Description described = getURLErrorDomainWithStep(step, error);
        described.errorCode.prepend(QString::number(step));
        return described;
    }
    if (error.domain == QLatin1String("AVFoundationErrorDomain"))
        return {QStringLiteral("3.0.%1").arg(error.code), {}};
    return {QStringLiteral("%1%1.%2").arg(step).arg(error.code), inWords(error)};
}

CDNErrorCode::Description CDNErrorCode::getURLErrorDomainWithStep(qint64 step, const Error &error)
{
    switch (error.code) {
    case UrlErrorTimedOut:
        return {QStringLiteral("03000"), {}};
    case UrlErrorCannotFindHost:
    case UrlErrorDnsLookupFailed:
        return {QStringLiteral("03001"), {}};
    }
    if (error.code <= UrlErrorCannotConnect)
        return {QStringLiteral("03009.%1").arg(error.code), {}};
    // Step 2 and a code 5 give 2.5, which the prefix makes 22.5, the form other domains get.
    return {QStringLiteral("%1.%2").arg(step).arg(error.code), inWords(error)};
}
