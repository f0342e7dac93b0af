#pragma once
#include "platform/UpnpKit.h"
#include <QObject>
#include <QPointer>

// Devices in the home network, through a module that loads when it is first needed. Main thread.
namespace Upnp {

// Searches while its engine runs, and speaks to what it has found.
class ControlPoint : public QObject
{
public:
    explicit ControlPoint(Network::Search search);      // its `changed` gets "LastChange" unpacked
    bool isRunning() const { return bool(m_network); }
    void subscribe(const Device &device, const QString &kind);
    // False when the device is gone or its description lacks the action or an input. "InstanceID" is 0 where there is one.
    bool send(const Device &device, const QString &kind, const QString &action, const Values &inputs, Answer answer);
    bool isSending(const Device &device) const { return m_network && m_network->isSending(device.uuid); }
    void finishSending(int milliseconds);

private:
    friend class Engine;
    bool start(const QString &serverText);
    void stop();                                        // forgets its devices without a word
    void searchAgainLater();
    Network::Search m_search;
    std::unique_ptr<Network> m_network;
};

class Engine
{
public:
    explicit Engine(const QString &serverText) : m_serverText(serverText) {}    // the "Server" of what it answers
    ~Engine() { stop(); }
    Q_DISABLE_COPY_MOVE(Engine)

    bool start();                                       // false when it runs already, or the port is taken
    bool stop();
    bool isRunning() const { return m_isRunning; }
    bool addControlPoint(ControlPoint *point);
    void startControlPoints();
    void stopControlPoints();

private:
    const QString m_serverText;
    QList<QPointer<ControlPoint>> m_points;
    bool m_isRunning = false;
};

QList<MediaObject> readDidl(const QString &text);       // none when it isn't DIDL-Lite
QString didlAround(const QString &elements);

}
