#include "MoviePlayerView/AnchorLivingPlayer/VideoView/AncLivingControlView.h"
#include "platform/RunLoop.h"
#include <QRandomGenerator>

static const QByteArray nextHeartAction = "localVoteAnimation";

AncLivingControlView::AncLivingControlView(const QRectF &frame, const QRectF &landscape, QObject *parent)
    : LiveVideoView(frame, landscape, parent)
{
    setLayers(smallControlView, largeControlView);
    NotificationCenter::observe(this, "VoteActionNotification", [this](const Notification &) { voteActionNotificaiton(); });
}

void AncLivingControlView::removeFromSuperview()
{
    removeBarrageView();
    NotificationCenter::remove(this);
    touches->touchesCancelled();
}

void AncLivingControlView::initLoadingView()
{
    if (controlView)
        controlView->setVideoTitle("正在加载中...");
    LiveVideoView::initLoadingView();
}

// The room

void AncLivingControlView::addBarrageViewWithDictionary(const QVariantMap &parameters)
{
    for (const char *key : {"sid", "videoId", "type", "category", "sourceId"})
        if (!isPresent(parameters[key]))
            return;
    removeBarrageView();
    const AnchorRoom room{integer(parameters["sid"]), integer(parameters["type"]), integer(parameters["videoId"]),
                          text(parameters["category"]), integer(parameters["sourceId"])};
    smallControlView->addBarrage(room);
    largeControlView->addBarrage(room);
    for (AnchorVoteAnimationView *coin : voteViews()) {
        connect(coin, &AnchorVoteAnimationView::votesFound, this, &AncLivingControlView::reloadVotesNum);
        connect(coin, &AnchorVoteAnimationView::voteFailed, this, &AncLivingControlView::takeVoteBack);
    }
    if (controlView == largeControlView)                // turned before the room had loaded
        largeControlView->barrageLargeView->startTimer();
    onLineObject = std::make_unique<OnLineObject>(room);
    onLineObject->onLineDelegate = this;
}

void AncLivingControlView::removeBarrageView()
{
    if (!onLineObject)
        return;
    onLineObject->stopTimer();
    onLineObject.reset();
    DelayedCalls::cancel(this, nextHeartAction);
    largeControlView->barrageLargeView->stopTimer();
    largeControlView->setDefinitionFrameWithType(1);
    replaceView(smallControlView->barrageSmallView, static_cast<AnchorBarrageSmallView *>(nullptr));
    replaceView(largeControlView->barrageLargeView, static_cast<AnchorBarrageLargeView *>(nullptr));
}

void AncLivingControlView::layerWillShow(BaseControlView *layer)
{
    if (AnchorBarrageLargeView *audience = largeControlView->barrageLargeView)
        layer == largeControlView ? audience->startTimer() : audience->stopTimer();
}

QList<AnchorAudienceView *> AncLivingControlView::audienceViews() const
{
    if (!smallControlView->barrageSmallView)
        return {};
    return {smallControlView->barrageSmallView.value(), largeControlView->barrageLargeView.value()};
}

// Its viewers and their likes

void AncLivingControlView::reloadOnLineLabel(const OnLineData &data)
{
    for (AnchorAudienceView *audience : audienceViews())
        audience->onLineLabel = QStringLiteral("%1人在看").arg(std::max<qint64>(integer(data.num), 1));
    localVoteAnimation(integer(data.likeNum));
}

// One heart for each like, in the place of those that were still to come.
void AncLivingControlView::localVoteAnimation(qint64 onLineNum)
{
    DelayedCalls::cancel(this, nextHeartAction);
    if (onLineNum <= 0)
        return;
    for (AnchorAudienceView *audience : audienceViews())
        if (audience->parent() == controlView)
            audience->localVoteAction();
    DelayedCalls::after(QRandomGenerator::global()->bounded(2, 8) / 10.0, this, nextHeartAction,
                        [this, onLineNum] { localVoteAnimation(onLineNum - 1); });
}

// Votes

QList<AnchorVoteAnimationView *> AncLivingControlView::voteViews() const
{
    QList<AnchorVoteAnimationView *> coins;
    for (AnchorAudienceView *audience : audienceViews())
        if (audience->voteView)
            coins << audience->voteView.value();
    return coins;
}

void AncLivingControlView::reloadFunsVotesLabel(const StarVotesData &data)
{
    if (voteViews().isEmpty())
        return;
    const bool isOpen = integer(data.status) == 1;
    for (AnchorVoteAnimationView *coin : voteViews())
        coin->isHidden = !isOpen;
    if (isOpen)
        largeControlView->barrageLargeView->reloadStarInfoWithData(data);
    largeControlView->setDefinitionFrameWithType(isOpen ? 0 : 1);
}

void AncLivingControlView::reloadVotesNum(int votesLeft)
{
    for (AnchorVoteAnimationView *coin : voteViews())
        coin->setVotesNum(votesLeft);
}

void AncLivingControlView::voteActionNotificaiton()
{
    if (voteViews().isEmpty())
        return;
    reloadVotesNum(voteViews().first()->votesNum - 1);
    if (controlView == smallControlView)                // in full screen it counts when it has flown there
        largeControlView->barrageLargeView->starInfoView->addVote();
}

void AncLivingControlView::takeVoteBack()
{
    if (voteViews().isEmpty())
        return;
    reloadVotesNum(voteViews().first()->votesNum + 1);
    largeControlView->barrageLargeView->starInfoView->takeVoteBack();
}

#include "moc_AncLivingControlView.cpp"
