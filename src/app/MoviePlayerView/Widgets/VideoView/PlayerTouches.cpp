#include "MoviePlayerView/Widgets/VideoView/PlayerTouches.h"
#include "MoviePlayerView/Widgets/ControlView/BaseControlView.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"

void PlayerTouchesDelegate::panVolume(bool up)
{
    Surroundings &phone = Surroundings::phone();
    phone.setVolume(std::clamp(phone.volume() + (up ? 0.02 : -0.02), 0., 1.));
}

void PlayerTouches::touchesBegan(const QPointF &)
{
    if (!delegate || !delegate->takesTouches())
        return;
    if (!isFirstOfTwoTapsSingle)
        DelayedCalls::cancel(this, "singleTouch");                         // the second of two taps may be held
    m_originalLocation = {};
    m_gestureType = NoGesture;
    delegate->touchBegins();
}

void PlayerTouches::touchesMoved(const QPointF &location)
{
    if (m_originalLocation.isNull()) {
        m_originalLocation = location;
        return;
    }
    const QPointF moved = location - m_originalLocation;
    if (moved.isNull() || !delegate || !delegate->takesTouches() || !delegate->takesPanFrom(m_originalLocation))
        return;
    const Gesture gesture = std::abs(moved.x()) > std::abs(moved.y()) ? SeekPan : VolumePan;
    if (m_gestureType != NoGesture && m_gestureType != gesture)
        return;                                         // what it began as, it stays
    const PlayerTouchesDelegate::Seekable video = delegate->seekable();
    if (gesture == SeekPan && (!video.layer || video.duration <= 0))
        return;
    m_originalLocation = location;
    m_gestureType = gesture;
    if (gesture == SeekPan)
        panPosition(video, moved.x());
    else
        delegate->panVolume(moved.y() < 0);
}

static double secondsOf(double points, double duration)
{
    return points * (duration < (points > 0 ? 1200 : 1000) ? 0.25 : duration / 7200);
}

void PlayerTouches::panPosition(const PlayerTouchesDelegate::Seekable &video, double points)
{
    const auto [layer, duration] = video;
    const double wanted = std::clamp(duration * layer->getPlaySliderValue() + secondsOf(points, duration), 0., duration);
    layer->progressTime(wanted, duration);
    layer->setPlaySliderValue(wanted / duration);
    delegate->seekPanMoves(wanted);
}

void PlayerTouches::touchesEnded(int tapCount)
{
    if (!delegate || !delegate->takesTouches())
        return;
    const Gesture gesture = std::exchange(m_gestureType, NoGesture);
    if (!isFirstOfTwoTapsSingle)
        DelayedCalls::cancel(this, "singleTouch");
    if (delegate->touchEnds(gesture == SeekPan) || gesture != NoGesture || !delegate)
        return;
    if (tapCount == 2)
        return delegate->doubleTap();
    if (tapCount == 0 && !delegate->isSwipeTap())
        return;
    DelayedCalls::cancel(this, "singleTouch");
    DelayedCalls::after(0.3, this, "singleTouch", [this] {
        if (delegate)
            delegate->SingleTouch();
    });
}

void PlayerTouches::touchesCancelled()
{
    m_gestureType = NoGesture;
    if (delegate)
        delegate->touchIsCancelled();
}

void PlayerTouches::pressKey(int key)
{
    static const QHash<int, int> ways{{Qt::Key_Left, -40}, {Qt::Key_Right, 40}, {Qt::Key_Space, 0}, {Qt::Key_Return, 0}, {Qt::Key_Enter, 0}};
    if (!ways.contains(key) || !delegate)
        return;
    const auto [layer, duration] = delegate->seekable();
    if (key == Qt::Key_Right && layer && duration * (1 - layer->getPlaySliderValue()) < secondsOf(ways[key], duration) + 10)
        return;                                         // one press too many would end the film, and seek in the next one
    const QPoint start(100, 100);
    touchesBegan(start);
    touchesMoved(start);
    touchesMoved(start + QPoint(ways[key], 0));
    if (ways[key] && !isSeekPan())                      // nothing to seek in, or not now: that is no tap
        return touchesCancelled();
    touchesEnded(key == Qt::Key_Space && duration > 0 ? 2 : 1);        // what is live has no pause
    if (ways[key])
        layer->setControlViewHide(false, BaseControlView::AtOnce);      // the bar shows the time
}

#include "moc_PlayerTouches.cpp"
