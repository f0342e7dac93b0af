#include "MoviePlayerView/VODPlayer/VideoView/VODPlayerView.h"
#include "OrvoPlayer/KXVideoPlayer.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "platform/Surroundings.h"

// What the viewer does on the picture: across it for another position, up and down for the volume, a tap for the
// controls, two to pause.

void VODPlayerView::touchesBegan(const QPointF &)
{
    if (m_isMidLoading)
        return;
    m_singleTouch.cancel();                             // the second of two taps may be held
    m_originalLocation = {};
    controlHideCountdown = 0;
    m_gestureType = NoGesture;
}

void VODPlayerView::touchesMoved(const QPointF &location)
{
    if (m_originalLocation.isNull()) {
        m_originalLocation = location;
        return;
    }
    if (OrvoPlayerUtils::shareInstance().isRotateLock || duration < 1 || m_isMidLoading || !controlView
        || !controlView->canRespondToTouchEvents())
        return;
    const QSizeF size = controlView == largeControlPlayView ? m_landscape : m_frame;
    const QPointF moved = location - m_originalLocation;
    if (!QRectF({}, size).contains(m_originalLocation) || moved.isNull())
        return;
    const Gesture gesture = std::abs(moved.x()) > std::abs(moved.y()) ? SeekPan : VolumePan;
    if (m_gestureType != NoGesture && m_gestureType != gesture)
        return;                                         // what it began as, it stays
    m_originalLocation = location;
    m_gestureType = gesture;
    if (gesture == SeekPan)
        panPosition(moved.x());
    else
        panVolume(moved.y() < 0);
}

void VODPlayerView::panPosition(double points)
{
    m_isPlaying = false;
    const double secondsPerPoint = duration < (points > 0 ? 1200 : 1000) ? 0.25 : duration / 7200;
    const double wanted = std::clamp(duration * controlView->getPlaySliderValue() + points * secondsPerPoint, 0., duration);
    controlView->progressTime(wanted, duration);
    controlView->setPlaySliderValue(wanted / duration);
}

void VODPlayerView::panVolume(bool up)
{
    DLNAManager &casting = DLNAManager::sharedManager();
    if (!casting.isDLNAIng()) {
        Surroundings &phone = Surroundings::phone();
        phone.setVolume(std::clamp(phone.volume() + (up ? 0.02 : -0.02), 0., 1.));
    } else if (const MediaDevicePtr renderer = casting.currentDLNADevice())
        casting.updateVolume(renderer->volume + (up ? renderer->volumeStep : -renderer->volumeStep));
}

void VODPlayerView::touchesEnded(int tapCount)
{
    if (m_isMidLoading || !controlView)
        return;
    if (!m_isPlaying && m_gestureType == SeekPan) {
        controlView->progressView->isShown = false;
        if (delegate)
            delegate->seekTime(duration * controlView->getPlaySliderValue());
    }
    m_singleTouch.cancel();
    if (std::exchange(m_gestureType, NoGesture) != NoGesture)
        return;
    if (tapCount == 2)
        doubleTap();
    else
        m_singleTouch(300, [this] { controlView->setControlViewHide(!controlView->getIsControlHide(), BaseControlView::Slide); });
}

void VODPlayerView::doubleTap()
{
    if (OrvoPlayerUtils::shareInstance().isRotateLock || !controlView->canRespondToTouchEvents())
        return;
    DLNAManager &casting = DLNAManager::sharedManager();
    if (!casting.isDLNAIng())
        return playOrPause();
    const MediaDevicePtr renderer = casting.currentDLNADevice();
    if (renderer && casting.currentDLNAState() != DLNAManager::Connecting && (renderer->isPlaying || renderer->isPause))
        casting.updatePlayOrPause(renderer->isPause);
}

void VODPlayerView::touchesCancelled()
{
    for (BaseControlView *layer : layers())
        layer->progressView->isShown = false;
    m_gestureType = NoGesture;
    goOnAfterCancel();
}

// Nothing was chosen: the layers show the time again, from where the film is.
void VODPlayerView::goOnAfterCancel()
{
    m_isSliderHeld = false;
    m_isPlaying = m_videoPlayerState == KXVideoPlayer::ContentPlaying;
    if (duration > 0 && !DLNAManager::sharedManager().isDLNAIng())
        for (BaseControlView *layer : layers())
            layer->setPlayTime(currentTime, loadingTime, duration);
}
