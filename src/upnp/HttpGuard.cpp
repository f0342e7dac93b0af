#include "HttpGuard.h"
#include <QElapsedTimer>
#include <QHash>
#include <QTimer>
#include <deque>
#include <sys/socket.h>

namespace {

constexpr qint64 mostBytes = 1024 * 1024;
constexpr int mostMilliseconds = 15'000;
constexpr size_t mostCallers = 128;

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
    void standBefore(SoupServer *server);
    void eventBegins(SoupServerMessage *event);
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
    void accept(GSocket *listener);

    QHash<SoupMessage *, Request> m_requests;
    SoupServer *m_server = nullptr;
    QList<std::shared_ptr<GSource>> m_doors;
    std::deque<Owned<GSocket>> m_callers;               // connections to the event server, the oldest first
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
            && (request->connected.hasExpired(mostMilliseconds) || (metrics && qint64(soup_message_metrics_get_response_body_bytes_received(metrics)) > mostBytes)))
            shut(request->socket.get());
    if (m_requests.isEmpty())
        m_watch.stop();
}

void Guard::requestEnded(SoupMessage *message)
{
    g_signal_handlers_disconnect_by_data(message, this);
    m_requests.remove(message);
}

// The server never closes a connection on which no request begins, not even after the other side has. So callers are
// accepted here, ahead of it, and the oldest goes when there are too many.
void Guard::standBefore(SoupServer *server)
{
    m_server = server;
    const std::unique_ptr<GSList, void (*)(GSList *)> listeners(soup_server_get_listeners(server), g_slist_free);
    for (GSList *listener = listeners.get(); listener; listener = listener->next) {
        GSource *door = g_socket_create_source(G_SOCKET(listener->data), G_IO_IN, nullptr);
        const GSocketSourceFunc knock = [](GSocket *listener, GIOCondition, void *guard) -> gboolean {
            static_cast<Guard *>(guard)->accept(listener);
            return !g_socket_is_closed(listener);
        };
        g_source_set_callback(door, G_SOURCE_FUNC(knock), this, nullptr);
        g_source_set_priority(door, G_PRIORITY_DEFAULT - 1);
        g_source_attach(door, g_main_context_get_thread_default());
        m_doors.emplaceBack(door, [](GSource *door) { g_source_destroy(door), g_source_unref(door); });
    }
}

void Guard::accept(GSocket *listener)
{
    const auto socket = adopted(g_socket_accept(listener, nullptr, nullptr));
    if (!socket)
        return;
    soup_server_accept_iostream(m_server, G_IO_STREAM(adopted(g_socket_connection_factory_create_connection(socket.get())).get()),
                                adopted(g_socket_get_local_address(socket.get(), nullptr)).get(),
                                adopted(g_socket_get_remote_address(socket.get(), nullptr)).get(), nullptr);
    m_callers.push_back(socket);
    if (m_callers.size() > mostCallers) {
        shut(m_callers.front().get());
        m_callers.pop_front();
    }
}

// GUPnP drops an event of a subscription that it doesn't know yet, and the first one says how everything stands: it waits.
void Guard::eventBegins(SoupServerMessage *event)
{
    if (qstrcmp(soup_message_headers_get_one(soup_server_message_get_request_headers(event), "SEQ"), "0") != 0)
        return;
    soup_server_message_pause(event);
    onSignal(event, "finished", [](SoupServerMessage *event, void *) { g_object_set_data(G_OBJECT(event), "gone", event); }, nullptr);
    QTimer::singleShot(1000, this, [event = shared(event)] {
        if (!g_object_get_data(G_OBJECT(event.get()), "gone"))
            soup_server_message_unpause(event.get());
    });
}

void Guard::end()
{
    m_isOver = true;
    m_doors.clear();
    for (const auto &caller : std::exchange(m_callers, {}))
        shut(caller.get());
    for (const Request &request : std::as_const(m_requests))
        shut(request.socket.get());
}

void Guard::beginAgain(GUPnPContext *context)
{
    m_isOver = false;
    const auto host = adopted(gssdp_client_get_address(GSSDP_CLIENT(context)));
    const auto address = adopted(g_inet_socket_address_new(host.get(), quint16(gupnp_context_get_port(context))));
    if (m_server && soup_server_listen(m_server, address.get(), SoupServerListenOptions(0), nullptr))
        standBefore(m_server);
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
    guard->standBefore(server);
    onSignal(server, "request-started", [](SoupServer *, SoupServerMessage *event, Guard *guard) {
        onSignal(event, "got-headers", [](SoupServerMessage *event, Guard *guard) { guard->eventBegins(event); }, guard);
        onSignal(event, "got-chunk", [](SoupServerMessage *event, GBytes *, Guard *) {
            if (SoupMessageBody *body = soup_server_message_get_request_body(event); body->length > mostBytes) {
                soup_message_body_set_accumulate(body, false);
                soup_message_body_truncate(body);
            }
        }, guard);
    }, guard);
}

void endHttp(GUPnPContext *context)
{
    Guard::of(context)->end();
    soup_session_abort(gupnp_context_get_session(context));
    if (SoupServer *server = gupnp_context_get_server(context))
        soup_server_disconnect(server);
}
