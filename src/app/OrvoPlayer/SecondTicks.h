#pragma once
#include <cmath>
#include <optional>
#include <utility>

// Positions, reported whenever the media backend gets to it, as ticks: one for every whole second that is played.
class SecondTicks
{
public:
    // It goes on from here. The second that it is in counts as played unless it has only begun.
    void jumpTo(double position)
    {
        const double second = std::floor(position);
        m_last = position - second > 0.5 ? second : second - 1;
        m_lastTime = position;
    }
    // The next tick due at this position, until there is none: late reports make up for what they missed.
    std::optional<double> next(double position)
    {
        const double second = std::floor(position);
        if (position <= 0 || second <= m_last)
            return std::nullopt;
        ++m_last;
        return m_last < second ? m_last : position;
    }
    // The time of the tick before.
    double exchangeLastTime(double time) { return std::exchange(m_lastTime, time); }
private:
    double m_last = -1;
    double m_lastTime = 0;
};
