#pragma once
#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorAudienceView.h"
#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorBarrageTableView.h"
#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorStarView.h"
#include "ServiceApi/Account.h"

// The audience in full screen: with its comments, and the star to whom the viewer's votes fly.
class AnchorBarrageLargeView : public AnchorAudienceView, public AnchorVoteDelegate
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(AnchorBarrageLargeView, AnchorBarrageTableView *, barrageView)
    SHOWS(AnchorBarrageLargeView, bool, isShowBarrageView)
    SHOWS(AnchorBarrageLargeView, AnchorStarView *, starInfoView)   // where a star is voted for
public:
    explicit AnchorBarrageLargeView(const AnchorRoom &room = {}, QObject *parent = nullptr);

    void startTimer();                                  // comments on
    void stopTimer();                                   // off, and nothing is asked any more
    Q_INVOKABLE void barrageAction();                   // not while the column moves by the tap before
    void reloadStarInfoWithData(const StarVotesData &data);

    void voteActionWithImgName(const QString &name) override;

signals:
    void addHeartWithImgName(const QString &name);

private:
    void showComments(bool show);
    void startUserInfoOperation();
    bool m_isSwitching = false;
    bool m_isStarAnswered = false;
    Ask<PerfectUserInfoOperation> m_userInfoHttpOperation;
};
