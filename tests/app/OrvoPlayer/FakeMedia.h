/*
 * Lets a test play the part of the platform's media. After install() the maker hands out these
 * items, and the test reaches the newest one through `current` and calls its listener to load,
 * stall, fail or end it. Apart from playTo(), the methods here just note what they were told and
 * report nothing back.
 */
#pragma once
#include "platform/MediaItem.h"
#include <QStringList>

// Media that does what the test says. The last item made is `current`.
class FakeMedia : public MediaItem
{
public:
    static inline FakeMedia *current = nullptr;
    static inline int alive = 0;
    static inline double length = 600;                  // seconds, of the items made next

    static void install()
    {
        mediaMaker() = [](const QUrl &url, Listener *listener) { return MediaItemPtr(new FakeMedia(url, listener)); };
    }
    FakeMedia(const QUrl &url, Listener *listener) : url(url), listener(listener), total(length) { current = this; ++alive; }
    ~FakeMedia() override
    {
        --alive;
        // A newer item may have taken the place already, and the end of an older one must not
        // clear it.
        if (current == this)
            current = nullptr;
    }
    void play() override { isPlaying = true; }
    void pause() override { isPlaying = false; }
    // The seek stays open until the test calls mediaDidSeek() on the listener.
    void seek(double seconds) override { time = seconds; ++seeks; }
    double currentTime() const override { return time; }
    double duration() const override { return total; }
    double loadedTime() const override { return time + 10; }
    void setVolume(double volume) override { loudness = volume; }
    void setPictureArea(const QSize &) override {}

    void playTo(double seconds)                         // reports once, however far that is
    {
        time = seconds;
        listener->mediaDidMove();
    }

    const QUrl url;
    Listener *const listener;
    const double total;
    double time = 0, loudness = 0;
    int seeks = 0;
    bool isPlaying = false;
};
