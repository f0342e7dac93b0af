#pragma once
#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorBarrageSmallView.h"
#include "MoviePlayerView/Widgets/ControlView/PortraitControlView.h"

// The controls of an anchor's room in portrait.
class AncLivingSmallControlView : public PortraitControlView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(AncLivingSmallControlView, AnchorBarrageSmallView *, barrageSmallView)
public:
    using PortraitControlView::PortraitControlView;
    void addBarrage(const AnchorRoom &room)
    {
        replaceView(barrageSmallView, new AnchorBarrageSmallView(room, this));
        barrageSmallView->isControlHide.setBinding([this] { return isControlHide.value(); });
    }
};
