#pragma once
#include "GLibTypes.h"
#include "platform/UpnpKit.h"
#include <QObject>
#include <deque>
#include <map>

// One device as it is reached through one interface. Its calls back come from within GUPnP.
class RemoteDevice : public QObject
{
public:
    // Reads the descriptions of its services of these kinds. It is never ready without one, or when one is unsound.
    RemoteDevice(GUPnPDeviceInfo *info, const QStringList &kinds, std::function<void()> ready);
    ~RemoteDevice() override;

    Upnp::DevicePtr description() const { return m_undescribed == 0 ? m_description : nullptr; }
    void subscribe(const QString &kind, std::function<void(const Upnp::Values &)> changed);
    void send(const QString &kind, const QString &action, const Upnp::Values &inputs, Upnp::Answer answer);
    bool isSending() const { return !m_calls.empty(); }
    void failCalls();
    void skipToLastCommand();                           // the other calls get no answer

private:
    struct Service
    {
        Owned<GUPnPServiceProxy> proxy;
        std::function<void(const Upnp::Values &)> changed;
    };
    struct Call
    {
        QString kind, action;
        Upnp::Values inputs;
        Upnp::Answer answer;
        bool isQuestion() const { return action.startsWith(u"Get"); }
    };
    static void hearEvent(GUPnPServiceProxy *, const char *, GValue *document, void *service);
    void introspect(const QString &kind, GUPnPServiceInfo *service, const std::function<void()> &ready);
    void sendFirst();

    Owned<GCancellable> m_cancellable = adopted(g_cancellable_new());
    const std::shared_ptr<Upnp::Device> m_description;
    std::map<QString, Service> m_services;
    int m_undescribed = -1;
    std::deque<Call> m_calls;                           // the first is on its way: a Stop must not overtake a new address
};
