#pragma once
#include <curl/curl.h>

// libcurl's functions. The library and all that it needs load with the first request, on the transfer thread:
// linked, they would hold up the start.
struct Curl
{
    static const Curl *library();                       // null where it is missing

#define CURL_FUNCTIONS(F) \
    F(global_init) F(easy_init) F(easy_setopt) F(easy_perform) F(easy_getinfo) F(easy_strerror) F(easy_pause) F(easy_cleanup) \
    F(multi_init) F(multi_setopt) F(multi_add_handle) F(multi_remove_handle) F(multi_perform) F(multi_info_read) \
    F(multi_poll) F(multi_wakeup) F(multi_cleanup) F(share_init) F(share_setopt) F(share_cleanup) \
    F(slist_append) F(slist_free_all)
#define CURL_MEMBER(name) decltype(&curl_##name) name = nullptr;
    CURL_FUNCTIONS(CURL_MEMBER)
#undef CURL_MEMBER
};
