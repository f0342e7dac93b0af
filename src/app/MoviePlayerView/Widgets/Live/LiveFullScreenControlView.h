#pragma once
#include "MoviePlayerView/Widgets/ControlView/FullScreenControlView.h"
#include "PlayerState/OrvoPlayerUtils.h"

// The controls of something live in full screen. Their looks stand in a LiveFullScreenLayer.
class LiveFullScreenControlView : public FullScreenControlView
{
    Q_OBJECT
    QML_ELEMENT
public:
    using FullScreenControlView::FullScreenControlView;

    // While the player may not turn, a tap leaves the bars as they are and anything else hides them.
    void setControlViewHide(bool hide, int style) override
    {
        FullScreenControlView::setControlViewHide(hide, style);
        const bool isLocked = OrvoPlayerUtils::shareInstance().isRotateLock();
        if (isLocked && style == Slide)
            return;
        isNavViewHidden = hide || isLocked;
        isControlViewHidden = hide || isLocked;
    }
protected:
    void didChooseDefinition() override { setControlViewHide(false, Fade); }
};
