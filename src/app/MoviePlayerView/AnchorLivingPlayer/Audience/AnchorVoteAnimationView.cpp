#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorVoteAnimationView.h"
#include "MainView/MainViewController.h"
#include "MoviePlayerView/AnchorLivingPlayer/Audience/AcceptedData.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "ServiceApi/Votes.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Ways.h"
#include "platform/NotificationCenter.h"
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
        return m_funVotesHttpOperation.start(UserVotesOperation::ofSignedInUser(this));
    }
    NotificationCenter::post("VoteActionNotification");
    if (m_type == OwnHeart)
        addHeart();
    else if (voteDelegate)
        voteDelegate->voteActionWithImgName(anyVoteIcon());
    const OperationPtr vote = VoteOperation::forStar(m_sid, this);
    m_sentVotes << vote.get();
    vote->startOperation();                             // it has been counted: neither the next vote nor leaving calls it off
}

void AnchorVoteAnimationView::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object,
                                                    const Error &error)
{
    if (const auto reply = record<JsonData>(object); m_sentVotes.remove(sender.get()) && (error || !reply || integer(reply->err_code) != 200)) {
        emit voteFailed();
        showToastWithMessage(MainViewController::singleton(), "投票失败，请稍后再试");
    }
    const auto left = m_funVotesHttpOperation.accepts(sender) ? acceptedData<UserVotesData>(object, error) : nullptr;
    if (!left)
        return;
    if (const int votes = int(integer(left->votes)); votes > 0)
        emit votesFound(votes);
    else
        showToastWithMessage(MainViewController::singleton(), text(left->msg));
}

#include "moc_AnchorVoteAnimationView.cpp"
