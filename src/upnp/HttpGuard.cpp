#include "HttpGuard.h"
#include <QDeadlineTimer>
#include <QHash>
#include <QTimer>
#include <sys/socket.h>

namespace {

constexpr quint64 mostBytes = 1024 * 1024;
constexpr int mostMilliseconds = 15'000;

void shut(GSocket *socket)
{
    if (socket && !g_socket_is_closed(socket))
        ::shutdown(g_socket_get_fd(socket), SHUT_RDWR); // also calls off one that is still connecting
}

// Lives as long as its session, which may be longer than the search.
class Guard : public QObject
{
public:
    static Guard *of(GUPnPContext *context)
    {
        return static_cast<Guard *>(g_object_get_data(G_OBJECT(gupnp_context_get_session(context)), "guard"));
    }
    Guard() { connect(&m_watch, &QTimer::timeout, this, &Guard::look); }
    void requestQueued(SoupMessage *message);
    void requestEnded(SoupMessage *message);
    void eventBegins(SoupServerMessage *event);
    void end();

private:
    struct Request
    {
        Owned<GSocket> socket;
        QDeadlineTimer deadline{mostMilliseconds};
    };
    static bool isSubscription(SoupMessage *message) { return qstrcmp(soup_message_get_method(message), "SUBSCRIBE") == 0; }
    static QByteArray hostOf(SoupMessage *message) { return g_uri_get_host(soup_message_get_uri(message)); }
    void connecting(SoupMessage *message, GSocket *socket);
    void look();
    void subscriptionKnown(const QByteArray &host);

    QHash<SoupMessage *, Request> m_requests;
    QList<QByteArray> m_subscribingTo;                  // a host for each subscription on its way
    QMultiHash<QByteArray, Owned<SoupServerMessage>> m_heldEvents;
    QTimer m_watch;
    bool m_isOver = false;
};

// A connection of its own, so that its socket is known and what arrives there is what it costs.
void Guard::requestQueued(SoupMessage *message)
{
    soup_message_add_flags(message, SoupMessageFlags(SOUP_MESSAGE_NEW_CONNECTION | SOUP_MESSAGE_NO_REDIRECT | SOUP_MESSAGE_COLLECT_METRICS));
    soup_message_disable_feature(message, SOUP_TYPE_CONTENT_DECODER);
    SoupMessageHeaders *headers = soup_message_get_request_headers(message);
    soup_message_headers_remove(headers, "Accept-Encoding");
    soup_message_headers_replace(headers, "Connection", "close");
    onSignal(message, "network-event", [](SoupMessage *message, GSocketClientEvent event, GIOStream *stream, Guard *guard) {
        if (event == G_SOCKET_CLIENT_CONNECTING && G_IS_SOCKET_CONNECTION(stream))
            guard->connecting(message, g_socket_connection_get_socket(G_SOCKET_CONNECTION(stream)));
    }, this);
    m_requests.insert(message, {});
    if (isSubscription(message))
        m_subscribingTo << hostOf(message);
    if (!m_watch.isActive())
        m_watch.start(10);
}

void Guard::connecting(SoupMessage *message, GSocket *socket)
{
    if (m_isOver)
        g_socket_close(socket, nullptr);
    else
        m_requests[message].socket = shared(socket);
}

void Guard::look()
{
    for (auto request = m_requests.cbegin(); request != m_requests.cend(); ++request) {
        SoupMessageMetrics *metrics = soup_message_get_metrics(request.key());
        if (request->deadline.hasExpired() || (metrics && soup_message_metrics_get_response_body_bytes_received(metrics) > mostBytes))
            shut(request->socket.get());
    }
}

void Guard::requestEnded(SoupMessage *message)
{
    g_signal_handlers_disconnect_by_data(message, this);
    if (m_requests.remove(message) && isSubscription(message))
        QTimer::singleShot(20, this, [this, host = hostOf(message)] { subscriptionKnown(host); });     // GUPnP hears of it a few turns later
    if (m_requests.isEmpty())
        m_watch.stop();
}

void Guard::subscriptionKnown(const QByteArray &host)
{
    m_subscribingTo.removeOne(host);
    if (m_subscribingTo.contains(host))
        return;
    while (const Owned<SoupServerMessage> event = m_heldEvents.take(host))
        if (!g_object_get_data(G_OBJECT(event.get()), "gone"))
            soup_server_message_unpause(event.get());
}

// GUPnP drops an event of a subscription that it doesn't know yet, and the first one says how everything stands.
void Guard::eventBegins(SoupServerMessage *event)
{
    const QByteArray host = soup_server_message_get_remote_host(event);
    if (!m_subscribingTo.contains(host) || qstrcmp(soup_message_headers_get_one(soup_server_message_get_request_headers(event), "SEQ"), "0") != 0)
        return;
    soup_server_message_pause(event);
    m_heldEvents.insert(host, shared(event));
    onSignal(event, "finished", [](SoupServerMessage *event, void *) { g_object_set_data(G_OBJECT(event), "gone", event); }, nullptr);
}

void Guard::end()
{
    m_isOver = true;
    for (const Request &request : std::as_const(m_requests))
        shut(request.socket.get());
    m_heldEvents.clear();
}

}

void guardHttp(GUPnPContext *context, const QString &serverText)
{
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
    onSignal(server, "request-started", [](SoupServer *, SoupServerMessage *event, Guard *guard) {
        onSignal(event, "got-headers", [](SoupServerMessage *event, Guard *guard) { guard->eventBegins(event); }, guard);
        onSignal(event, "got-chunk", [](SoupServerMessage *event, GBytes *, void *) {
            if (quint64(soup_server_message_get_request_body(event)->length) <= mostBytes)
                return;
            soup_server_message_set_status(event, SOUP_STATUS_REQUEST_ENTITY_TOO_LARGE, nullptr);   // the rest may be here already
            shut(soup_server_message_get_socket(event));
        }, nullptr);
    }, guard);
}

void endHttp(GUPnPContext *context)
{
    Guard::of(context)->end();
    soup_session_abort(gupnp_context_get_session(context));
    if (SoupServer *server = gupnp_context_get_server(context))
        soup_server_disconnect(server);
}
