#pragma once
#include "MoviePlayerView/VODPlayer/VideoView/LargeControlView.h"
#include "MoviePlayerView/VODPlayer/VideoView/SmallControlView.h"
#include "MoviePlayerView/Widgets/ControlView/InteractionTipsView.h"
#include "NetworkModel/Ask.h"
#include "MoviePlayerView/Widgets/PlayerFrames.h"
#include "MoviePlayerView/Widgets/VideoView/TurningVideoView.h"

using VODPlayerViewDelegate = VideoViewDelegate;

// The picture of a film: it has a time, which the viewer may choose, and breaks, a free trial and an end.
class VODPlayerView : public TurningVideoView
{
    Q_OBJECT
    OWNS(SmallControlView, smallControlPlayView)
    OWNS(LargeControlView, largeControlPlayView)
public:
    explicit VODPlayerView(const QRectF &frame = portraitPlayerFrame(), const QRectF &landscape = fullScreenPlayerFrame(),
                           QObject *parent = nullptr);

    double loadingTime = 0, currentTime = 0;            // seconds

    void endPlay() { hideReplayView(false); }
    void hideReplayView(bool hidden);
    void showMidADNotify(int seconds);                  // until a break in the film; below 0: none is near
    void showCornerAD(const std::shared_ptr<DVFloatVideoAd> &ad, const QString &videoId);
    void setTipsContent(const std::shared_ptr<const AuthFailedButtonData> &content);    // of the free trial
    void setIsInFreeTry(bool inFreeTry);
    void hideFreeTryTips();
    void showRendererState();                           // while casting, in place of the player's
    void showRendererTime(double position);

    // The player's calls.
    void initLoadingView() override;
    void initVideoView(const TrackPtr &track) override;
    void freshPlayerState(int oldState, int newState) override;
    void durationDidLoad(const Notification &notification) override;

    // The layers' calls.
    void controlViewClickButton(int tag) override;
    void sliderValueChanged(double fraction) override;
    void sliderCancelled() override;
    void freeTipsButtonClickWithTag(int tag, const QString &alertMsg) override;

    // The viewer's fingers on the picture.
    bool takesTouches() const override { return controlView && !m_isMidLoading; }
    bool takesPanFrom(const QPointF &location) const override { return duration >= 1 && TurningVideoView::takesPanFrom(location); }
    bool touchEnds(bool wasSeekPan) override;
    void touchIsCancelled() override;
    Seekable seekable() const override { return {controlView, duration}; }
    void seekPanMoves(double) override { m_isPlaying = false; }
    void panVolume(bool up) override;
    void doubleTap() override;

protected:
    void layerWillShow(BaseControlView *layer) override;
    void playOrPause() override;
    bool showsPlaying() const override;
    bool isLookingForPlace() const override { return m_isSliderHeld || touches->isSeekPan(); }

private:
    void goOnAfterCancel();
    void setUpInteractionTips(const PhoneVideoInfo &video);
    void removeInteractionTips();
    void closeInteractionTips();

    Ask<InteractionTipsOperation> m_tipsLoader;
    QString m_tipsVideoId;
    bool m_isSliderHeld = false;
    bool m_isMidLoading = false;                        // a break is near: touches don't count
};
