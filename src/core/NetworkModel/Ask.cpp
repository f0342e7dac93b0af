#include "NetworkModel/Ask.h"
#include "platform/Log.h"

// The log goes with the viewer's feedback. A query may hold his phone number.
void NoAnswer::log(const JsonHttpOperation &call) const
{
    if (body.startsWith("-----BEGIN"))                  // the service's key, which is no JSON
        return;
    const int status = call.response().status;
    LogWarn("Service|", QStringLiteral("%1 -> %2 %3").arg(call.request.url.path(), QString::number(refusal ? code() : status),
                                                          refusal ? message : error.description));
}
