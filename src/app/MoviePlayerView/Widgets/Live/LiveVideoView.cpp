#include "MoviePlayerView/Widgets/Live/LiveVideoView.h"
#include "OrvoPlayer/LivePlayerTrack.h"

LiveVideoView::LiveVideoView(const QRectF &frame, const QRectF &landscape, QObject *parent)
    : TurningVideoView(frame, landscape, parent)
{
    touches->isFirstOfTwoTapsSingle = true;
}

void LiveVideoView::addShareButton()
{
    for (BaseControlView *layer : layers())
        layer->isShareButtonHidden = false;
}

void LiveVideoView::removeShareButton()
{
    for (BaseControlView *layer : layers())
        layer->isShareButtonHidden = true;
}

void LiveVideoView::initVideoView(const TrackPtr &track)
{
    TurningVideoView::initVideoView(track);
    const auto live = std::dynamic_pointer_cast<LivePlayerTrack>(track);
    if (!live)
        return;
    FullScreenControlView &layer = *fullScreenLayer();
    const QString before = layer.definitionButton;
    layer.setDefineButton(live->liveObject()->videoSources.all(), live->defineType());
    if (layer.definitionButton.value().isEmpty())       // none of them: the others can still be chosen
        layer.definitionButton = before;
}

#include "moc_LiveVideoView.cpp"
