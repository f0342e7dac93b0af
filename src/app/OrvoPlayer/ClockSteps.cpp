#include "OrvoPlayer/ClockSteps.h"
#include "platform/Clock.h"
#include "platform/RunLoop.h"
#include <chrono>

ClockSteps &ClockSteps::shared()
{
    static ClockSteps shared;
    return shared;
}

void ClockSteps::look()
{
    const std::chrono::duration<double> steady = std::chrono::steady_clock::now().time_since_epoch();
    const double ahead = Clock::now() - steady.count();
    if (std::exchange(m_ahead, ahead) > ahead + 0.1)
        emit setBack();
    DelayedCalls::after(1, this, [this] { look(); });
}

#include "moc_ClockSteps.cpp"
