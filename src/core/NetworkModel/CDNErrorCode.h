#pragma once
#include "platform/Error.h"

// A failed step on the way to a playing video as a short code: 1 the service request, 2 the dispatch of the stream's
// address, 3 playback or a download.
class CDNErrorCode
{
public:
    struct Description
    {
        QString errorCode;
        QString errorDes;                               // empty when the code says enough
        QString ex() const { return errorDes.isEmpty() ? QString() : "es=" + errorDes; }       // as reports carry it
    };
    static Description getErrorDesWithStep(qint64 step, const Error &error = {});
    static QString getErrorCodeWithStep(qint64 step, const Error &error = {}) { return getErrorDesWithStep(step, error).errorCode; }
    static Description getURLErrorDomainWithStep(qint64 step, const Error &error);
};
