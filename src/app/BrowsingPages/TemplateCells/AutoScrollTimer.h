#pragma once
#include "platform/RunLoop.h"

// Calls again and again, and holds its breath while a finger is on what it moves.
class AutoScrollTimer
{
public:
    AutoScrollTimer(QObject *owner, double interval, Call call) : interval(interval), owner(owner), call(std::move(call)) {}
    const double interval;                              // seconds

    void start() { stop(); isRunning = true; resumeTimerAfterTimeInterval(interval); }
    void stop() { pauseTimer(); isRunning = false; }
    bool isValid() const { return isRunning; }

    // Nothing happens to a timer that doesn't run.
    void pauseTimer() { DelayedCalls::cancel(owner, "autoScroll"); }
    void resumeTimer() { resumeTimerAfterTimeInterval(0); }
    void resumeTimerAfterTimeInterval(double seconds)
    {
        pauseTimer();
        if (isRunning)
            DelayedCalls::after(seconds, owner, "autoScroll", [this] { resumeTimerAfterTimeInterval(interval); call(); });
    }
private:
    QObject *const owner;
    const Call call;
    bool isRunning = false;
};
