#pragma once
#include "MoviePlayerView/Widgets/ControlView/BaseControlView.h"
#include "MoviePlayerView/Widgets/VideoView/PlayerTouches.h"
#include "OrvoPlayer/KXVideoPlayerViewTemple.h"

// Who plays the video.
class VideoViewDelegate : public Delegate
{
public:
    virtual void controlEvent(int code) = 0;            // PlayerVideoView::ControlEvent
    virtual void seekTime(double /*seconds*/) {}
    virtual void videoQualityButtonTapped(int /*definition*/) {}
    virtual void iapActionWithType(int /*type*/, int /*entranceType*/) {}
    virtual void ticketForVideoWithAlertMsg(const QString & /*message*/) {}
};

// A picture with its layers of controls, one of them on display. What the viewer does there becomes a call to the
// delegate; what the player does shows on the layers.
class PlayerVideoView : public KXVideoPlayerViewTemple, public ControlViewDelegate, public PlayerTouchesDelegate
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(PlayerVideoView, BaseControlView *, controlView)          // the layer on display
    OWNS(PlayerTouches, touches)
    Q_PROPERTY(QAbstractItemModel *layerList READ layerList CONSTANT)
public:
    enum ControlEvent {
        Play = 0, Pause = 1, Next = 3, Back = 4, ReplayVideo = 5, EnterFullScreen = 6, LeaveFullScreen = 7, ShareVideo = 11,
        ChooseRenderer = 14, CornerADDetail = 15
    };
    explicit PlayerVideoView(QObject *parent = nullptr);
    ~PlayerVideoView() override;
    Weak<VideoViewDelegate> delegate;

    double duration = 0;                                // seconds; what is live has none
    QList<BaseControlView *> layers() const;
    void setTitle(const QString &title);                // on all layers

    // The player's calls.
    void initLoadingView() override;
    void initVideoView(const TrackPtr &) override { controlHideCountdown = 0; }
    void freshPlayerState(int oldState, int newState) override;
    void hideControlsIfNecessary() override;

    // The layers' calls.
    void controlViewClickButton(int tag) override;
    void sliderValueChanged(double fraction) override;

    // The viewer's fingers on the picture.
    Q_INVOKABLE void hold(bool isHeld);                 // there or on any control
    Q_INVOKABLE void keepBars() { controlHideCountdown = 0; }       // for a while
    Q_INVOKABLE void showBars();                        // for the Tab key
    bool takesTouches() const override { return controlView; }
    void touchBegins() override { keepBars(); }
    void SingleTouch() override;

protected:
    void addLayer(BaseControlView *layer) { m_layers.append(layer); }
    void showLayer(BaseControlView *layer);             // as the player stands
    virtual void playOrPause();
    virtual bool showsPlaying() const { return m_isPlaying; }       // on the play button
    virtual bool mayHideControls() const;               // by themselves, on the 8th tick
    virtual bool isLookingForPlace() const { return false; }

    int m_autoHideStyle = BaseControlView::AtOnce, m_tapStyle = BaseControlView::Slide;
    int m_videoPlayerState = 0;
    bool m_isPlaying = false;                           // and no other position is being looked for: the layers show the time
    bool m_isLoading = false;

private:
    QAbstractItemModel *layerList() { return &m_layers; }
    ViewList m_layers{this};
};
