#include "platform/MqttSession.h"
#include "platform/RunLoop.h"
#include <QDeadlineTimer>
#include <QHostInfo>
#include <QPointer>
#include <QSocketNotifier>
#include <mosquitto.h>
#include <poll.h>

static mosquitto *newMqttClient(const QString &clientId, bool cleanSession, void *session)
{
    [[maybe_unused]] static const int once = mosquitto_lib_init();
    return mosquitto_new(clientId.isEmpty() ? nullptr : clientId.toUtf8().constData(), cleanSession, session);
}

static MqttSession::Event mqttEventOf(int failure)
{
    return failure == MOSQ_ERR_CONN_LOST ? MqttSession::ClosedByBroker
         : failure == MOSQ_ERR_PROTOCOL  ? MqttSession::ProtocolError : MqttSession::ConnectionError;
}

MqttSession::MqttSession(const QString &clientId, const QString &userName, const QString &password, quint16 keepAlive, bool cleanSession)
    : m_client(newMqttClient(clientId, cleanSession, this), mosquitto_destroy),
      m_keepAlive(keepAlive == 0 ? 0 : std::max<int>(keepAlive, 5))     // the library refuses those between
{
    if (!m_client)
        return;
    mosquitto_username_pw_set(m_client.get(), userName.toUtf8().constData(), password.toUtf8().constData());
    mosquitto_connect_callback_set(m_client.get(), [](mosquitto *, void *self, int refusal) {
        auto *session = static_cast<MqttSession *>(self);
        if (refusal)
            return session->end(ConnectionRefused);
        session->m_status = Connected;
        session->m_untold << [session] { if (const auto handle = session->handleEvent) handle(DidConnect); };
    });
    mosquitto_disconnect_callback_set(m_client.get(), [](mosquitto *, void *self, int failure) {
        static_cast<MqttSession *>(self)->end(mqttEventOf(failure));
    });
    mosquitto_message_callback_set(m_client.get(), [](mosquitto *, void *self, const mosquitto_message *message) {
        auto *session = static_cast<MqttSession *>(self);
        if (message->payloadlen > maximumPayload)
            return;
        const QByteArray payload(static_cast<const char *>(message->payload), message->payloadlen);
        session->m_untold << [session, payload] { if (const auto handle = session->newMessage) handle(payload); };
    });
    // Sends the pings, and notices a broker that has fallen silent.
    m_upkeep.callOnTimeout(this, [this] {
        step(mosquitto_loop_misc(m_client.get()));
        deliver();
    });
}

MqttSession::~MqttSession()
{
    close();
}

void MqttSession::connectToHost(const QString &host, quint32 port)
{
    close();
    m_status = Connecting;
    m_lookup = QHostInfo::lookupHost(host, this, [this, port](const QHostInfo &found) {
        if (found.lookupId() != m_lookup)
            return;
        m_lookup = -1;
        connectToAddress(found, port > 65535 ? 0 : int(port));
        deliver();
    });
}

void MqttSession::connectToAddress(const QHostInfo &host, int port)
{
    QList<QHostAddress> addresses = host.addresses();
    std::stable_partition(addresses.begin(), addresses.end(), [](const QHostAddress &address) {
        return address.protocol() == QAbstractSocket::IPv4Protocol;
    });
    const bool isUnderWay = m_client && port > 0 && std::any_of(addresses.begin(), addresses.end(), [&](const QHostAddress &address) {
        return mosquitto_connect_async(m_client.get(), address.toString().toLatin1().constData(), port, m_keepAlive) == MOSQ_ERR_SUCCESS;
    });
    if (!isUnderWay)
        return end(ConnectionError);
    if (m_status != Connecting)
        return;
    m_readable = new QSocketNotifier(mosquitto_socket(m_client.get()), QSocketNotifier::Read, this);
    m_writable = new QSocketNotifier(mosquitto_socket(m_client.get()), QSocketNotifier::Write, this);
    connect(m_readable, &QSocketNotifier::activated, this, &MqttSession::read);
    connect(m_writable, &QSocketNotifier::activated, this, [this] {
        step(mosquitto_loop_write(m_client.get(), 1));
        deliver();
    });
    m_upkeep.start(1000);
}

// The library reads one packet a call. Many are read in one turn of the loop, but not so many that a frame is late.
void MqttSession::read()
{
    const QDeadlineTimer enough(2, Qt::PreciseTimer);
    const QPointer self(this);
    pollfd socket{mosquitto_socket(m_client.get()), POLLIN, 0};
    do {
        step(mosquitto_loop_read(m_client.get(), 1));
        deliver();
    } while (self && m_readable && !enough.hasExpired() && poll(&socket, 1, 0) > 0);
}

void MqttSession::subscribeToTopic(const QString &topic, int qos)
{
    if (m_status != Connected)
        return;
    step(mosquitto_subscribe(m_client.get(), nullptr, topic.toUtf8().constData(), qos));
    onNextTurn(this, [this] { deliver(); });
}

void MqttSession::step(int result)
{
    if (result != MOSQ_ERR_SUCCESS)
        end(mqttEventOf(result));
    else if (m_writable)
        m_writable->setEnabled(mosquitto_want_write(m_client.get()));
}

void MqttSession::end(Event event)
{
    if (m_status != Connecting && m_status != Connected)
        return;
    m_status = Closed;
    stopWatching();
    m_untold << [this, event] { if (const auto handle = handleEvent) handle(event); };
}

void MqttSession::close()
{
    m_untold.clear();
    const bool isOpen = m_readable;
    end(ConnectionClosed);
    if (isOpen)
        mosquitto_disconnect(m_client.get());
    onNextTurn(this, [this] { deliver(); });
}

void MqttSession::stopWatching()
{
    if (m_lookup >= 0)
        QHostInfo::abortHostLookup(std::exchange(m_lookup, -1));
    m_upkeep.stop();
    for (QSocketNotifier *notifier : {std::exchange(m_readable, nullptr), std::exchange(m_writable, nullptr)}) {
        if (!notifier)
            continue;
        notifier->setEnabled(false);
        notifier->setParent(nullptr);                   // it may be the one that is calling
        notifier->deleteLater();
    }
}

void MqttSession::deliver()
{
    const QPointer self(this);
    while (self && !m_untold.isEmpty())
        m_untold.takeFirst()();
}
