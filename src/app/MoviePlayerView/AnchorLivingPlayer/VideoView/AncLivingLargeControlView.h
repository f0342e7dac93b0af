#pragma once
#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorBarrageLargeView.h"
#include "MoviePlayerView/Widgets/Live/LiveFullScreenControlView.h"

// The controls of an anchor's room in full screen.
class AncLivingLargeControlView : public LiveFullScreenControlView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(AncLivingLargeControlView, AnchorBarrageLargeView *, barrageLargeView)
    SHOWS(AncLivingLargeControlView, bool, leavesRoomForCoin)       // right of the definition
public:
    using LiveFullScreenControlView::LiveFullScreenControlView;
    void setDefinitionFrameWithType(int type) { leavesRoomForCoin = type != 1; }
    void addBarrage(const AnchorRoom &room)
    {
        replaceView(barrageLargeView, new AnchorBarrageLargeView(room, this));
        barrageLargeView->isControlHide.setBinding([this] { return isControlHide.value(); });
    }
};
