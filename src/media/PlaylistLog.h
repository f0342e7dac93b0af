#pragma once
#include <QByteArray>
#include <atomic>

// What only FFmpeg's log tells of a playlist. Above all that it passes over a segment that it can't fetch: here the
// stream ends at that point instead, so what was fetched is played, and no part of a film is skipped.
//
// The log is read from FFmpeg itself. libmpv hands that of the whole process to the oldest player, which may be an ad's.
class PlaylistLog
{
public:
    static void watch();                                // once, before the first player is made

    explicit PlaylistLog(const QByteArray &playlist);
    ~PlaylistLog();
    bool hasLostSegments() const { return m_hasLostSegments; }
    bool hasSeams() const { return m_hasSeams; }        // discontinuities; both are known once it is open
    bool hasFragments() const { return m_hasFragments; }            // its segments are fragments of an MP4

private:
    static void readLog(void *source, int level, const char *format, va_list values);
    const QByteArray m_playlist;
    std::atomic<bool> m_hasLostSegments = false, m_hasSeams = false, m_hasFragments = false;
};
