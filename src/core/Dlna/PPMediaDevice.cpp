#include "Dlna/PPMediaDevice.h"
#include "Dlna/PPMediaController.h"
#include "platform/HeldTime.h"
#include "platform/RunLoop.h"
#include "platform/UserDefaults.h"

static QHash<QString, MediaDevicePtr> &mediaDevices()
{
    static auto *const all = new QHash<QString, MediaDevicePtr>;
    return *all;
}

MediaDevicePtr PPMediaDevice::mediaDeviceForPltDevice(const Upnp::DevicePtr &device)
{
    MediaDevicePtr &record = mediaDevices()[device->uuid];
    if (!record)
        record = std::make_shared<PPMediaDevice>(device);
    record->m_device = device;
    record->m_controller = &PPMediaController::sharedMediaController();
    return record;
}

MediaDevicePtr PPMediaDevice::lookupMediaDeviceForUUID(const QString &uuid) { return mediaDevices().value(uuid); }

MediaDevicePtr PPMediaDevice::lookupMediaDeviceForIP(const QString &host)
{
    for (const MediaDevicePtr &record : std::as_const(mediaDevices()))
        if (record->host() == host)
            return record;
    return nullptr;
}

PPMediaController *PPMediaDevice::controller() const { return static_cast<PPMediaController *>(m_controller.data()); }

bool PPMediaDevice::isSpeaker() const
{
    return m_device->type.startsWith(u"urn:schemas-upnp-org:device:WqMobileDevice", Qt::CaseInsensitive);
}

bool PPMediaDevice::isCurrentHost() const { return uuid() == UserDefaults::value(QStringLiteral("UDN")).toString(); }

std::shared_ptr<PPMediaContainer> PPMediaDevice::rootContainer() const
{
    Upnp::MediaObject root;
    root.id = QStringLiteral("0");
    root.type = QStringLiteral("object.container");
    root.title = name();
    return std::make_shared<PPMediaContainer>(root);
}

bool PPMediaDevice::hasVolume() const
{
    const Upnp::Service *service = m_device->service(CastService::rendering);
    return service && service->variables.contains(QStringLiteral("Volume"));
}

Upnp::Range PPMediaDevice::volumeRange() const
{
    const Upnp::Service *service = m_device->service(CastService::rendering);
    return service ? service->variables.value(QStringLiteral("Volume")).value_or(Upnp::Range()) : Upnp::Range();
}

void PPMediaDevice::startTimer()
{
    m_absoluteTime = m_lastSync = DelayedCalls::now();
    DelayedCalls::cancel(this);
    DelayedCalls::after(0.1, this, "updateTime", [this] { updateTime(); });
}

void PPMediaDevice::updateTime()
{
    DelayedCalls::cancel(this);
    if (!isPlaying())
        return;
    const double now = DelayedCalls::now();
    if (now - m_absoluteTime >= 1) {
        const qint64 length = song ? song->duration() : 0;
        position = std::min(position + qint64(now - std::exchange(m_absoluteTime, now)), length);
        songFinished = songFinished || position + 2 >= length;
        if (controller() && controller()->delegate)
            controller()->delegate->speakerUpdated(shared_from_this());
    }
    if (now - m_lastSync >= 1) {
        m_lastSync = now;
        if (controller())
            controller()->updatePositionInfoForSpeaker(shared_from_this());
    }
    DelayedCalls::after(0.1, this, "updateTime", [this] { updateTime(); });
}
