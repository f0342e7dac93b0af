#pragma once
#include "OrvoPlayer/OpenMedia.h"

// Plays one ad as soon as it can, unless the application has left the front.
class MPADMoviePlayer : private MediaItem::Listener
{
public:
    enum State { New = 0, Paused = 1, Interrupted = 2, Playing = 3, Finished = 5 };
    // `didFinish`: played to its end, or failed. It may delete the player.
    MPADMoviePlayer(const Url &url, KXVideoPlayerLayerView *layer, std::function<void()> didFinish);
    State playerState = New;
    bool isMoviePlayerEnterBackground = false;

    void play();
    void pause();
    void resumePlay();                                  // opens the film anew and goes on where it was
    double currentPlaybackTime() const { return m_item ? m_item->currentTime() : 0; }
    double getDownloadDuration() const { return m_item ? m_item->loadedTime() : 0; }

private:
    void mediaDidLoad() override;
    void mediaDidMove() override {}
    void mediaDidStall() override;
    void mediaDidResume() override;
    void mediaDidSeek() override {}
    void mediaDidEnd() override;
    void mediaDidFail(Failure, const Error &) override { mediaDidEnd(); }

    const QUrl m_url;
    KXVideoPlayerLayerView *const m_layer;
    const std::function<void()> m_didFinish;
    MediaItemPtr m_item;
    bool m_isLoaded = false;
    double m_startTime = 0;
};
