/*
 * Measures memory and gives it in MiB. Both queries take a new snapshot first, so a figure is
 * current but costs a measurement. When the heap's size comes back as 0, the system's own
 * statistics replace both numbers.
 */
#include "unused/core/MemorySizeUtil.h"
#include "platform/Device.h"
#include <QFile>
#include <atomic>

static std::atomic<quint64> used, total;

// What the whole system uses, for an allocator that doesn't tell about the heap.
static void snapshotSystem()
{
    quint64 inUse = 0, unused = 0;
    QFile statistics(QStringLiteral("/proc/meminfo"));
    if (statistics.open(QIODevice::ReadOnly)) {
        for (const QByteArray &line : statistics.readAll().split('\n')) {
            // "MemFree: 2048 kB" loses its unit and spaces and becomes 2048 * 1024 = 2097152
            // bytes.
            const quint64 bytes = line.mid(line.indexOf(':') + 1).chopped(line.endsWith("kB") ? 2 : 0).trimmed().toULongLong() * 1024;
            // The colon matters: "Active(anon):" is part of "Active:" and would be counted twice.
            if (line.startsWith("Active:") || line.startsWith("Inactive:") || line.startsWith("Mlocked:"))
                inUse += bytes;
            else if (line.startsWith("MemFree:"))
                unused = bytes;
        }
    }
    used = inUse;
    // Used and total then come from one source; if it can't be opened, both are 0.
    total = inUse + unused;
}

void MemorySizeUtil::snapshotStat()
{
    used = Device::usedHeap();
    total = Device::physicalMemory();
    if (used == 0)
        snapshotSystem();
}

double MemorySizeUtil::usedMemory()
{
    snapshotStat();
    return double(used) / 1048576;
}

double MemorySizeUtil::totalMemory()
{
    snapshotStat();
    return double(total) / 1048576;
}
