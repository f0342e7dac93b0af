#include "Dlna/PP_MediaController.h"
#include "BaseKit/Value.h"
#include "platform/HeldTime.h"
#include "platform/Log.h"
#include "platform/RunLoop.h"
#include <QRegularExpression>

using Told = PPMediaControllerDelegate;

static bool isNamed(const QString &text, const char *name) { return text.trimmed().compare(QLatin1String(name), Qt::CaseInsensitive) == 0; }
static bool isOverASecondAgo(double time) { return DelayedCalls::now() - time > 1; }

// "0:01:05.500" or "01:05"; none for "NOT_IMPLEMENTED" and whatever else is no time.
static std::optional<qint64> rendererSeconds(const QString &text)
{
    static const QRegularExpression form(QStringLiteral(R"(^\s*\+?(?:(\d{1,5}):)?(\d{1,5}):(\d{1,5})(?:\.[\d/]*)?\s*$)"));
    const QRegularExpressionMatch time = form.match(text);
    if (!time.hasMatch())
        return std::nullopt;
    return time.captured(1).toLongLong() * 3600 + time.captured(2).toLongLong() * 60 + time.captured(3).toLongLong();
}

PP_MediaController::PP_MediaController(PPMediaController &owner) : controlPoint(search()), m_owner(owner)
{
    if (OrvoServer::slot)
        OrvoServer::slot->delegate = this;
}

Upnp::Network::Search PP_MediaController::search()
{
    Upnp::Network::Search search;
    search.target = QStringLiteral("upnp:rootdevice");
    search.serviceKinds = {CastService::transport, CastService::rendering, CastService::connections, CastService::content, CastService::messenger};
    search.found = [this](const Upnp::DevicePtr &device) { onDeviceFound(device); };
    search.lost = [this](const Upnp::DevicePtr &device) { onDeviceLost(device); };
    search.changed = [this](const Upnp::DevicePtr &device, const QString &, const Upnp::Values &variables) { onVariablesChanged(device, variables); };
    return search;
}

// After all of an event is in the record.
template<class Operation, class Argument>
void PP_MediaController::post(Operation operation, const Argument &argument)
{
    onNextTurn(&controlPoint, [delegate = m_owner.delegate, operation, argument] {
        if (delegate)
            (delegate.get()->*operation)(argument);
    });
}

// Devices

void PP_MediaController::onDeviceFound(const Upnp::DevicePtr &device)
{
    if (device->service(CastService::content)) {
        m_servers << device->uuid;
        post(&Told::shouldAddServer, PPMediaDevice::mediaDeviceForPltDevice(device));
    }
    if (!device->service(CastService::transport) || !device->service(CastService::rendering))
        return;                                         // whatever type it claims
    const MediaDevicePtr speaker = PPMediaDevice::mediaDeviceForPltDevice(device);
    m_renderers << device->uuid;
    post(&Told::shouldAddSpeaker, speaker);
    controlPoint.subscribe(*device, CastService::transport);
    controlPoint.subscribe(*device, CastService::rendering);
    send(speaker, CastService::connections, QStringLiteral("GetProtocolInfo"), {}, &PP_MediaController::onSinkProtocols);
    if (speaker->stopRequested && !speaker->address.isEmpty())        // it never answered that
        m_owner.updateMediaInfoForSpeaker(speaker);
}

void PP_MediaController::onSinkProtocols(const Reply &reply)
{
    reply.speaker->sinkProtocols.clear();
    for (const QString &protocol : reply.results[QStringLiteral("Sink")].split(u',', Qt::SkipEmptyParts))
        reply.speaker->sinkProtocols << protocol.trimmed();
}

void PP_MediaController::onDeviceLost(const Upnp::DevicePtr &device)
{
    if (m_servers.remove(device->uuid))
        post(&Told::didRemoveServer, PPMediaDevice::lookupMediaDeviceForPltDevice(*device));
    if (m_renderers.remove(device->uuid))
        post(&Told::didRemoveSpeaker, PPMediaDevice::lookupMediaDeviceForPltDevice(*device));
}

// Events

static void hearVolume(PPMediaDevice &speaker, const QString &value)
{
    speaker.deviceVolume = int(std::clamp<qint64>(integer(value), -0xffff, 0xffff));
    if (isOverASecondAgo(speaker.lastVolChange))        // else it may be of the time before the viewer's swipe
        speaker.volume = speaker.deviceVolume;
}

void PP_MediaController::onVariablesChanged(const Upnp::DevicePtr &device, const Upnp::Values &variables)
{
    const MediaDevicePtr speaker = PPMediaDevice::lookupMediaDeviceForPltDevice(*device);
    if (!speaker || !m_renderers.contains(device->uuid))
        return;
    for (const auto &[name, value] : variables) {
        if (isNamed(name, "Volume"))
            hearVolume(*speaker, value);
        else if (isNamed(name, "Mute"))
            speaker->mute = flag(value);
        else if (isNamed(name, "TransportState"))
            onTransportInfo({speaker, {{"CurrentTransportState", value}}});
    }
    post(&Told::speakerUpdated, speaker);
}

// Answers

bool PP_MediaController::send(const MediaDevicePtr &speaker, const QString &kind, const QString &action, const Upnp::Values &inputs,
                              Handler succeeded, Handler failed)
{
    if (!speaker)
        return false;
    const int address = speaker->addresses + (action == u"SetAVTransportURI");
    const auto answer = [=, this, asked = DelayedCalls::now()](const std::optional<Upnp::Results> &results) {
        if (results)
            speaker->secondsSilent = 0;
        const Handler handler = results ? succeeded : failed;
        if (handler && (kind != CastService::transport || address == speaker->addresses))
            (this->*handler)({speaker, results.value_or(Upnp::Results()), asked});
    };
    if (!controlPoint.send(speaker->deviceData(), kind, action, inputs, answer))
        return false;
    speaker->addresses = address;
    return true;
}

void PP_MediaController::onAddressAccepted(const Reply &reply)
{
    if (reply.speaker->stopRequested)                   // the viewer was quicker
        return;
    if (!m_owner.playSpeaker(reply.speaker))
        return onAddressRefused(reply);
    post(&Told::speakerDidSetAVTransportURI, reply.speaker);
}

void PP_MediaController::onAddressRefused(const Reply &reply)
{
    if (reply.speaker->isPlaying)                       // one that starts by itself may refuse the Play
        return;
    reply.speaker->isTransitioning = false;
    post(&Told::speakerDidRefuseURI, reply.speaker);
}

void PP_MediaController::onTransportChanged(const Reply &reply) { m_owner.updateTransportInfoForSpeaker(reply.speaker); }

// One that never tells whether it plays has done what it was asked.
void PP_MediaController::onPlayed(const Reply &reply)
{
    if (std::exchange(reply.speaker->isPause, false))
        reply.speaker->isPlaying = true;
    onTransportChanged(reply);
    if (reply.speaker->isTransitioning)                 // before somebody else gives it another
        m_owner.updateAddressForSpeaker(reply.speaker);
}

void PP_MediaController::onPaused(const Reply &reply)
{
    if (std::exchange(reply.speaker->isPlaying, false))
        reply.speaker->isPause = true;
    onTransportChanged(reply);
}

void PP_MediaController::onStopped(const Reply &reply)
{
    reply.speaker->address.clear();
    onTransportChanged(reply);
}

// It may hang for a while, and would then play on.
void PP_MediaController::onNoAnswerToStop(const Reply &reply)
{
    DelayedCalls::after(15, &controlPoint, [this, speaker = reply.speaker] {
        if (speaker->stopRequested && !speaker->address.isEmpty())
            m_owner.updateMediaInfoForSpeaker(speaker);
    });
}

void PP_MediaController::onSought(const Reply &reply)
{
    if (!isOverASecondAgo(reply.speaker->lastSeekChange))
        return;
    m_owner.updatePositionInfoForSpeaker(reply.speaker);
    post(&Told::speakerUpdated, reply.speaker);
}

void PP_MediaController::onMediaInfo(const Reply &reply)
{
    const QString uri = reply.results["CurrentURI"];
    if (reply.speaker->stopRequested && !uri.isEmpty() && uri == std::exchange(reply.speaker->address, {}))     // not what somebody else plays there
        m_owner.stopSpeaker(reply.speaker);
    if (!reply.results.contains("CurrentURIMetaData") || !reply.results.contains("MediaDuration"))
        return;
    if (const QString metaData = reply.results["CurrentURIMetaData"]; !reply.speaker->song && !metaData.isEmpty()) {
        reply.speaker->song = PPMediaItem::withMetaData(metaData);
        reply.speaker->duration = rendererSeconds(reply.results["MediaDuration"]).value_or(reply.speaker->duration);
    }
    post(&Told::speakerUpdated, reply.speaker);
}

// A transport keeps the address that it was given until somebody gives it another. Some tell none, or another form of it:
// they are believed only once they have told this one. Some go back to a page of their own, which doesn't play.
void PP_MediaController::onAddressTold(const Reply &reply)
{
    PPMediaDevice &speaker = *reply.speaker;
    const QString address = reply.results["CurrentURI"], metaData = reply.results["CurrentURIMetaData"];
    if (address.isEmpty() || speaker.stopRequested)
        return;
    if (address == speaker.address || metaData.contains(speaker.address.toHtmlEscaped())) {        // it was given with that
        speaker.film = PPMediaDevice::Own;
    } else if (speaker.film == PPMediaDevice::Own && (speaker.isPlaying || speaker.isPause || speaker.isWaiting)) {
        speaker.film = PPMediaDevice::Anothers;
        speaker.redirection = metaData.contains("<res") ? QString() : address;
        speaker.duration = rendererSeconds(reply.results["MediaDuration"]).value_or(0);     // by which a redirect is known
        post(&Told::speakerDidPlayAnother, reply.speaker);
    }
}

void PP_MediaController::onPositionInfo(const Reply &reply)
{
    PPMediaDevice &speaker = *reply.speaker;
    if (!reply.results.contains("RelTime") || !reply.results.contains("TrackDuration"))
        return onNoPositionInfo(reply);
    if (!speaker.stopRequested) {
        const auto seconds = rendererSeconds(reply.results["RelTime"]), before = speaker.toldPosition;
        if (seconds)
            speaker.toldPosition = seconds;
        const double furthest = DelayedCalls::now() - speaker.lastAddress + 1;       // further on, it is still the film before
        if (speaker.isTransitioning && before && seconds > before && *seconds <= furthest)    // it plays, though it may never say so
            onTransportInfo({reply.speaker, {{"CurrentTransportState", "PLAYING"}}});
        const bool isOfBefore = reply.asked <= speaker.lastSeekChange || DelayedCalls::now() - speaker.lastSeekChange < 0.75;
        if ((speaker.isPlaying || speaker.isPause) && !isOfBefore) {
            speaker.duration = rendererSeconds(reply.results["TrackDuration"]).value_or(speaker.duration);
            if (seconds > 0) {                          // many that can't tell say 0
                speaker.position = *seconds;
                speaker.lastPosition = DelayedCalls::now();
            }
            ++speaker.positionReports;
        }
    }
    post(&Told::speakerUpdated, reply.speaker);
}

void PP_MediaController::onNoPositionInfo(const Reply &reply)
{
    if (reply.speaker->toldPosition.value_or(0) == 0)   // else it is only silent for a while
        onPositionInfo({reply.speaker, {{"RelTime", "0:00:00"}, {"TrackDuration", {}}}});
}

// One with a new address is in transition until it plays: what it says before may be of the one before.
void PP_MediaController::onTransportInfo(const Reply &reply)
{
    PPMediaDevice &speaker = *reply.speaker;
    const QString state = reply.results["CurrentTransportState"];
    const bool isPaused = isNamed(state, "PAUSED_PLAYBACK"), hasStopped = isNamed(state, "STOPPED") || isNamed(state, "NO_MEDIA_PRESENT");
    speaker.isWaiting = isNamed(state, "TRANSITIONING");
    if (isNamed(state, "PLAYING")) {
        if (!speaker.isPlaying && speaker.film == PPMediaDevice::Own)          // first whose film it is: another's place isn't this one's
            m_owner.updateAddressForSpeaker(reply.speaker);
        if (!speaker.isPlaying)
            m_owner.updatePositionInfoForSpeaker(reply.speaker);
        speaker.isPlaying = true;
        speaker.isPause = speaker.isTransitioning = false;
    } else if (!speaker.isTransitioning && (isPaused || hasStopped)) {
        if (speaker.isPlaying && hasStopped)            // further on than it told last: the phone may even have slept since
            speaker.position += qint64(DelayedCalls::now() - speaker.lastPosition);
        speaker.isPlaying = false;
        speaker.isPause = isPaused;
        post(isPaused ? &Told::speakerDidPausePlay : &Told::speakerDidStopPlay, reply.speaker);
    }
    post(&Told::speakerUpdated, reply.speaker);
}

void PP_MediaController::onMuteSet(const Reply &reply) { m_owner.updateMutedForSpeaker(reply.speaker); }

void PP_MediaController::onMute(const Reply &reply)
{
    if (!reply.results.contains("CurrentMute"))
        return;
    reply.speaker->mute = flag(reply.results["CurrentMute"]);
    post(&Told::speakerUpdated, reply.speaker);
}

void PP_MediaController::onVolume(const Reply &reply)
{
    if (!reply.results.contains("CurrentVolume") || reply.asked <= reply.speaker->lastVolChange)
        return;
    hearVolume(*reply.speaker, reply.results["CurrentVolume"]);
    post(&Told::speakerUpdated, reply.speaker);
}

void PP_MediaController::onBrowsed(const std::optional<Upnp::Results> &results, const MediaObjectPtr &userData)
{
    if (!results || !results->contains("Result"))
        return;
    if (const auto container = std::dynamic_pointer_cast<PPMediaContainer>(userData))
        container->updateDataWithBrowseInfo({Upnp::readDidl(results->value("Result")), results->value("TotalMatches", "-1").toInt()});
    else
        Log::console(QStringLiteral("ERROR: Browse Response but not for Container."));
    post(&Told::browseDidRespond, userData);
}

// Messages

void PP_MediaController::onRequest(const QString &devid, const QString &msgid, const QString &params)
{
    PPMsgBody body(msgid, params);
    body.deviceUUID = devid;
    post(&Told::didReceiveRequest, body);
}

void PP_MediaController::onResponse(const QString &devid, const QString &msgid, const QString &params)
{
    m_owner.hearResponse(devid, msgid, params);
}
