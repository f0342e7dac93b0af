#include "platform/LastPost.h"
#include "platform/CurlExchange.h"

void sendLastPost(const HttpRequest &request)
{
    const Curl *const curl = Curl::library();
    CURL *const handle = curl ? curl->easy_init() : nullptr;
    if (!handle)
        return;
    curl_slist *const type = curl->slist_append(nullptr, ("Content-Type: " + request.header("Content-Type")).constData());
    setCurlConnection(*curl, handle, request.url);
    curl->easy_setopt(handle, CURLOPT_HTTPHEADER, type);
    curl->easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
    curl->easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.constData());
    curl->easy_setopt(handle, CURLOPT_TIMEOUT_MS, long(request.limit * 1000));
    curl->easy_setopt(handle, CURLOPT_WRITEFUNCTION, +[](char *, size_t, size_t, void *) { return size_t(0); });   // nobody reads it
    curl->easy_perform(handle);
    curl->easy_cleanup(handle);
    curl->slist_free_all(type);
}
