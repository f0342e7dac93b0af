#include "Routes.h"
#include "calls/Calls.h"
#include "Reply.h"

using Call = Response (*)(const Request &);

// A call's path is "v1/" and its key with "/" for ".". The key "test.x" is the same call.
static const QHash<QByteArray, Call> calls {
    { "mobile.getConfig", moduleConfiguration },
    { "user.getUserInfo", userInformation },
    { "media", mediaLibrary },
    { "user.mobileCodeLogin", signInByMobile },
};

Response route(const Request &request)
{
    QByteArray key = request.path.mid(1);
    if (key.startsWith("v1/"))
        key.remove(0, 3);
    key.replace('/', '.');
    if (key.startsWith("test."))
        key.remove(0, 5);
    if (const Call call = calls.value(key))
        return call(request);
    return text("nothing here\n", "text/plain", 404);
}
