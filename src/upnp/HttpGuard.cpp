#include "HttpGuard.h"
#include "platform/UpnpKit.h"
#include <QElapsedTimer>
#include <QHash>
#include <QTimer>
#include <sys/socket.h>

namespace {

constexpr int mostMilliseconds = 15'000;

// Lives as long as its session, which may be longer than the search.
class Guard : public QObject
{
public:
    static Guard *of(GUPnPContext *context)
    {
        return static_cast<Guard *>(g_object_get_data(G_OBJECT(gupnp_context_get_session(context)), "guard"));
    }
    Guard()
    {
        m_watch.setInterval(10);
        connect(&m_watch, &QTimer::timeout, this, &Guard::look);
    }
    void requestQueued(SoupMessage *message);
    void requestEnded(SoupMessage *message);
    void end();
    void beginAgain(GUPnPContext *context);

private:
    struct Request
    {
        Owned<GSocket> socket;
        QElapsedTimer connected;
    };
    void connecting(SoupMessage *message, GSocket *socket);
    void look();

    QHash<SoupMessage *, Request> m_requests;
    QTimer m_watch;
    bool m_isOver = false;
};

void shut(GSocket *socket)
{
    if (socket && !g_socket_is_closed(socket))
        ::shutdown(g_socket_get_fd(socket), SHUT_RDWR); // also calls off one that is still connecting
}

// GUPnP renews after a random part of this time, and reads "infinite" as 0: it would do nothing else.
void mendSubscriptionTime(SoupMessage *message)
{
    SoupMessageHeaders *headers = soup_message_get_response_headers(message);
    const int seconds = QByteArray(soup_message_headers_get_one(headers, "Timeout")).mid(qstrlen("Second-")).toInt();
    soup_message_headers_replace(headers, "Timeout", qPrintable(QStringLiteral("Second-%1").arg(seconds > 0 ? std::max(seconds, 30) : 1800)));
}

// A connection of its own, so that its socket is known and what arrives there is what it costs.
void Guard::requestQueued(SoupMessage *message)
{
    soup_message_add_flags(message, SoupMessageFlags(SOUP_MESSAGE_NEW_CONNECTION | SOUP_MESSAGE_NO_REDIRECT | SOUP_MESSAGE_COLLECT_METRICS));
    soup_message_disable_feature(message, SOUP_TYPE_CONTENT_DECODER);
    onSignal(message, "network-event", [](SoupMessage *message, GSocketClientEvent event, GIOStream *stream, Guard *guard) {
        if (event == G_SOCKET_CLIENT_CONNECTING && G_IS_SOCKET_CONNECTION(stream))
            guard->connecting(message, g_socket_connection_get_socket(G_SOCKET_CONNECTION(stream)));
    }, this);
    if (qstrcmp(soup_message_get_method(message), "SUBSCRIBE") == 0)
        onSignal(message, "got-headers", [](SoupMessage *message, Guard *) { mendSubscriptionTime(message); }, this);
    if (qstrcmp(soup_message_get_method(message), "POST") == 0)     // the viewer may be waiting for it
        soup_message_set_priority(message, SOUP_MESSAGE_PRIORITY_HIGH);
    m_requests.insert(message, {});
    m_watch.start();
}

void Guard::connecting(SoupMessage *message, GSocket *socket)
{
    if (m_isOver) {
        g_socket_close(socket, nullptr);
        return;
    }
    m_requests[message].socket = shared(socket);
    m_requests[message].connected.start();
}

void Guard::look()
{
    for (auto request = m_requests.cbegin(); request != m_requests.cend(); ++request)
        if (SoupMessageMetrics *metrics = soup_message_get_metrics(request.key()); request->socket
            && (request->connected.hasExpired(mostMilliseconds) || (metrics && qint64(soup_message_metrics_get_response_body_bytes_received(metrics)) > Upnp::mostText)))
            shut(request->socket.get());
    if (m_requests.isEmpty())
        m_watch.stop();
}

void Guard::requestEnded(SoupMessage *message)
{
    g_signal_handlers_disconnect_by_data(message, this);
    m_requests.remove(message);
}

void Guard::end()
{
    m_isOver = true;
    for (const Request &request : std::as_const(m_requests))
        shut(request.socket.get());
}

void Guard::beginAgain(GUPnPContext *context)
{
    m_isOver = false;
    const auto host = adopted(gssdp_client_get_address(GSSDP_CLIENT(context)));
    const auto address = adopted(g_inet_socket_address_new(host.get(), quint16(gupnp_context_get_port(context))));
    if (SoupServer *server = gupnp_context_get_server(context))
        soup_server_listen(server, address.get(), SoupServerListenOptions(0), nullptr);
}

}

void guardHttp(GUPnPContext *context, const QString &serverText)
{
    if (Guard *known = Guard::of(context))              // an interface that was down returns as the same context
        return known->beginAgain(context);
    SoupSession *session = gupnp_context_get_session(context);
    auto *guard = new Guard;
    g_object_set_data_full(G_OBJECT(session), "guard", guard, [](void *guard) { delete static_cast<Guard *>(guard); });
    soup_session_set_proxy_resolver(session, nullptr);
    onSignal(session, "request-queued", [](SoupSession *, SoupMessage *message, Guard *guard) { guard->requestQueued(message); }, guard);
    onSignal(session, "request-unqueued", [](SoupSession *, SoupMessage *message, Guard *guard) { guard->requestEnded(message); }, guard);

    SoupServer *server = gupnp_context_get_server(context);
    if (!server)
        return;
    g_object_set(server, "server-header", qUtf8Printable(serverText), nullptr);
    gupnp_context_get_port(context);                    // it remembers the port, and can't learn it when the interface returns
    onSignal(server, "request-started", [](SoupServer *, SoupServerMessage *event, void *) {
        onSignal(event, "got-chunk", [](SoupServerMessage *event, GBytes *, void *) {
            if (SoupMessageBody *body = soup_server_message_get_request_body(event); body->length > Upnp::mostText) {
                soup_message_body_set_accumulate(body, false);
                soup_message_body_truncate(body);
            }
        }, nullptr);
    }, nullptr);
}

void endHttp(GUPnPContext *context)
{
    Guard::of(context)->end();
    soup_session_abort(gupnp_context_get_session(context));
    if (SoupServer *server = gupnp_context_get_server(context))
        soup_server_disconnect(server);
}
