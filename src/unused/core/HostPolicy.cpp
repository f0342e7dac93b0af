/*
 * Counts failures by host under a lock and orders host lists by those counts.
 */
#include "unused/core/HostPolicy.h"
#include <algorithm>

void HostPolicy::recordFailedHost(const QString &host)
{
    const std::lock_guard locked(m_lock);
    if (host.isEmpty())
        return;
    HostRecord &record = m_hosts[host];
    record.host = host;
    ++record.failedTimes;
}

void HostPolicy::resetForHost(const QString &host)
{
    const std::lock_guard locked(m_lock);
    // Starts the count again at 0, also for a host that had no record.
    if (!host.isEmpty())
        m_hosts[host] = {host, 0};
}

void HostPolicy::reset()
{
    const std::lock_guard locked(m_lock);
    m_hosts.clear();
}

QStringList HostPolicy::sortedHosts(const QStringList &hosts) const
{
    // Sorting works on a copy, so the lock isn't held while comesBefore runs. Hosts without a
    // record count as 0 failures, and equal ones keep their order: with 2 failures for a, the list
    // a, b, c becomes b, c, a.
    const QHash<QString, HostRecord> known = [this] { const std::lock_guard locked(m_lock); return m_hosts; }();
    QStringList sorted = hosts;
    if (!known.isEmpty())
        std::ranges::stable_sort(sorted, [&](const QString &one, const QString &other) {
            return comesBefore(known.value(one, {one}), known.value(other, {other}));
        });
    return sorted;
}

HostPolicy &RouterPolicy::sharedPolicy()
{
    static HostPolicy shared;
    return shared;
}

HostPolicy &CDNPolicy::sharedPolicy()
{
    static HostPolicy shared;
    return shared;
}
