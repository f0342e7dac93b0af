#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorBarrageLargeView.h"
#include "platform/RunLoop.h"

static const QByteArray columnMovedAction = "columnMoved";

AnchorBarrageLargeView::AnchorBarrageLargeView(const AnchorRoom &room, QObject *parent)
    : AnchorAudienceView(room, AnchorVoteAnimationView::DelegatesHeart, parent)
{
    barrageView = new AnchorBarrageTableView(room, this);
    if (!voteView)
        return;
    voteView->voteDelegate = this;
    starInfoView = new AnchorStarView(this);
    startUserInfoOperation();
}

// Comments

void AnchorBarrageLargeView::startTimer()
{
    if (!isShowBarrageView)
        showComments(true);
    if (starInfoView && !m_isStarAnswered && !m_userInfoHttpOperation.operation())      // a turn has called it off
        startUserInfoOperation();
}

void AnchorBarrageLargeView::stopTimer()
{
    DelayedCalls::cancel(this, columnMovedAction);
    m_isSwitching = false;
    isShowBarrageView = false;
    barrageView->stopTime();
    m_userInfoHttpOperation.cancel();
}

void AnchorBarrageLargeView::barrageAction()
{
    if (!std::exchange(m_isSwitching, true))
        showComments(!isShowBarrageView);
}

void AnchorBarrageLargeView::showComments(bool show)
{
    isShowBarrageView = show;
    DelayedCalls::cancel(this, columnMovedAction);
    DelayedCalls::after(0.3, this, columnMovedAction, [this, show] {
        m_isSwitching = false;
        if (!show)
            return barrageView->stopTime();
        barrageView->startBarrageTimer();
        barrageView->startOperation();
    });
}

// The star

void AnchorBarrageLargeView::startUserInfoOperation()
{
    const auto call = PerfectUserInfoOperation::buildOperationWithParams({{"playerId", QString::number(room.sid)}});
    m_userInfoHttpOperation.ask(call, [this](const auto &reply) {
        m_isStarAnswered = true;
        if (const auto star = reply->dataRecord()) {
            starInfoView->iconImg = text(star->icon);
            starInfoView->nameLabel = text(star->name);
        }
    }, [this](const NoAnswer &) { m_isStarAnswered = true; });
}

void AnchorBarrageLargeView::reloadStarInfoWithData(const StarVotesData &data)
{
    if (starInfoView)
        starInfoView->reloadVotesLabel(int(integer(data.votesNum)), int(integer(data.rank)));
}

void AnchorBarrageLargeView::voteActionWithImgName(const QString &name)
{
    emit addHeartWithImgName(name);
    DelayedCalls::after(0.4, this, "voteArrived", [this, name] {
        starInfoView->addVote();
        emit starInfoView->addEmitterAnimationWithImg(name);
    });
}

#include "moc_AnchorBarrageLargeView.cpp"
