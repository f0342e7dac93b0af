#pragma once
#include "platform/HttpConnection.h"
#include "platform/HttpTransfer.h"
#include <chrono>

// A transfer on its way: one request after the other until a reply is no redirect.
class HttpExchange final : public HttpConnection::User
{
public:
    // Who owns exchanges and connections.
    struct Host
    {
        virtual void connect(HttpExchange *exchange, bool anew) = 0;    // calls `send`, now or later
        virtual void release(HttpConnection *connection) = 0;
        virtual void ended(HttpExchange *exchange) = 0;                 // deletes it
    protected:
        ~Host() = default;
    };

    HttpExchange(Host *host, std::shared_ptr<HttpTransfer> transfer);
    void begin();
    void send(HttpConnection *connection);
    void end(Error error, HttpResponse response = {});
    bool isOverdue() const;

    const std::shared_ptr<HttpTransfer> transfer;
    HttpConnection::Server server;
    bool mayRepeat() const;                             // the server may see the request twice

private:
    void sent(qint64 bytesOfBody) override;
    void received() override;
    void replied(HttpReader::State state) override;
    void failed(const Error &error) override;

    void request(const QUrl &url);
    QByteArray head() const;
    bool redirect(const HttpResponse &response);
    void sawSign() { m_lastSign = std::chrono::steady_clock::now(); }

    Host *const m_host;
    const HttpObservation m_observation;
    QUrl m_url;
    QByteArray m_method;
    QByteArray m_body;
    bool m_isElsewhere = false;                         // redirected to another server: what was for the first stays there
    int m_redirects = 0;
    HttpConnection *m_connection = nullptr;
    std::unique_ptr<HttpReader> m_reader;
    qint64 m_observed = 0;
    const std::chrono::steady_clock::time_point m_begin = std::chrono::steady_clock::now();
    std::chrono::steady_clock::time_point m_lastSign = m_begin;
};
