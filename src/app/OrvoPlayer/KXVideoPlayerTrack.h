#pragma once
#include "platform/Url.h"
#include <cmath>
#include <functional>
#include <memory>
#include <optional>

// Something to play. Each kind of page has its own, which knows how to come by an address. Main thread.
class KXVideoPlayerTrack
{
public:
    virtual ~KXVideoPlayerTrack() = default;

    // Answers once, on the main thread, at once or later: with an empty address when there is none.
    using UrlAnswer = std::function<void(const Url &url)>;
    virtual void getTruthUrl(UrlAnswer completion) { completion({}); }

    Url streamURL;                                      // what is played, once it is known
    double currentVideoDuration = 0;                    // seconds played to, written while it plays
    double totalVideoDuration = 0;                      // seconds, once it is loaded
    bool isVideoLoadedBefore = false;
    bool hasNext = false;
    bool hasPrevious = false;
    std::optional<double> soughtTime;                   // where it plays or is to: the next load goes on there, once

    // Where the next load goes on, in seconds. The player hands over the position on every pause and at the end.
    double lastDurationWatchedInSeconds() const { return m_lastDurationWatchedInSeconds; }
    virtual void setLastDurationWatchedInSeconds(double seconds)
    {
        m_lastDurationWatchedInSeconds = seconds;
        soughtTime.reset();
    }
    void playsAt(double seconds)                        // kept now and then: the program may end at any time
    {
        if (seconds >= 1 && std::abs(seconds - m_lastDurationWatchedInSeconds) >= 20)
            keepOnDevice(seconds);
    }
    bool isPlayedToEnd() const { return m_isPlayedToEnd; }
    virtual void setIsPlayedToEnd(bool played) { m_isPlayedToEnd = played; }

protected:
    virtual void keepOnDevice(double seconds) { setLastDurationWatchedInSeconds(seconds); }
private:
    double m_lastDurationWatchedInSeconds = 0;
    bool m_isPlayedToEnd = false;
};
using TrackPtr = std::shared_ptr<KXVideoPlayerTrack>;
