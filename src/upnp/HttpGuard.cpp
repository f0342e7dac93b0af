#include "HttpGuard.h"
#include <QDeadlineTimer>
#include <QElapsedTimer>
#include <QHash>
#include <QTimer>
#include <list>
#include <sys/socket.h>

namespace {

constexpr quint64 mostBytes = 1024 * 1024;
constexpr int mostMilliseconds = 15'000, mostMillisecondsInACrowd = 2000;
constexpr size_t mostCallers = 128;
constexpr int mostChunks = 4096, mostInterimAnswers = 8;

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
    explicit Guard(SoupSession *session) : m_mostConnections(soup_session_get_max_conns(session))
    {
        m_watch.setInterval(10);
        connect(&m_watch, &QTimer::timeout, this, &Guard::look);
    }
    void requestQueued(SoupMessage *message);
    void requestEnded(SoupMessage *message);
    void standBefore(SoupServer *server);
    void eventBegins(SoupServerMessage *event);
    void eventGrows(SoupServerMessage *event);
    void end();
    void beginAgain(GUPnPContext *context);

private:
    struct Request
    {
        Owned<GSocket> socket;
        QElapsedTimer connected;
        int interimAnswers = 0;
    };
    struct Caller                                       // a connection to the event server
    {
        Owned<GSocket> socket;
        Owned<GSocketAddress> address;
        QDeadlineTimer deadline{mostMilliseconds};
        bool isLetIn = false;
        int chunks = 0;
    };
    static bool isSubscription(SoupMessage *message) { return qstrcmp(soup_message_get_method(message), "SUBSCRIBE") == 0; }
    static QByteArray hostOf(SoupMessage *message) { return g_uri_get_host(soup_message_get_uri(message)); }
    void connecting(SoupMessage *message, GSocket *socket);
    void accept(GSocket *listener);
    void watch();
    void look();
    void lookAtCallers();
    void subscriptionKnown(const QByteArray &host);

    const qsizetype m_mostConnections;
    QHash<SoupMessage *, Request> m_requests;
    SoupServer *m_server = nullptr;
    QList<std::shared_ptr<GSource>> m_doors;
    std::list<Caller> m_callers;                        // the oldest first
    QList<QByteArray> m_subscribingTo;                  // a host for each subscription on its way
    QMultiHash<QByteArray, Owned<SoupServerMessage>> m_heldEvents;
    QTimer m_watch;
    bool m_isOver = false;
};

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
    SoupMessageHeaders *headers = soup_message_get_request_headers(message);
    soup_message_headers_remove(headers, "Accept-Encoding");
    soup_message_headers_replace(headers, "Connection", "close");
    onSignal(message, "network-event", [](SoupMessage *message, GSocketClientEvent event, GIOStream *stream, Guard *guard) {
        if (event == G_SOCKET_CLIENT_CONNECTING && G_IS_SOCKET_CONNECTION(stream))
            guard->connecting(message, g_socket_connection_get_socket(G_SOCKET_CONNECTION(stream)));
    }, this);
    // These are read one after the other without a turn of the main loop.
    onSignal(message, "got-informational", [](SoupMessage *message, Guard *guard) {
        if (Request &request = guard->m_requests[message]; ++request.interimAnswers > mostInterimAnswers && request.socket)
            g_socket_close(request.socket.get(), nullptr);
    }, this);
    m_requests.insert(message, {});
    if (qstrcmp(soup_message_get_method(message), "POST") == 0)     // the viewer may be waiting for it
        soup_message_set_priority(message, SOUP_MESSAGE_PRIORITY_HIGH);
    if (isSubscription(message)) {
        m_subscribingTo << hostOf(message);
        onSignal(message, "got-headers", [](SoupMessage *message, Guard *) { mendSubscriptionTime(message); }, this);
    }
    watch();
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

void Guard::watch()
{
    if (!m_watch.isActive())
        m_watch.start();
}

void Guard::look()
{
    // The connections are few: devices that never finish must not keep them from the rest.
    const qsizetype connected = std::ranges::count_if(std::as_const(m_requests), [](const Request &request) { return bool(request.socket); });
    const int limit = connected >= m_mostConnections && m_requests.size() > connected ? mostMillisecondsInACrowd : mostMilliseconds;
    for (auto request = m_requests.cbegin(); request != m_requests.cend(); ++request) {
        if (!request->socket)
            continue;
        SoupMessageMetrics *metrics = soup_message_get_metrics(request.key());
        if (request->connected.hasExpired(limit) || (metrics && soup_message_metrics_get_response_body_bytes_received(metrics) > mostBytes))
            shut(request->socket.get());
    }
    lookAtCallers();
    if (m_requests.isEmpty() && m_callers.empty())
        m_watch.stop();
}

void Guard::requestEnded(SoupMessage *message)
{
    g_signal_handlers_disconnect_by_data(message, this);
    if (m_requests.remove(message) && isSubscription(message))
        QTimer::singleShot(20, this, [this, host = hostOf(message)] { subscriptionKnown(host); });     // GUPnP hears of it a few turns later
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

// The server waits for ever, and never closes a connection on which no request begins, not even after the other side
// has. So callers are accepted here, ahead of it, and let in when they speak.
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
        g_source_attach(door, nullptr);
        m_doors.emplaceBack(door, [](GSource *door) { g_source_destroy(door), g_source_unref(door); });
    }
}

void Guard::accept(GSocket *listener)
{
    const auto socket = adopted(g_socket_accept(listener, nullptr, nullptr));
    const auto address = socket ? adopted(g_socket_get_remote_address(socket.get(), nullptr)) : nullptr;
    if (!address)
        return;
    m_callers.push_back({socket, address});
    lookAtCallers();
    watch();
}

void Guard::lookAtCallers()
{
    if (m_callers.size() > mostCallers)
        m_callers.front().deadline = QDeadlineTimer(0);
    for (Caller &caller : m_callers) {
        GSocket *socket = caller.socket.get();
        if (g_socket_is_closed(socket))
            continue;
        const bool isReadable = !caller.isLetIn && g_socket_condition_check(socket, G_IO_IN);
        if (caller.deadline.hasExpired() || (isReadable && g_socket_get_available_bytes(socket) <= 0)) {
            g_socket_close(socket, nullptr);
        } else if (isReadable) {
            caller.isLetIn = true;
            soup_server_accept_iostream(m_server, G_IO_STREAM(adopted(g_socket_connection_factory_create_connection(socket)).get()),
                                        adopted(g_socket_get_local_address(socket, nullptr)).get(), caller.address.get(), nullptr);
        }
    }
    m_callers.remove_if([](const Caller &caller) { return g_socket_is_closed(caller.socket.get()); });
}

// GUPnP drops an event of a subscription that it doesn't know yet, and the first one says how everything stands.
void Guard::eventBegins(SoupServerMessage *event)
{
    soup_message_headers_replace(soup_server_message_get_request_headers(event), "Connection", "close");   // one for each caller
    soup_message_headers_replace(soup_server_message_get_response_headers(event), "Connection", "close");
    const QByteArray host = soup_server_message_get_remote_host(event);
    if (!m_subscribingTo.contains(host) || qstrcmp(soup_message_headers_get_one(soup_server_message_get_request_headers(event), "SEQ"), "0") != 0)
        return;
    soup_server_message_pause(event);
    m_heldEvents.insert(host, shared(event));
    onSignal(event, "finished", [](SoupServerMessage *event, void *) { g_object_set_data(G_OBJECT(event), "gone", event); }, nullptr);
}

void Guard::eventGrows(SoupServerMessage *event)
{
    const auto caller = std::ranges::find(m_callers, soup_server_message_get_remote_address(event), [](const Caller &one) { return one.address.get(); });
    if (caller == m_callers.end() || (++caller->chunks <= mostChunks && quint64(soup_server_message_get_request_body(event)->length) <= mostBytes))
        return;
    soup_server_message_set_status(event, SOUP_STATUS_REQUEST_ENTITY_TOO_LARGE, nullptr);       // the rest may be here already
    g_socket_close(caller->socket.get(), nullptr);
}

void Guard::end()
{
    m_isOver = true;
    m_doors.clear();
    m_callers.clear();
    for (const Request &request : std::as_const(m_requests))
        shut(request.socket.get());
    m_heldEvents.clear();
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
    auto *guard = new Guard(session);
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
        onSignal(event, "got-chunk", [](SoupServerMessage *event, GBytes *, Guard *guard) { guard->eventGrows(event); }, guard);
    }, guard);
}

void endHttp(GUPnPContext *context)
{
    Guard::of(context)->end();
    soup_session_abort(gupnp_context_get_session(context));
    if (SoupServer *server = gupnp_context_get_server(context))
        soup_server_disconnect(server);
}
