#pragma once
#include <QElapsedTimer>
#include <algorithm>

// A stream's own times may begin anew at a seam between its parts. The position counts on evenly. All in seconds.
class EvenPosition
{
public:
    double now() const { return m_position; }
    double of(double streamTime) const { return streamTime + m_offset; }

    void jumpTo(double position, double streamStart = 0)     // a stream may begin in the middle of its film
    {
        m_position = position;
        m_offset = streamStart;
        restart();
    }
    void restart() { m_sinceLast.start(); }             // it stood still until now
    // A seek may land at a later picture than it was sent to.
    void landAt(double streamTime) { m_position = std::max(m_position, of(streamTime)); }
    void follow(double streamTime)
    {
        const double passed = double(m_sinceLast.restart()) / 1000, step = of(streamTime) - m_position;
        if (step < -0.5 || step > passed + 1.5)
            m_offset = m_position + std::min(passed, 0.5) - streamTime;
        m_position = std::max(m_position, of(streamTime));
    }

private:
    double m_position = 0, m_offset = 0;
    QElapsedTimer m_sinceLast;
};
