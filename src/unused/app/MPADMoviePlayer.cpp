/*
 * Drives one media item for an ad and keeps `playerState` in step with its callbacks. Playing has
 * to wait for `mediaDidLoad`, which first seeks to any kept position. An end and a failure both
 * lead to `didFinish`.
 */
#include "unused/app/MPADMoviePlayer.h"

MPADMoviePlayer::MPADMoviePlayer(const Url &url, KXVideoPlayerLayerView *layer, std::function<void()> didFinish)
    : m_url(url), m_layer(layer), m_didFinish(std::move(didFinish)), m_item(openMedia(url, this, layer))
{
}

void MPADMoviePlayer::play()
{
    if (playerState == Finished)
        return;
    // Before loading this only lifts a pause: New lets `mediaDidLoad` start the film, Paused would
    // hold it back.
    playerState = m_isLoaded ? Playing : New;
    if (m_isLoaded)
        m_item->play();
}

void MPADMoviePlayer::pause()
{
    if (playerState != Finished)
        playerState = Paused;
    if (m_item)
        m_item->pause();
}

void MPADMoviePlayer::resumePlay()
{
    // Read before the item is dropped, since without one the time is 0.
    m_startTime = currentPlaybackTime();
    m_item = nullptr;
    m_isLoaded = isMoviePlayerEnterBackground = false;
    playerState = New;
    m_item = openMedia(m_url, this, m_layer);
}

void MPADMoviePlayer::mediaDidLoad()
{
    m_isLoaded = true;
    if (m_startTime > 0)
        m_item->seek(std::exchange(m_startTime, 0));
    if (playerState != Paused && !isMoviePlayerEnterBackground)
        play();
}

void MPADMoviePlayer::mediaDidStall()
{
    if (playerState == Playing)
        playerState = Interrupted;
}

void MPADMoviePlayer::mediaDidResume()
{
    if (playerState == Interrupted)
        playerState = Playing;
}

void MPADMoviePlayer::mediaDidEnd()
{
    // Called through a local copy, because the block may delete the player and `m_didFinish` with
    // it.
    if (const auto didFinish = m_didFinish; playerState != Finished)
        didFinish();
}
