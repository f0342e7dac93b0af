#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorVoteAnimationView.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Ways.h"
#include "platform/NotificationCenter.h"
#include <QPointer>
#include <QRandomGenerator>

static bool isVoterSignedIn()
{
    const auto user = UserInfoAccesser::getUserInfo();
    return !text(user->ticket).isEmpty() && !text(user->uuid).isEmpty();
}

static QString anyVoteIcon() { return QStringLiteral("iconlibrary-%1").arg(QRandomGenerator::global()->bounded(14) + 1, 2, 10, QChar('0')); }

AnchorVoteAnimationView::AnchorVoteAnimationView(qint64 sid, Type type, QObject *parent) : QObject(parent), m_sid(sid), m_type(type)
{
    setVotesNum(0);
}

void AnchorVoteAnimationView::setVotesNum(int votes)
{
    hasBadge = isVoterSignedIn();
    votesNum = hasBadge ? std::max(votes, 0) : 0;
}

void AnchorVoteAnimationView::addHeart() { emit floatHeart(anyVoteIcon()); }

void AnchorVoteAnimationView::addHeartAction()
{
    if (!isVoterSignedIn())
        return Ways::openLogin(2, false);
    if (votesNum <= 0) {
        NotificationCenter::post("notify_orientation_Portrait");
        return askForVotes();
    }
    NotificationCenter::post("VoteActionNotification");
    if (m_type == OwnHeart)
        addHeart();
    else if (voteDelegate)
        voteDelegate->voteActionWithImgName(anyVoteIcon());
    // It has been counted: neither the next vote nor leaving calls it off.
    ask<VoteOperation>(VoteOperation::forStar(m_sid), {}, [self = QPointer(this)](const NoAnswer &) {
        if (!self)
            return;
        emit self->voteFailed();
        showToastWithMessage(MainViewController::singleton(), "投票失败，请稍后再试");
    });
}

void AnchorVoteAnimationView::askForVotes()
{
    m_funVotesHttpOperation.ask(UserVotesOperation::ofSignedInUser(), [this](const auto &reply) {
        const auto left = reply->dataRecord();
        if (!left)
            return;
        if (const int votes = int(integer(left->votes)); votes > 0)
            emit votesFound(votes);
        else
            showToastWithMessage(MainViewController::singleton(), text(left->msg));
    }, {});
}

#include "moc_AnchorVoteAnimationView.cpp"
