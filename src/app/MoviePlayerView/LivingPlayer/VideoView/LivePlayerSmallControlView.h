#pragma once
#include "MoviePlayerView/LivingPlayer/VideoView/TimerLabelView.h"
#include "MoviePlayerView/Widgets/ControlView/PortraitControlView.h"

// The controls of an activity in portrait.
class LivePlayerSmallControlView : public PortraitControlView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(LivePlayerSmallControlView, QString, totalOnLineLabel)
    SHOWS(LivePlayerSmallControlView, TimerLabelView *, countdownLabel)
public:
    using PortraitControlView::PortraitControlView;
    void setCountdown(qint64 seconds)
    {
        if (seconds > 0 && !countdownLabel && !authResultView)
            countdownLabel = TimerLabelView::untilLiveBegins(seconds, this);
    }
};
