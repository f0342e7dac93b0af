#pragma once
#include "MoviePlayerView/VODPlayer/VideoView/LargeControlView.h"
#include "MoviePlayerView/VODPlayer/VideoView/SmallControlView.h"
#include "MoviePlayerView/Widgets/PlayerFrames.h"
#include "MoviePlayerView/Widgets/VideoView/PlayerTouches.h"
#include "OrvoPlayer/KXVideoPlayerViewTemple.h"

// Who plays the film. Codes of `controlEvent`: VODPlayerView::ControlEvent.
class VODPlayerViewDelegate : public Delegate
{
public:
    virtual void videoQualityButtonTapped(int definition) = 0;
    virtual void seekTime(double seconds) = 0;
    virtual void controlEvent(int code) = 0;
    virtual void iapActionWithType(int type, int entranceType) = 0;
    virtual void ticketForVideoWithAlertMsg(const QString &message) = 0;
};

// The picture of a film with its two layers of controls, one of them on display. What the viewer does there becomes a
// call to the delegate; what the player does shows on the layers.
class VODPlayerView : public KXVideoPlayerViewTemple, public ControlViewDelegate, public PlayerTouchesDelegate
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(VODPlayerView, BaseControlView *, controlView)            // none until the first `setFullScreen`
    OWNS(SmallControlView, smallControlPlayView)
    OWNS(LargeControlView, largeControlPlayView)
    OWNS(PlayerTouches, touches)
public:
    enum ControlEvent {
        Play = 0, Pause = 1, Next = 3, Back = 4, ReplayVideo = 5, EnterFullScreen = 6, LeaveFullScreen = 7, ShareVideo = 11,
        ChooseRenderer = 14, CornerADDetail = 15
    };
    explicit VODPlayerView(const QRectF &frame = portraitPlayerFrame(), const QRectF &landscape = fullScreenPlayerFrame(),
                           QObject *parent = nullptr);
    ~VODPlayerView() override;
    Weak<VODPlayerViewDelegate> delegate;

    void setFullScreen(bool full);                      // not while players may not turn
    double duration = 0, loadingTime = 0, currentTime = 0;          // seconds

    void endPlay() { hideReplayView(false); }
    void hideReplayView(bool hidden);
    void showMidADNotify(int seconds);                  // until a break in the film; below 0: none is near
    void showCornerAD(const std::shared_ptr<DVFloatVideoAd> &ad) { largeControlPlayView->cornerAD = ad; }
    void setTipsContent(const std::shared_ptr<const AuthFailedButtonData> &content);    // of the free trial
    void setIsInFreeTry(bool inFreeTry);
    void hideFreeTryTips();

    // The player's calls.
    void initLoadingView() override;
    void initVideoView(const TrackPtr &track) override;
    void freshPlayerState(int oldState, int newState) override;
    void durationDidLoad(const Notification &notification) override;
    void hideControlsIfNecessary() override;

    // The layers' calls.
    void controlViewClickButton(int tag) override;
    void sliderValueChanged(double fraction) override;
    void sliderCancelled() override;
    void controlViewChoiceDefine(const std::shared_ptr<PhoneVideoSource> &source) override;
    void authResultButtonClickWithTag(int tag, const QString &alertMsg) override;
    void freeTipsButtonClickWithTag(int tag, const QString &alertMsg) override;

    // The viewer's fingers on the picture.
    bool takesTouches() const override { return controlView && !m_isMidLoading; }
    bool takesPanFrom(const QPointF &location) const override;
    void touchBegins() override { controlHideCountdown = 0; }
    bool touchEnds(bool wasSeekPan) override;
    void touchIsCancelled() override;
    Seekable seekable() const override { return {controlView, duration}; }
    void seekPanMoves(double) override { m_isPlaying = false; }
    void panVolume(bool up) override;
    void SingleTouch() override;
    void doubleTap() override;

private:
    std::array<BaseControlView *, 2> layers() const { return {smallControlPlayView, largeControlPlayView}; }
    void playOrPause();
    void buy(int tag, const QString &alertMsg, int entrance);
    void goOnAfterCancel();

    const QSizeF m_frame, m_landscape;
    int m_videoPlayerState = 0;
    bool m_isPlaying = false;                           // and no other position is being looked for: the layers show the time
    bool m_isSliderHeld = false;
    bool m_isLoading = false;
    bool m_isMidLoading = false;                        // a break is near: touches don't count
};
