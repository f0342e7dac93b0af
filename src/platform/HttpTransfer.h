#pragma once
#include "platform/Http.h"

// One exchange on the transfer threads, redirects included.
struct HttpTransfer : std::enable_shared_from_this<HttpTransfer>
{
    explicit HttpTransfer(HttpRequest request) : request(std::move(request)) {}

    const HttpRequest request;
    bool anyStatus = false;                             // else one outside 200 to 299 is an error
    std::function<void(qint64 sent, qint64 total)> progress;            // transfer thread
    std::function<void(HttpResponse response, Error error)> ended;      // transfer thread, once

    void start();                                       // any thread, once
    void cancel();                                      // any thread, also before the start

private:
    friend struct TransferThread;
    std::atomic<bool> cancelled{false};
};

// What registered observers of exchanges are told about one of them. Transfer thread.
class HttpObservation
{
public:
    explicit HttpObservation(const HttpRequest &request);
    void received(qint64 bytes) const;
    void ended(const Error &error) const;
private:
    const HttpRequest &request;
    const double startTime;
};
