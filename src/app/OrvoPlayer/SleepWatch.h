#pragma once
#include "platform/Clock.h"
#include "platform/RunLoop.h"

// Notices that the program has stood still, as it does while the computer sleeps. Something live is out of date then.
class SleepWatch : public QObject
{
public:
    explicit SleepWatch(Call woke) : m_woke(std::move(woke)) { look(); }
private:
    void look()
    {
        DelayedCalls::after(1, this, [this, last = Clock::now()] {
            look();
            if (Clock::now() - last > 10)
                m_woke();
        });
    }
    const Call m_woke;
};
