#pragma once
#include "MoviePlayerView/LivingPlayer/Cameras/LiveCameraSeclectionView.h"
#include "MoviePlayerView/Widgets/Panels/SlideChoiceView.h"

// The cameras over the picture in full screen.
class FullScreenLiveCameraSelectionView : public SlideChoiceView
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(LiveCameraSeclectionView, selectionView)
public:
    using SlideChoiceView::SlideChoiceView;
};
