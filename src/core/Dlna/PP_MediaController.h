#pragma once
#include "Dlna/PPMediaController.h"
#include <QSet>

// The bridge from the network to a controller's delegate: devices that come and go, their events and their answers
// change the records, lead to the next command, and are passed on.
class PP_MediaController : public OrvoServerDelegate
{
public:
    explicit PP_MediaController(PPMediaController &owner);
    Upnp::ControlPoint controlPoint;

    struct Reply
    {
        MediaDevicePtr speaker;
        Upnp::Results results;
    };
    using Handler = void (PP_MediaController::*)(const Reply &);
    // An answer about the transport is dropped when the renderer has been given another address meanwhile.
    bool send(const MediaDevicePtr &speaker, const QString &kind, const QString &action, const Upnp::Values &inputs,
              Handler succeeded = nullptr, Handler failed = nullptr);

    void onAddressAccepted(const Reply &reply);
    void onAddressRefused(const Reply &reply);
    void onPlayRefused(const Reply &reply);
    void onTransportChanged(const Reply &reply);
    void onStopped(const Reply &reply);
    void onSought(const Reply &reply);
    void onMediaInfo(const Reply &reply);
    void onPositionInfo(const Reply &reply);
    void onTransportInfo(const Reply &reply);
    void onMuteSet(const Reply &reply);
    void onMute(const Reply &reply);
    void onVolume(const Reply &reply);
    void onBrowsed(const std::optional<Upnp::Results> &results, const MediaObjectPtr &userData);

    void onRequest(const QString &devid, const QString &msgid, const QString &params) override;
    void onResponse(const QString &devid, const QString &msgid, const QString &params) override;

private:
    Upnp::Network::Search search();
    void onDeviceFound(const Upnp::DevicePtr &device);
    void onDeviceLost(const Upnp::DevicePtr &device);
    void onVariablesChanged(const Upnp::DevicePtr &device, const Upnp::Values &variables);
    void onSinkProtocols(const Reply &reply);
    void hearState(const MediaDevicePtr &speaker, const QString &told);
    void hearPlace(PPMediaDevice &speaker, const QString &place, const QString &length);
    template<class Operation, class Argument> void post(Operation operation, const Argument &argument);

    PPMediaController &m_owner;
    QSet<QString> m_renderers, m_servers;               // by UUID
};
