#include "Dlna/DLNAManager.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "ServiceApi/ModuleConfig.h"
#include "platform/Device.h"
#include "platform/Folders.h"
#include "platform/HeldTime.h"
#include "platform/RunLoop.h"
#include <QCoreApplication>
#include <QNetworkInterface>

DLNAManager &DLNAManager::sharedManager()
{
    static DLNAManager *const shared = [] {
        qAddPostRoutine([] { sharedManager().stopServer(); });
        return new DLNAManager;
    }();
    return *shared;
}

DLNAManager::DLNAManager()
{
    NotificationCenter::observe(this, QStringLiteral("NetworkStatusChanged"), [this](const Notification &) { restartDLNAService(); });
    NotificationCenter::observe(this, willEnterForegroundNotification, [this](const Notification &) {
        if (!m_upnp || !m_upnp->isRunning())
            restartDLNAService();
    });
}

// The search

void DLNAManager::applyConfiguration(const DLNAConfig &config)
{
    m_isAvailable = flag(config.status);
    m_isAvailable ? startServer() : stopServer();
}

void DLNAManager::startServer()
{
    stopServer();                                       // a new search would never miss what the old one found
    m_upnp = std::make_unique<PPUPnP>(PPMediaServerDevice{QStringLiteral("岚朵tv[%1]").arg(Device::name()), Folders::documents()});
    m_controller = std::make_unique<PPMediaController>(m_upnp.get());
    m_controller->delegate = this;
    m_upnp->start();
}

void DLNAManager::stopServer()
{
    m_upnp.reset();
    m_controller.reset();
    m_devices.clear();
}

void DLNAManager::restartDLNAService()
{
    if (!isDLNAAvailable())
        return;
    RIVONetworkManager::shareInstance()->isWifi() ? startServer() : stopServer();
    makeDelegatesPerformUpdateDevices();
}

void DLNAManager::terminate()
{
    stopDLNA();
    if (m_controller)
        m_controller->finishSending(300);
    stopServer();
}

bool DLNAManager::shouldAddSpeaker(const MediaDevicePtr &speaker)
{
    if (std::ranges::any_of(m_devices, [&](const MediaDevicePtr &listed) { return listed->isEqualToMediaDevice(speaker); }))
        return false;
    m_devices << speaker;
    makeDelegatesPerformUpdateDevices();
    return true;
}

void DLNAManager::didRemoveSpeaker(const MediaDevicePtr &speaker)
{
    if (m_devices.removeIf([&](const MediaDevicePtr &listed) { return listed->isEqualToMediaDevice(speaker); }))
        makeDelegatesPerformUpdateDevices();
}

// What the pages ask

void DLNAManager::startDLNAState()
{
    m_state = Connecting;
    m_isFollowing = false;
}

void DLNAManager::DLNAToDevice(const MediaDevicePtr &device, const DLNAMediaItem &item)
{
    if (device && device == m_device && device->film == PPMediaDevice::Anothers)
        return leaveToAnother();                        // it has begun while this one was asked for
    if (item.url.isEmpty() || !m_controller || !m_controller->setRemoteUrl(item.url, item.name, device))
        return fail();
    m_device = device;
    m_item = item;
    m_state = Connecting;
    m_isFollowing = true;
    m_start = Unsent;
    m_unsure = {};
    m_positionReports = device->positionReports = 0;
    m_lastTold = 0;
    device->secondsSilent = 0;
    device->lastPosition = DelayedCalls::now();
    DelayedCalls::cancel(this);
    askAgainLater();
}

void DLNAManager::fail()
{
    m_isFollowing = false;
    makeDelegatesPerformUpdateState(Failed);
}

void DLNAManager::updatePlayOrPause(bool play)
{
    if (m_device && m_controller)
        play ? m_controller->playSpeaker(m_device) : m_controller->pauseSpeaker(m_device);
}

void DLNAManager::updatePosition(double seconds)
{
    if (!m_device || !m_item)
        return;
    m_item->position = seconds;
    if (m_controller && !m_device->isTransitioning)     // or it is sought once the film runs there
        m_controller->seek(seconds, m_device);
}

void DLNAManager::updateVolume(double volume)
{
    if (!m_device || !m_item || !m_controller || !m_device->hasVolume())
        return;
    const int most = m_device->maxVolume() > m_device->minVolume() ? m_device->maxVolume() : 100;
    m_controller->setVolume(int(std::max<double>(std::min<double>(volume, most), m_device->minVolume())), m_device);
}

bool DLNAManager::stopDLNA()
{
    m_state = Stopped;
    const bool isSent = m_device && m_device->film != PPMediaDevice::Anothers && m_controller && m_controller->stopSpeaker(m_device);
    forgetCast();
    return isSent;
}

void DLNAManager::forgetCast()
{
    m_device.reset();
    m_item.reset();
    m_isFollowing = false;
}

// What the renderer tells

void DLNAManager::speakerUpdated(const MediaDevicePtr &speaker)
{
    if (!isFollowed(speaker))
        return;
    if (speaker->isPlaying)
        seekToStart();
    if (m_start != Unsent || !(speaker->isPlaying || speaker->isPause))     // or the pages would show its beginning, and go on from there
        makeDelegatesPerformUpdateDevice();
    speakerDidPlay(speaker);
}

void DLNAManager::speakerDidPlay(const MediaDevicePtr &speaker)
{
    if (!isFollowed(speaker) || !speaker->isPlaying)
        return;
    m_secondsStopped = 0;
    seekToStart();
    if (m_state != Playing)
        makeDelegatesPerformUpdateState(Playing);
}

// While it still loads, a renderer ignores a seek or hangs on it for good. So it gets that once the film runs there, and
// again if the next position that it tells shows that it didn't help. One that never tells where it is gets it, too.
void DLNAManager::seekToStart()
{
    const bool hasReported = std::exchange(m_positionReports, m_device->positionReports) != m_device->positionReports;
    const bool hasBegun = m_device->toldPosition > 0
        || (m_start == Unsent && m_positionReports > (m_device->toldPosition ? 10 : 1));
    if (!m_controller || m_start == Reached || !hasReported || !hasBegun)
        return;
    const double ahead = double(m_device->toldPosition.value_or(m_device->position)) - m_item->position;
    const bool isThere = ahead >= -5 && (ahead <= 5 || m_start == Sent);       // it may have been there for long
    m_start = isThere || m_start == Sent ? Reached : Sent;
    if (!isThere)
        m_controller->seekAtOnce(m_item->position, m_device);
}

static bool hasNetwork()
{
    return std::ranges::any_of(QNetworkInterface::allInterfaces(), [](const QNetworkInterface &one) {
        return one.flags().testFlag(QNetworkInterface::IsRunning) && !one.flags().testFlag(QNetworkInterface::IsLoopBack)
            && std::ranges::any_of(one.addressEntries(), [](const QNetworkAddressEntry &entry) { return !entry.ip().isLinkLocal(); });
    });
}

// The renderer knows better than the service how long the file is, but some say anything, such as what they have loaded.
bool DLNAManager::isLengthTold() const
{
    const double told = double(m_device->duration), expected = m_item->duration, position = double(m_device->position);
    return expected > 0 && position <= expected + 5 ? std::abs(told - expected) <= expected / 4 : told > 0 && position <= told + 5;
}

double DLNAManager::secondsLeft() const
{
    const double duration = isLengthTold() ? double(m_device->duration) : m_item->duration;
    return duration > 0 ? duration - double(m_device->position) : qInf();
}

// It tells whole seconds. The service's length of the film, and a place that is only counted, can be further off.
bool DLNAManager::isAtEnd() const { return secondsLeft() <= (isLengthTold() && m_lastTold > 0 ? 2 : 5); }

// One that stops may only load anew, sought by its own remote control, or for somebody who plays another film there next.
// Some never say that the film is over: their position stays at its end, or is 0 again.
bool DLNAManager::isOver()
{
    const qint64 told = m_device->toldPosition.value_or(0);
    const bool hasMoved = told > 0 && std::exchange(m_lastTold, told) != told;
    m_secondsStill = m_device->isPlaying && !hasMoved ? m_secondsStill + 1 : 0;
    return m_secondsStopped > (m_device->isWaiting && !isAtEnd() ? 15 : 2)
        || (m_secondsStill > 5 && m_lastTold > 0 && isAtEnd());     // earlier, it waits for the network
}

// What it says by itself may be late or never come.
void DLNAManager::askAgainLater()
{
    DelayedCalls::after(1, this, "ask", [this] {
        if (!m_isFollowing)
            return;
        askAgainLater();
        const bool hasStopped = !m_device->isPlaying && !m_device->isPause && !m_device->isTransitioning;
        m_secondsStopped = hasStopped ? m_secondsStopped + 1 : 0;
        if (m_device->toldPosition.value_or(0) == 0 && !hasStopped) {          // it can't tell
            const qint64 passed = qRound64(DelayedCalls::now() - m_device->lastPosition);      // by the clock: each call is a little late
            m_device->lastPosition += double(passed);
            m_device->position += m_device->isPlaying && !m_device->isWaiting ? passed : 0;
        }
        if (!m_controller || !hasNetwork())             // the phone has left the network: the cast goes on without it
            m_device->secondsSilent = m_secondsStopped = 0;
        else if (++m_device->secondsSilent > (m_state == Connecting ? 15 : 8))         // it may first load the film
            loseRenderer();
        else if (isOver())
            endPlay();
        else if (m_controller->isSendingTo(m_device))
            return;
        else if (m_start == Unsent && !m_device->isPlaying) {           // no more than that: a slow one may begin meanwhile
            m_controller->updatePositionInfoForSpeaker(m_device);
            m_controller->updateTransportInfoForSpeaker(m_device);
        } else {
            m_controller->updateTransportInfoForSpeaker(m_device);      // first: one that has stopped is at 0,
            m_controller->updateAddressForSpeaker(m_device);            // and another's place isn't this film's
            m_controller->updatePositionInfoForSpeaker(m_device);
            if (m_start != Unsent)
                m_controller->updateVolumeForSpeaker(m_device);
        }
    });
}

void DLNAManager::endPlay()
{
    m_device->isPlaying = m_device->isPause = false;
    makeDelegatesPerformUpdateState(Stopped);
    if (m_state == Stopped)                             // nobody has begun the next
        forgetCast();
}

// Switched off, or started anew at another address.
void DLNAManager::loseRenderer()
{
    if (m_state == Connecting) {
        m_controller->stopSpeaker(m_device);            // or it might begin later, when nobody looks
        fail();
    } else {
        endPlay();
    }
    restartDLNAService();
}

void DLNAManager::speakerDidRefuseURI(const MediaDevicePtr &speaker)
{
    if (isFollowed(speaker) && !speaker->isTransitioning)
        fail();
}

void DLNAManager::speakerDidPausePlay(const MediaDevicePtr &speaker)
{
    if (isFollowed(speaker) && speaker->isPause && m_state != Paused)
        makeDelegatesPerformUpdateState(Paused);
}

void DLNAManager::speakerDidPlayAnother(const MediaDevicePtr &speaker)
{
    if (!isFollowed(speaker))
        return;
    const bool hasBegun = m_start == Reached, isRedirected = speaker->address != m_item->url;
    const bool isAsLong = std::abs(double(speaker->duration) - m_item->duration) <= 5;          // the service's may be off
    if (speaker->redirection.isEmpty() || (speaker->duration > 0 && !isAsLong) || (hasBegun && !isRedirected)) {
        if (hasBegun && !speaker->redirection.isEmpty() && m_unsure.address == speaker->redirection) {
            speaker->position = m_unsure.place;
            makeDelegatesPerformUpdateDevice();
        }
        return leaveToAnother();
    }
    if (speaker->duration > 0)
        m_unsure = {};
    else if (m_unsure.address != speaker->redirection)
        m_unsure = {speaker->redirection, speaker->position};
    if (!hasBegun)
        speaker->address = speaker->redirection;
    speaker->film = PPMediaDevice::Own;                 // after a seek it may be redirected anew
}

// The film stays where it was there.
void DLNAManager::leaveToAnother()
{
    forgetCast();
    makeDelegatesPerformUpdateState(Stopped);
}

// Listeners. Any of them may come or go while they are told.

void DLNAManager::addDelegate(DLNAManagerDelegate *delegate)
{
    if (delegate && std::ranges::find(m_delegates, delegate, &Weak<DLNAManagerDelegate>::get) == m_delegates.end())
        m_delegates << delegate;
}

void DLNAManager::removeDelegate(DLNAManagerDelegate *delegate)
{
    m_delegates.removeIf([=](const Weak<DLNAManagerDelegate> &listed) { return !listed || listed.get() == delegate; });
}

template<class C>
void DLNAManager::tellDelegates(C call)
{
    for (const Weak<DLNAManagerDelegate> &delegate : QList(m_delegates))
        if (delegate)
            call(*delegate.get());
}

void DLNAManager::makeDelegatesPerformUpdateDevices()
{
    tellDelegates([this](DLNAManagerDelegate &delegate) { delegate.DLNAManagerDidUpdateDevices(this, availableDevices()); });
}

void DLNAManager::makeDelegatesPerformUpdateDevice()
{
    tellDelegates([this, device = m_device](DLNAManagerDelegate &delegate) { delegate.DLNAManagerDidUpdateDevice(this, device); });
}

void DLNAManager::makeDelegatesPerformUpdateState(State state)
{
    m_state = state;
    tellDelegates([=, this](DLNAManagerDelegate &delegate) { delegate.DLNAManagerDidUpdateState(this, state); });
}
