#pragma once
#include "platform/Surroundings.h"
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

// Whether there is a network, which kind, and how fast data arrives. Made on the main thread at launch, read on any.
// "NetworkStatusChanged" follows every evaluation, "notifyNetSpeedChange" (a float, KB/s) every second while asked for.
class RIVONetworkManager : public QObject
{
    Q_OBJECT
public:
    static RIVONetworkManager *shareInstance();         // ends its thread with the application
    static QString currentReachabilityStatus();         // "NONetwork", "WIFI", "4G", "3G", "2G", ...

    RIVONetworkManager();                               // knows the network, tells nobody yet
    ~RIVONetworkManager() override;
    void start();

    bool isReachable() const { return m_currentNetStatus != Surroundings::NoNetwork; }
    bool isWifi() const { return m_currentNetStatus == Surroundings::WiFi; }
    qint64 currentNetStatus() const { return m_currentNetStatus; }
    double netSpeed() const { return m_netSpeed; }      // KB/s of 1000 bytes, as last measured
    bool speedIsValid() const { return m_speedIsValid; }
    quint64 currentWWANBytes() const { return m_currentWWANBytes; }

    void startReachabilityNotify();
    void stopReachabilityNotify();
    void updateInterfaceWithReachability();

    bool netSpeedNotify() const { return m_netSpeedNotify; }
    void setNetSpeedNotify(bool notify);
    void measureSpeed();                                // one sample; the speed thread takes one a second

private:
    void updateOnThread();
    void didUpdate();
    void cancel();

    std::atomic<qint64> m_currentNetStatus = 0;
    std::atomic<double> m_netSpeed = 0;
    std::atomic<bool> m_speedIsValid = false;
    std::atomic<bool> m_netSpeedNotify = false;
    std::atomic<quint64> m_currentWWANBytes = 0;
    double m_lastMesureTime = 0;                        // both belong to who measures
    quint32 m_lastMesureBytes = 0;

    std::mutex m_lock;
    std::condition_variable m_wake;
    bool m_isCanceled = false;
    std::thread m_thread;
};
