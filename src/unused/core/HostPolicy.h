/*
 * Keeps a failure count for each host and ranks hosts by it, with the ranking rule open to
 * replacement.
 */
#pragma once
#include <QHash>
#include <QStringList>
#include <functional>
#include <mutex>

struct HostRecord
{
    QString host;
    qint64 failedTimes = 0;
};

class HostPolicyProtocol
{
public:
    virtual ~HostPolicyProtocol() = default;
    virtual void recordFailedHost(const QString &host) = 0;
    virtual void resetForHost(const QString &host) = 0;
    virtual void reset() = 0;
    virtual QStringList sortedHosts(const QStringList &hosts) const = 0;
};

// Which hosts to try first: those that failed least. Any thread.
class HostPolicy : public HostPolicyProtocol
{
public:
    void recordFailedHost(const QString &host) override;
    void resetForHost(const QString &host) override;
    void reset() override;
    QStringList sortedHosts(const QStringList &hosts) const override;

    // A replacement must be a strict weak ordering, as the sort requires. The lock doesn't cover
    // this member, so set it before other threads sort.
    std::function<bool(const HostRecord &, const HostRecord &)> comesBefore =
        [](const HostRecord &one, const HostRecord &other) { return one.failedTimes < other.failedTimes; };
private:
    // Mutable so that sortedHosts, which is const, can lock it.
    mutable std::mutex m_lock;
    QHash<QString, HostRecord> m_hosts;
};

// Each has an instance of its own, so failures counted in one don't change the order in the other.
struct RouterPolicy { static HostPolicy &sharedPolicy(); };
struct CDNPolicy { static HostPolicy &sharedPolicy(); };
