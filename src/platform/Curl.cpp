#include "platform/Curl.h"
#include <QLibrary>

const Curl *Curl::library()
{
    static Curl functions;
    static const bool isLoaded = [] {
        QLibrary file(QStringLiteral("curl"), 4);
        bool isWhole = true;
#define CURL_RESOLVE(name) isWhole = isWhole && (functions.name = reinterpret_cast<decltype(name)>(file.resolve("curl_" #name)));
        CURL_FUNCTIONS(CURL_RESOLVE)
#undef CURL_RESOLVE
        if (!isWhole)
            qWarning("no network: %s", qUtf8Printable(file.errorString()));
        return isWhole && functions.global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    }();
    return isLoaded ? &functions : nullptr;
}
