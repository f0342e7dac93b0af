#pragma once
#include "MoviePlayerView/AnchorLivingPlayer/Audience/OnLineObject.h"
#include "MoviePlayerView/AnchorLivingPlayer/VideoView/AncLivingLargeControlView.h"
#include "MoviePlayerView/AnchorLivingPlayer/VideoView/AncLivingSmallControlView.h"
#include "MoviePlayerView/Widgets/Live/LiveVideoView.h"

using AncLivingControlViewDelegate = VideoViewDelegate;

// The picture of an anchor's room with its two layers, on both of which it keeps the audience's figures the same.
class AncLivingControlView : public LiveVideoView, public OnLineProtocal
{
    Q_OBJECT
    OWNS(AncLivingSmallControlView, smallControlView)
    OWNS(AncLivingLargeControlView, largeControlView)
public:
    explicit AncLivingControlView(const QRectF &frame = portraitPlayerFrame(), const QRectF &landscape = fullScreenPlayerFrame(),
                                  QObject *parent = nullptr);
    std::unique_ptr<OnLineObject> onLineObject;         // none while no room is set
    void initLoadingView() override;

    // Nothing without all of "sid", "videoId", "type", "category" and "sourceId".
    void addBarrageViewWithDictionary(const QVariantMap &parameters);
    void removeBarrageView();
    void removeFromSuperview();                         // the page is being left
    void addShareButton() override { smallControlView->isShareButtonHidden = false; }

    void reloadOnLineLabel(const OnLineData &data) override;
    void reloadFunsVotesLabel(const StarVotesData &data) override;
    void reloadUsersVotes(int votesLeft) override { reloadVotesNum(votesLeft); }
    void reloadVotesNum(int votesLeft);

private:
    void layerWillShow(BaseControlView *layer) override;
    QList<AnchorAudienceView *> audienceViews() const;
    QList<AnchorVoteAnimationView *> voteViews() const; // none in a room without votes
    void localVoteAnimation(qint64 onLineNum);
    void voteActionNotificaiton();
    void takeVoteBack();
};
