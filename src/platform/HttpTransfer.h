#pragma once
#include "platform/Http.h"

// One exchange on the transfer threads, redirects included.
struct HttpTransfer : std::enable_shared_from_this<HttpTransfer>
{
    explicit HttpTransfer(HttpRequest request) : request(std::move(request)) {}

    const HttpRequest request;
    std::function<void(qint64 sent, qint64 total)> progress;            // transfer thread
    std::function<void(HttpResponse response, Error error)> ended;      // once; transfer thread

    void start();                                       // any thread, once
    void cancel();                                      // any thread, also before the start
    static bool afterThisTurn(std::function<void()> call);  // on a transfer thread; elsewhere it does nothing

private:
    friend class TransferLoop;
    friend class TransferThread;
    std::atomic<bool> m_isCancelled{false};
    std::atomic<class TransferThread *> m_thread{nullptr};
    bool m_isBegun = false;                             // transfer thread
};

// What the registered observers are told about one exchange.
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

QByteArray cookiesFor(const QUrl &url);
void keepCookies(const HttpResponse &response);
