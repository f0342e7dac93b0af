#include "MoviePlayerView/TVPlayer/TVPlayerView.h"
#include "OrvoPlayer/KXVideoPlayer.h"
#include "OrvoPlayer/TVPlayerVTrack.h"
#include "ServiceApi/ApplicationConfig.h"

TVPlayerView::TVPlayerView(QObject *parent) : PlayerVideoView(parent)
{
    auto *layer = new TVControlView(this);
    addLayer(layer);
    showLayer(layer);
    m_tapStyle = BaseControlView::AtOnce;
}

void TVPlayerView::showFailure()
{
    m_isLoading = false;
    controlView->stopLoadingAnimation();
    controlView->setControlViewHide(false, BaseControlView::AtOnce);
}

void TVPlayerView::initVideoView(const TrackPtr &track)
{
    PlayerVideoView::initVideoView(track);
    m_isPlaying = false;
    if (const auto channel = std::dynamic_pointer_cast<TVPlayerVTrack>(track))
        setTitle(text(channel->templateData->name));
}

void TVPlayerView::freshPlayerState(int oldState, int newState)
{
    if (oldState == KXVideoPlayer::PlayerSuspend)
        controlView->stopLoadingAnimation();
    if (!m_isBack || newState != KXVideoPlayer::ContentLoading)
        PlayerVideoView::freshPlayerState(oldState, newState);
}

void TVPlayerView::hideControlsIfNecessary()
{
    PlayerVideoView::hideControlsIfNecessary();
    controlView->setPlayTime(0, 0, 0);                  // for its clock
}

void TVPlayerView::controlViewClickButton(int tag)
{
    m_isBack = m_isBack || tag == BaseControlView::SmallBack;
    PlayerVideoView::controlViewClickButton(tag);
}

bool TVPlayerView::takesPanFrom(const QPointF &) const { return !ApplicationConfig::singleton().isLock; }

void TVPlayerView::SingleTouch()
{
    if (!m_isBack)
        PlayerVideoView::SingleTouch();
}

#include "moc_TVPlayerView.cpp"
