#include "MoviePlayerView/TVPlayer/TVPlayerView.h"
#include "OrvoPlayer/KXVideoPlayer.h"
#include "OrvoPlayer/TVPlayerVTrack.h"
#include "ServiceApi/ApplicationConfig.h"

TVPlayerView::TVPlayerView(QObject *parent) : PlayerVideoView(parent)
{
    addLayer(m_layer);
    showLayer(m_layer);
    m_tapStyle = BaseControlView::AtOnce;
}

void TVPlayerView::showFailure(const QString &message, std::function<void()> retry)
{
    m_isLoading = false;
    m_layer->stopLoadingAnimation();
    m_layer->setControlViewHide(false, BaseControlView::AtOnce);
    ErrorTipsView *panel = ErrorTipsView::errorView(message, "playererror-fail-icon", true, false);
    panel->setParent(m_layer);
    panel->errBlock = [=](int) { retry(); };
    replaceView(m_layer->errorView, panel);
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
