#include "platform/Clock.h"
#include <chrono>
#include <mutex>

namespace {
std::mutex clockLock;
std::function<double()> source;
}

double Clock::now()
{
    std::function<double()> set;
    {
        std::lock_guard guard(clockLock);
        set = source;
    }
    if (set)
        return set();
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

QDateTime Clock::dateTime() { return QDateTime::fromMSecsSinceEpoch(qint64(now() * 1000)); }

void Clock::set(std::function<double()> other)
{
    std::lock_guard guard(clockLock);
    source = std::move(other);
}
