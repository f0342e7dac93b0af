#pragma once
#include <QString>

// Counts the stalls of a live stream and reports them: the first at once, then their number every 300 seconds of playback.
class LiveDataReport
{
public:
    QString currentVideoUrl;
    int defineType = 0;
    bool isPostError = false;                           // once an error was reported, the regular report pauses

    void resetCatonReport();
    void bufferHeartbeatIncrement();                    // a second of playback
    void bufferCountIncrement();                        // a stall
    void postPlayCatonWithType(const QString &type, const QString &error = {}, const QString &ex = {}) const;

private:
    int m_bufferHeartbeat = 0;
    int m_bufferCount = 0;
};
