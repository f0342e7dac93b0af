#include "Descriptions.h"
#include "HttpGuard.h"
#include "RemoteDevice.h"
#include <QSemaphore>
#include <QSet>
#include <QThread>
#include <QTimer>
#include <list>
#include <netinet/in.h>
#include <unistd.h>

// UPnP through GUPnP, on a thread of its own: a device that costs too much holds up casting alone. The application loads
// this library when casting is switched on.

namespace {

// The port that a socket of this type gets when it asks for `port` (0: any); 0 if it gets none.
quint16 grantedPort(int type, quint16 port)
{
    sockaddr_in address{AF_INET, htons(port), {INADDR_ANY}, {}};
    auto *const name = reinterpret_cast<sockaddr *>(&address);
    socklen_t size = sizeof address;
    const int probe = socket(AF_INET, type | SOCK_CLOEXEC, 0);
    const bool isBound = bind(probe, name, size) == 0 && getsockname(probe, name, &size) == 0;
    close(probe);
    return isBound ? ntohs(address.sin_port) : 0;
}

// Left to itself GUPnP takes a free UDP port, and gives up the interface if the TCP port of that number is in use.
quint16 portFreeForBoth()
{
    for (int tries = 0; tries < 20; ++tries)
        if (const quint16 port = grantedPort(SOCK_STREAM, 0); port && grantedPort(SOCK_DGRAM, port))
            return port;
    return 0;
}

// Lives on that thread. What it tells of and what is answered is called on the thread of `ears`.
class GupnpNetwork : public QObject
{
public:
    GupnpNetwork(const Upnp::Network::Search &search, QObject *ears) : m_search(search), m_ears(ears) {}
    ~GupnpNetwork() override;
    void begin();
    void searchAgain();
    void subscribe(const QString &uuid, const QString &kind);
    void send(const QString &uuid, const QString &kind, const QString &action, const Upnp::Values &inputs, const Upnp::Answer &answer);
    void finishSending(int milliseconds, std::function<void()> finished);   // who is slow is then told the last thing alone

private:
    struct Seen
    {
        GUPnPContext *interface;
        Owned<GUPnPDeviceProxy> root;                   // itself, or the one that it is embedded in
        std::unique_ptr<RemoteDevice> device;
    };
    bool takes(const QByteArray &name);
    void addInterface(GUPnPContext *interface);
    void removeInterface(GUPnPContext *interface);
    void addDevices(GUPnPDeviceProxy *root);
    template<class P> void removeDevices(P isGone);
    void tellOfNewDevices();
    void endIfFinished();
    template<class C> void tell(C call) { QMetaObject::invokeMethod(m_ears, std::move(call), Qt::QueuedConnection); }

    const Upnp::Network::Search m_search;
    QObject *const m_ears;
    Owned<GUPnPResourceFactory> m_factory;
    Owned<GUPnPContextManager> m_interfaces;
    QHash<GUPnPContext *, Owned<GUPnPControlPoint>> m_points;
    QSet<QByteArray> m_names;                           // of all devices that were ever announced, up to a limit
    std::list<Seen> m_seen;                             // a device may be seen through several interfaces
    QHash<QString, RemoteDevice *> m_found;             // by UUID, the first of them
    std::function<void()> m_finished;
};

void GupnpNetwork::begin()
{
    m_factory = factoryOfFirstVersions(m_search.serviceKinds);
    m_interfaces = adopted(gupnp_context_manager_create_full(GSSDP_UDA_VERSION_1_0, G_SOCKET_FAMILY_IPV4, portFreeForBoth()));
    onSignal(m_interfaces.get(), "context-available",
             [](GUPnPContextManager *, GUPnPContext *interface, GupnpNetwork *self) { self->addInterface(interface); }, this);
    onSignal(m_interfaces.get(), "context-unavailable",
             [](GUPnPContextManager *, GUPnPContext *interface, GupnpNetwork *self) { self->removeInterface(interface); }, this);
}

GupnpNetwork::~GupnpNetwork()
{
    g_signal_handlers_disconnect_by_data(m_interfaces.get(), this);
    for (GUPnPContext *interface : m_points.keys())
        removeInterface(interface);
}

void GupnpNetwork::addInterface(GUPnPContext *interface)
{
    if (m_points.contains(interface))
        return;
    g_object_set(interface, "active", true, nullptr);   // one that was down returns mute
    guardHttp(interface, m_search.serverText);
    // A renderer on this machine would answer there too, but says goodbye only on its own interface.
    if (g_inet_address_get_is_loopback(adopted(gssdp_client_get_address(GSSDP_CLIENT(interface))).get()))
        return endHttp(interface);
    const auto point = adopted(gupnp_control_point_new_full(interface, m_factory.get(), qUtf8Printable(m_search.target)));
    m_points.insert(interface, point);
    onSignal(point.get(), "resource-available", [](GSSDPResourceBrowser *browser, const char *name, GList *, GupnpNetwork *self) {
        if (!self->takes(name))                         // it doesn't even fetch the description
            g_signal_stop_emission_by_name(browser, "resource-available");
    }, this);
    onSignal(point.get(), "device-proxy-available",
             [](GUPnPControlPoint *, GUPnPDeviceProxy *root, GupnpNetwork *self) { self->addDevices(root); }, this);
    onSignal(point.get(), "device-proxy-unavailable", [](GUPnPControlPoint *, GUPnPDeviceProxy *root, GupnpNetwork *self) {
        self->removeDevices([=](const Seen &seen) { return seen.root.get() == root; });
    }, this);
    gssdp_resource_browser_set_active(GSSDP_RESOURCE_BROWSER(point.get()), true);
}

bool GupnpNetwork::takes(const QByteArray &name)
{
    constexpr int mostDevices = 50;
    if (m_names.size() < mostDevices)
        m_names << name;
    return m_names.contains(name);
}

void GupnpNetwork::removeInterface(GUPnPContext *interface)
{
    const Owned<GUPnPControlPoint> point = m_points.take(interface);
    if (!point)
        return;
    g_signal_handlers_disconnect_by_data(point.get(), this);
    gssdp_resource_browser_set_active(GSSDP_RESOURCE_BROWSER(point.get()), false);
    removeDevices([=](const Seen &seen) { return seen.interface == interface; });
    endHttp(interface);
}

void GupnpNetwork::searchAgain()
{
    for (const auto &point : std::as_const(m_points))
        gssdp_resource_browser_rescan(GSSDP_RESOURCE_BROWSER(point.get()));
}

void GupnpNetwork::addDevices(GUPnPDeviceProxy *root)
{
    constexpr int mostEmbedded = 16;
    QList devices{shared(GUPNP_DEVICE_INFO(root))};
    for (int next = 0; next < devices.size() && next < mostEmbedded; ++next) {
        GUPnPDeviceInfo *info = devices[next].get();
        m_seen.push_back({gupnp_device_info_get_context(info), shared(root),
                          std::make_unique<RemoteDevice>(info, m_search.serviceKinds, [this] { tellOfNewDevices(); })});
        devices += adoptedList<GUPnPDeviceInfo>(gupnp_device_info_list_devices(info));
    }
}

void GupnpNetwork::tellOfNewDevices()
{
    for (const Seen &seen : m_seen) {
        const Upnp::DevicePtr device = seen.device->description();
        if (!device || m_found.contains(device->uuid))
            continue;
        m_found.insert(device->uuid, seen.device.get());
        tell([found = m_search.found, device] { found(device); });
    }
}

template<class P>
void GupnpNetwork::removeDevices(P isGone)
{
    m_seen.remove_if([&](const Seen &seen) {
        if (!isGone(seen))
            return false;
        const Upnp::DevicePtr device = seen.device->description();
        if (device && m_found.value(device->uuid) == seen.device.get()) {
            m_found.remove(device->uuid);
            seen.device->failCalls();
            tell([lost = m_search.lost, device] { lost(device); });
        }
        return true;
    });
    tellOfNewDevices();
}

void GupnpNetwork::subscribe(const QString &uuid, const QString &kind)
{
    if (RemoteDevice *remote = m_found.value(uuid))
        remote->subscribe(kind, [this, device = remote->description(), kind](const Upnp::Values &variables) {
            tell([changed = m_search.changed, device, kind, variables] { changed(device, kind, variables); });
        });
}

void GupnpNetwork::send(const QString &uuid, const QString &kind, const QString &action, const Upnp::Values &inputs, const Upnp::Answer &answer)
{
    RemoteDevice *remote = m_found.value(uuid);
    if (!remote || !remote->description()->service(kind))
        return tell([answer] { answer(std::nullopt); });
    remote->send(kind, action, inputs, [this, answer](const std::optional<Upnp::Results> &results) {
        tell([answer, results] { answer(results); });
        endIfFinished();
    });
}

void GupnpNetwork::finishSending(int milliseconds, std::function<void()> finished)
{
    m_finished = std::move(finished);
    QTimer::singleShot(milliseconds, this, [this] {
        for (RemoteDevice *remote : std::as_const(m_found))
            remote->skipToLastCommand();                // or a Stop would stay behind a slow answer
    });
    endIfFinished();
}

void GupnpNetwork::endIfFinished()
{
    if (m_finished && std::ranges::none_of(std::as_const(m_found), &RemoteDevice::isSending))
        std::exchange(m_finished, nullptr)();
}

class NetworkThread : public Upnp::Network              // the main thread's side of it
{
public:
    explicit NetworkThread(Search search);
    ~NetworkThread() override;
    void searchAgain() override { run(&GupnpNetwork::searchAgain); }
    void subscribe(const QString &uuid, const QString &kind) override { run(&GupnpNetwork::subscribe, uuid, kind); }
    bool send(const QString &uuid, const QString &kind, const QString &action, const Upnp::Values &inputs, Upnp::Answer answer) override;
    bool isSending(const QString &uuid) const override { return m_unanswered.value(uuid) > 0; }
    void finishSending(int milliseconds) override;

private:
    template<class C, class... A> void run(C call, A... with)
    {
        QMetaObject::invokeMethod(m_network, [=, network = m_network] { std::invoke(call, network, with...); });
    }
    QThread *const m_thread = new QThread;
    QObject *const m_ears = new QObject;
    GupnpNetwork *m_network;
    QHash<QString, int> m_unanswered;                   // of each device that is there
};

NetworkThread::NetworkThread(Search search)
{
    search.found = [this, tell = search.found](const Upnp::DevicePtr &device) {
        m_unanswered.insert(device->uuid, 0);
        tell(device);
    };
    search.lost = [this, tell = search.lost](const Upnp::DevicePtr &device) {
        m_unanswered.remove(device->uuid);
        tell(device);
    };
    m_network = new GupnpNetwork(search, m_ears);
    m_network->moveToThread(m_thread);
    QObject::connect(m_thread, &QThread::started, m_network, &GupnpNetwork::begin);
    QObject::connect(m_thread, &QThread::finished, [network = m_network] {
        delete network;
        while (g_main_context_iteration(g_main_context_get_thread_default(), false)) {}     // what it has called off ends
    });
    m_thread->start();
}

NetworkThread::~NetworkThread()
{
    m_thread->quit();
    if (m_thread->wait(1000)) {
        delete m_thread;
        delete m_ears;
    } else {
        m_ears->moveToThread(nullptr);                  // a device holds it up: it ends when it can, unheard
    }
}

bool NetworkThread::send(const QString &uuid, const QString &kind, const QString &action, const Upnp::Values &inputs, Upnp::Answer answer)
{
    if (!m_unanswered.contains(uuid))
        return false;
    ++m_unanswered[uuid];
    run(&GupnpNetwork::send, uuid, kind, action, inputs, [this, uuid, answer](const std::optional<Upnp::Results> &results) {
        if (const auto count = m_unanswered.find(uuid); count != m_unanswered.end())
            --*count;
        answer(results);
    });
    return true;
}

void NetworkThread::finishSending(int milliseconds)
{
    const auto finished = std::make_shared<QSemaphore>();
    run(&GupnpNetwork::finishSending, milliseconds / 3, [finished] { finished->release(); });
    finished->tryAcquire(1, milliseconds);
}

}

extern "C" Q_DECL_EXPORT const Upnp::Module *upnpKit()
{
    static const Upnp::Module module{
        [](Upnp::Network::Search search) -> std::unique_ptr<Upnp::Network> { return std::make_unique<NetworkThread>(std::move(search)); },
        mediaObjectsOf};
    return &module;
}
