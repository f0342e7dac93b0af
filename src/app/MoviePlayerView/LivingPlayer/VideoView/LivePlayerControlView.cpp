#include "MoviePlayerView/LivingPlayer/VideoView/LivePlayerControlView.h"

LivePlayerControlView::LivePlayerControlView(const QRectF &frame, const QRectF &landscape, QObject *parent)
    : LiveVideoView(frame, landscape, parent)
{
    setLayers(smallControlView, largeControlView);
    connect(largeControlView, &LivePlayerLargeControlView::barrageTapped, this, [this](const QPointF &location) {
        touches->touchesBegan(location);
        touches->touchesEnded(1);
    });
}

void LivePlayerControlView::setOnLineLabelWithNum(qint64 viewers)
{
    if (viewers < 0)
        return;
    const QString words = viewers > 999'999 ? QStringLiteral("%1万人在看").arg(viewers / 10'000)
                                            : QStringLiteral("%1人在看").arg(std::max<qint64>(viewers, 1));
    smallControlView->totalOnLineLabel = words;
    largeControlView->totalOnLineLabel = words;
}

#include "moc_LivePlayerControlView.cpp"
