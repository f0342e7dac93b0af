#pragma once
#include "platform/Weak.h"
#include <QList>
#include <QString>

// A renderer in the home network.
class PPMediaDevice
{
public:
    QString uuid, name;
    bool isPlaying = false, isPause = false;
    double position = 0;                                // seconds
    bool isPositionUpdate = false;                      // the renderer has told its position
    int volume = 0, volumeStep = 0;
    bool isEqualToMediaDevice(const PPMediaDevice &other) const { return uuid == other.uuid; }
};
using MediaDevicePtr = std::shared_ptr<PPMediaDevice>;

class DLNAMediaItem
{
public:
    QString name, url;
    double position = 0, duration = 0;                  // seconds
};

class DLNAManager;

class DLNAManagerDelegate : public Delegate
{
public:
    virtual void DLNAManagerDidUpdateDevices(DLNAManager *, const QList<MediaDevicePtr> &) {}
    virtual void DLNAManagerDidUpdateDevice(DLNAManager *, const MediaDevicePtr &) {}
    virtual void DLNAManagerDidUpdateState(DLNAManager *, int /*state*/) {}
};

// Sends what plays to a renderer. None is looked for yet, so none is ever found.
class DLNAManager
{
public:
    enum State { Connecting, Playing, Paused, Stopped, Failed, Idle };
    static DLNAManager &sharedManager()
    {
        static DLNAManager shared;
        return shared;
    }
    int currentDLNAState() const { return m_state; }
    bool isDLNAIng() const { return m_state <= Paused || m_state == Failed; }
    bool isDLNAAvailable() const { return false; }
    QList<MediaDevicePtr> availableDevices() const { return {}; }
    MediaDevicePtr currentDLNADevice() const { return nullptr; }

    void startDLNAState() { m_state = Connecting; }
    void DLNAToDevice(const MediaDevicePtr &, const DLNAMediaItem &) { tellState(Failed); }
    bool stopDLNA() { m_state = Stopped; return false; }
    void updatePlayOrPause(bool /*play*/) {}
    void updatePosition(double /*seconds*/) {}
    void updateVolume(double /*volume*/) {}

    void addDelegate(DLNAManagerDelegate *delegate)
    {
        removeDelegate(delegate);
        m_delegates << delegate;
    }
    void removeDelegate(DLNAManagerDelegate *delegate)
    {
        m_delegates.removeIf([=](const Weak<DLNAManagerDelegate> &other) { return !other || other.get() == delegate; });
    }
private:
    void tellState(State state)
    {
        m_state = state;
        for (const auto &delegate : QList(m_delegates))
            if (delegate)
                delegate->DLNAManagerDidUpdateState(this, state);
    }
    State m_state = Idle;
    QList<Weak<DLNAManagerDelegate>> m_delegates;
};
