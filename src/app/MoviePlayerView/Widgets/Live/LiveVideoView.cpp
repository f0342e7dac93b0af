#include "MoviePlayerView/Widgets/Live/LiveVideoView.h"
#include "OrvoPlayer/LivePlayerTrack.h"
#include "UIHelpper/Input/TextInputField.h"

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
    if (const auto live = std::dynamic_pointer_cast<LivePlayerTrack>(track))
        fullScreenLayer()->setDefineButton(live->liveObject()->videoSources.all(), live->defineType());
}

void LiveVideoView::touchBegins() { TextInputField::endEditing(); }

#include "moc_LiveVideoView.cpp"
