#pragma once
#include "MoviePlayerView/LivingPlayer/VideoView/LivePlayerLargeControlView.h"
#include "MoviePlayerView/LivingPlayer/VideoView/LivePlayerSmallControlView.h"
#include "MoviePlayerView/Widgets/Live/LiveVideoView.h"

using LivePlayerControlViewDelegate = VideoViewDelegate;

// The picture of an activity with its two layers.
class LivePlayerControlView : public LiveVideoView
{
    Q_OBJECT
    OWNS(LivePlayerSmallControlView, smallControlView)
    OWNS(LivePlayerLargeControlView, largeControlView)
public:
    explicit LivePlayerControlView(const QRectF &frame = portraitPlayerFrame(), const QRectF &landscape = fullScreenPlayerFrame(),
                                   QObject *parent = nullptr);
    void setOnLineLabelWithNum(qint64 viewers);
protected:
    void layerWillShow(BaseControlView *layer) override { largeControlView->setShowBarrage(layer == largeControlView); }
};
