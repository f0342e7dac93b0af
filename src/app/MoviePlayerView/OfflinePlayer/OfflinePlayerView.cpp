#include "MoviePlayerView/OfflinePlayer/OfflinePlayerView.h"
#include "MoviePlayerView/OfflinePlayer/OfflineVideoTrack.h"
#include "OrvoPlayer/KXVideoPlayer.h"

OfflinePlayerView::OfflinePlayerView(QObject *parent) : PlayerVideoView(parent)
{
    addLayer(layer);
    showLayer(layer);
}

void OfflinePlayerView::initVideoView(const TrackPtr &track)
{
    PlayerVideoView::initVideoView(track);
    if (const auto file = std::dynamic_pointer_cast<OfflineVideoTrack>(track))
        setTitle(file->fileModel->shortName());
    m_isPlaying = false;
    if (std::exchange(m_track, track) != track)         // else it is tried again, and the viewer may still seek in it
        duration = 0;
}

// A pause leaves `m_isPlaying` as it is: a tap on a paused picture is for the bars.
void OfflinePlayerView::freshPlayerState(int, int newState)
{
    if (newState == KXVideoPlayer::PlayerError)
        newState = KXVideoPlayer::ContentPaused;        // the play button tries it again
    m_videoPlayerState = newState;
    if (newState == KXVideoPlayer::ContentPlaying) {
        m_isPlaying = true;
        layer->progressView->isShown = false;
    }
    if (newState == KXVideoPlayer::ContentPlaying || newState == KXVideoPlayer::ContentPaused)
        layer->setPlayStatus(newState == KXVideoPlayer::ContentPlaying);
}

void OfflinePlayerView::durationDidLoad(const Notification &notification)
{
    const QVariantMap &times = notification.userInfo;
    duration = number(times["duration"]);
    loadingTime = number(times["loadingTime"]);
    currentTime = number(times["scrubberValue"]);
    if (m_isPlaying)
        layer->setPlayTime(currentTime, loadingTime, duration);
}

// A damaged file may have no duration. It can be tried again all the same.
void OfflinePlayerView::controlViewClickButton(int tag)
{
    PlayerVideoView::controlViewClickButton(tag);
    if (tag == BaseControlView::PlayPause && duration <= 0)
        playOrPause();
}

bool OfflinePlayerView::touchEnds(bool)
{
    if (m_isPlaying)
        return false;
    layer->progressView->isShown = false;
    sliderValueChanged(layer->getPlaySliderValue());
    return true;
}

// Nothing was chosen: the layer shows the time again, from where the video is.
void OfflinePlayerView::touchIsCancelled()
{
    if (m_isPlaying)
        return;
    m_isPlaying = m_videoPlayerState == KXVideoPlayer::ContentPlaying;
    layer->progressView->isShown = false;
    layer->setPlayTime(currentTime, loadingTime, duration);
}

void OfflinePlayerView::doubleTap()
{
    if (layer->isLocked)
        return;
    playOrPause();
    layer->setControlViewHide(m_videoPlayerState == KXVideoPlayer::ContentPlaying, m_tapStyle);     // the play button says what it did
}

#include "moc_OfflinePlayerView.cpp"
