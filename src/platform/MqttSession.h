#pragma once
#include <QObject>
#include <QTimer>
#include <functional>
#include <memory>

struct mosquitto;
class QHostInfo;
class QSocketNotifier;

// One connection to an MQTT broker over plain TCP. It runs on the loop of its thread and never blocks it.
// Its callbacks come from that loop; they may close or delete the session.
class MqttSession : public QObject
{
public:
    enum Status { Created = 0, Connecting = 1, Connected = 2, Closed = 4 };
    enum Event { DidConnect = 0, ConnectionRefused = 1, ConnectionClosed = 2, ConnectionError = 3, ProtocolError = 4, ClosedByBroker = 5 };

    MqttSession(const QString &clientId, const QString &userName, const QString &password, quint16 keepAlive, bool cleanSession);
    ~MqttSession() override;

    std::function<void(Event)> handleEvent;             // a connection ends in one event, whatever ends it
    std::function<void(const QByteArray &payload)> newMessage;
    static constexpr int maximumPayload = 64 * 1024;    // larger messages are dropped

    Status status() const { return m_status; }
    void connectToHost(const QString &host, quint32 port);
    void subscribeToTopic(const QString &topic, int qos);
    void close();

private:
    void connectToAddress(const QHostInfo &host, int port);
    void read();
    void step(int result);
    void end(Event event);
    void deliver();
    void stopWatching();

    const std::unique_ptr<mosquitto, void (*)(mosquitto *)> m_client;
    const int m_keepAlive;
    Status m_status = Created;
    int m_lookup = -1;
    QSocketNotifier *m_readable = nullptr, *m_writable = nullptr;
    QTimer m_upkeep;
    QList<std::function<void()>> m_untold;              // what the library has reported; told when it has returned
};
