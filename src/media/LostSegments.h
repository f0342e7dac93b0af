#pragma once
#include <QByteArray>
#include <atomic>

// FFmpeg passes over a segment of a playlist that it can't fetch, and only its log tells. Here the stream ends at that
// point instead: what was fetched is played, and no part of a film is skipped.
//
// The log is read from FFmpeg itself. libmpv hands that of the whole process to the oldest player, which may be an ad's.
class LostSegments
{
public:
    static void watch();                                // once, before the first player is made

    explicit LostSegments(const QByteArray &playlist);
    ~LostSegments();
    bool areThere() const { return m_areThere; }

private:
    static void readLog(void *source, int level, const char *format, va_list);
    const QByteArray m_playlist;
    std::atomic<bool> m_areThere = false;
};
