#pragma once
#include "platform/Http.h"
#include <QStringList>
#include <mutex>

// What an observer of the process's HTTP exchanges is told. Called on the transfers' thread; times are seconds since 1970.
class NetworkingMonitorObserverProtocol
{
public:
    virtual ~NetworkingMonitorObserverProtocol() = default;
    virtual bool canDispatchForRequest(const HttpRequest &request) = 0;
    virtual double observerStartTime() const = 0;
    virtual void setObserverStartTime(double time) = 0;
    virtual void didReceiveBytesLength(const HttpRequest &, qint64 /*length*/, double /*requestStartTime*/) {}
    virtual void didFailedWithError(const HttpRequest &, const Error &, double /*requestStartTime*/) {}
    virtual void didFinishLoadingFromStartTime(const HttpRequest &, double /*requestStartTime*/) {}
};

// Wants exchanges by host, path and file suffix (an empty list: any) and adds up what they brought.
// The lists and callbacks are set before it is registered.
class NetworkingMonitorObserver : public NetworkingMonitorObserverProtocol
{
public:
    static const std::shared_ptr<NetworkingMonitorObserver> &sharedStatus();    // wants everything

    QStringList observerHosts, observerPaths, observerSuffixes;
    std::function<void(const HttpRequest &, double startTime, double duration)> completedBlock;
    std::function<void(const HttpRequest &, const Error &, double startTime, double duration)> failedBlock;

    struct Totals
    {
        qint64 downloadTotalBytes = 0;
        double downloadDuration = 0;                    // seconds, over all finished and failed exchanges
        qint64 downloadSpeed = 0;                       // KB/s while receiving
        qint64 downloadAvarageSpeed = 0;                // KB/s over finished and failed exchanges
    };
    Totals totals() const;
    void reset();
    void computeSpeed(double seconds);

    bool canDispatchForRequest(const HttpRequest &request) override;
    double observerStartTime() const override { return m_observerStartTime; }
    void setObserverStartTime(double time) override { m_observerStartTime = time; }
    void didReceiveBytesLength(const HttpRequest &request, qint64 length, double requestStartTime) override;
    void didFailedWithError(const HttpRequest &request, const Error &error, double requestStartTime) override;
    void didFinishLoadingFromStartTime(const HttpRequest &request, double requestStartTime) override;

private:
    std::atomic<double> m_observerStartTime = 0;
    mutable std::mutex m_lock;
    Totals m_totals;
};

// Times the HTTP exchanges of the whole process for its observers, between `startMonitor` and `stopMonitor`.
class NetworkingMonitor
{
public:
    using Observer = std::shared_ptr<NetworkingMonitorObserverProtocol>;
    static void startMonitor();
    static void stopMonitor();                          // its observers go too
    static void addObserver(const Observer &observer);  // once each
    static void removeObserver(const Observer &observer);
    static void removeAllObservers();
    static QList<Observer> observers();
};
