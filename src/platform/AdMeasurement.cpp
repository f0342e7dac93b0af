/*
 * Queues a web request for each ad seen or tapped and reports nothing back, so a caller can't
 * learn whether it arrived.
 */
#include "platform/AdMeasurement.h"
#include "platform/Http.h"
#include "platform/Url.h"

static void fetch(const QString &url)
{
    static auto *const queue = new HttpQueue;           // for as long as the program runs
    HttpRequest request;
    request.url = urlFromText(url);
    request.maximumBody = 65536;
    queue->add(std::make_shared<HttpOperation>(request));
}

void AdMeasurement::view(const QString &url) { fetch(url); }
void AdMeasurement::click(const QString &url) { fetch(url); }
