#include "platform/Upnp.h"
#include "platform/RunLoop.h"
#include "platform/UpnpLastChange.h"
#include <QCoreApplication>
#include <QLibrary>
#include <QUdpSocket>

namespace Upnp {

static const Module *upnpModule()
{
    static const Module *const module = [] {
        QLibrary library(QCoreApplication::applicationDirPath() + QStringLiteral("/libupnpkit"));
        const auto get = reinterpret_cast<const Module *(*)()>(library.resolve("upnpKit"));
        if (!get)
            qWarning("no casting: %s", qUtf8Printable(library.errorString()));
        return get ? get() : nullptr;
    }();
    return module;
}

ControlPoint::ControlPoint(Network::Search search) : m_search(std::move(search))
{
    m_search.changed = [tell = m_search.changed](const DevicePtr &device, const QString &kind, const Values &variables) {
        Values unpacked;
        for (const auto &variable : variables)
            unpacked += variable.first == u"LastChange" ? readLastChange(variable.second) : Values{variable};
        unpacked.removeIf([service = device->service(kind)](const auto &variable) {
            return std::none_of(service->variables.keyBegin(), service->variables.keyEnd(), [&](const QString &declared) {
                return declared.compare(variable.first, Qt::CaseInsensitive) == 0;
            });
        });
        tell(device, kind, unpacked);
    };
}

bool ControlPoint::start(const QString &serverText)
{
    if (!upnpModule())
        return false;
    m_search.serverText = serverText;
    if (m_network)
        m_network->searchAgain();
    else
        m_network = upnpModule()->search(m_search);
    searchAgainLater();
    return true;
}

void ControlPoint::searchAgainLater()
{
    DelayedCalls::cancel(this);
    DelayedCalls::after(50, this, "search", [this] { start(m_search.serverText); });
}

void ControlPoint::stop()
{
    DelayedCalls::cancel(this);
    m_network.reset();
}

void ControlPoint::subscribe(const Device &device, const QString &kind)
{
    if (m_network)
        m_network->subscribe(device.uuid, kind);
}

bool ControlPoint::send(const Device &device, const QString &kind, const QString &action, const Values &inputs, Answer answer)
{
    const Service *service = device.service(kind);
    if (!m_network || !service || !service->actions.contains(action))
        return false;
    Results given(inputs.begin(), inputs.end());
    Values ordered;
    for (const QString &name : service->actions[action].inputs) {
        if (name == u"InstanceID")
            ordered.emplaceBack(name, QStringLiteral("0"));
        else if (given.contains(name))
            ordered.emplaceBack(name, given.take(name));
    }
    return given.isEmpty() && m_network->send(device.uuid, kind, action, ordered, std::move(answer));
}

void ControlPoint::finishSending(int milliseconds)
{
    if (m_network)
        m_network->finishSending(milliseconds);
}

bool Engine::start()
{
    constexpr quint16 ssdpPort = 1900;                  // the module binds it for each interface as it finds them, and tells nobody
    if (m_isRunning || !QUdpSocket().bind(QHostAddress::AnyIPv4, ssdpPort, QUdpSocket::ShareAddress | QUdpSocket::ReuseAddressHint))
        return false;
    m_isRunning = true;
    startControlPoints();
    return true;
}

bool Engine::stop()
{
    stopControlPoints();
    return std::exchange(m_isRunning, false);
}

bool Engine::addControlPoint(ControlPoint *point)
{
    if (m_isRunning && !point->start(m_serverText))
        return false;
    m_points << point;
    return true;
}

void Engine::startControlPoints()
{
    for (ControlPoint *point : std::as_const(m_points))
        if (point && m_isRunning)
            point->start(m_serverText);
}

void Engine::stopControlPoints()
{
    for (ControlPoint *point : std::as_const(m_points))
        if (point)
            point->stop();
}

QList<MediaObject> readDidl(const QString &text) { return upnpModule() ? upnpModule()->readDidl(text) : QList<MediaObject>(); }

QString didlAround(const QString &elements)
{
    return QStringLiteral(R"(<DIDL-Lite xmlns="urn:schemas-upnp-org:metadata-1-0/DIDL-Lite/" xmlns:dc="http://purl.org/dc/elements/1.1/")"
                          R"( xmlns:upnp="urn:schemas-upnp-org:metadata-1-0/upnp/" xmlns:dlna="urn:schemas-dlna-org:metadata-1-0/">)")
        + elements + QStringLiteral("</DIDL-Lite>");
}

}
