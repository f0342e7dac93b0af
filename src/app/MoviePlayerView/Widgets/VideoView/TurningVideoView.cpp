#include "MoviePlayerView/Widgets/VideoView/TurningVideoView.h"
#include "PlayerState/OrvoPlayerUtils.h"

TurningVideoView::TurningVideoView(const QRectF &frame, const QRectF &landscape, QObject *parent)
    : PlayerVideoView(parent), m_frame(frame.size()), m_landscape(landscape.size())
{
    OrvoPlayerUtils::shareInstance().isLockedByViewer = false;
    OrvoPlayerUtils::shareInstance().isEnablePlay = true;
}

TurningVideoView::~TurningVideoView() { OrvoPlayerUtils::shareInstance().isLockedByViewer = false; }

void TurningVideoView::setLayers(PortraitControlView *portrait, FullScreenControlView *fullScreen)
{
    addLayer(m_portraitLayer = portrait);
    addLayer(m_fullScreenLayer = fullScreen);
}

void TurningVideoView::setFullScreen(bool full)
{
    const OrvoPlayerUtils &players = OrvoPlayerUtils::shareInstance();
    if (players.isLockedByViewer || !players.isEnablePlay)
        return;
    touches->touchesCancelled();                        // what the fingers were at was on the other layer
    if (full)
        NotificationCenter::post("notify_Hide_Tabbar_InputView");
    else
        m_fullScreenLayer->hideFullScreenSubView();
    BaseControlView *layer = full ? static_cast<BaseControlView *>(m_fullScreenLayer) : m_portraitLayer;
    layerWillShow(layer);
    showLayer(layer);
}

void TurningVideoView::initVideoView(const TrackPtr &track)
{
    PlayerVideoView::initVideoView(track);
    OrvoPlayerUtils::shareInstance().isEnablePlay = true;
}

bool TurningVideoView::takesPanFrom(const QPointF &location) const
{
    return !OrvoPlayerUtils::shareInstance().isLockedByViewer && controlView->canRespondToTouchEvents()
        && QRectF({}, controlView == m_fullScreenLayer ? m_landscape : m_frame).contains(location);
}

void TurningVideoView::controlViewChoiceDefine(const std::shared_ptr<PhoneVideoSource> &source)
{
    if (delegate)
        delegate->videoQualityButtonTapped(int(integer(source->definition)));
}

void TurningVideoView::buy(int tag, const QString &alertMsg, int entrance)
{
    constexpr int movieTicket = 10004;
    if (!delegate)
        return;
    if (tag == movieTicket)
        delegate->ticketForVideoWithAlertMsg(alertMsg);
    else
        delegate->iapActionWithType(tag, entrance);
}

#include "moc_TurningVideoView.cpp"
