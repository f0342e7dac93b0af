#pragma once
#include "MoviePlayerView/Widgets/ADPlay/ADPauseView.h"
#include "MoviePlayerView/Widgets/ADPlay/ADRequest.h"
#include "MoviePlayerView/Widgets/ADPlay/BaseADControlView.h"
#include "unused/app/MPADMoviePlayer.h"
#include "unused/app/RotateView.h"
#include "OrvoPlayer/KXVideoPlayerLayerView.h"

class VideoAuthentication;
struct Notification;

// Posted when the sound goes another way, with the reason (2: an output has gone) and the output that it had.
inline const QString audioRouteNotification = QStringLiteral("AVAudioSessionRouteChangeNotification");
inline const QString audioRouteReasonKey = QStringLiteral("AVAudioSessionRouteChangeReasonKey");
inline const QString previousAudioRouteKey = QStringLiteral("AVAudioSessionRouteChangePreviousRouteKey");

class PlayerADViewDelegate : public Delegate
{
public:
    virtual void ADPlayerOver() {}
    virtual void ADViewClickButton(int /*code*/, const QString & /*info*/) {}      // see PlayerADView::Code
};

// The ads before a film, all by itself: asks for them, plays them one after another, and goes full screen by turning.
class PlayerADView : public RotateView, private ADControlViewDelegate, private RotateViewDelegate
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(PlayerADView, bool, isHidden, true)
    SHOWS(PlayerADView, bool, isShowPauseAD)
    SHOWS(PlayerADView, BaseADControlView *, controlView)
    SHOWS(PlayerADView, bool, isLarge)
    OWNS(KXVideoPlayerLayerView, playerLayerView)
    OWNS(SmallADControlView, smallControlView)
    OWNS(LargeADControlView, largeControlView)
    OWNS(ADPauseView, pauseView)
public:
    enum Code { Back = 0, Detail = 1, VIPSkip = 4 };    // the `info` of the details is their address
    explicit PlayerADView(const QRectF &frame = {}, QObject *parent = nullptr);
    Weak<PlayerADViewDelegate> adDelegate;

    void applyNet(const VideoAuthentication &video);
    void skipAD();
    void exitADPlay();
    void showPauseADView();
    void hidePauseADView();
    void addNotification() override;                    // of the application's life and the headphones, too
    void removeNotification() override;

    std::shared_ptr<DVVideoAdServingTemplate> adTemplate;
    std::unique_ptr<MPADMoviePlayer> moviePlayer;       // a new one for each ad
    bool isADPlaying = false, isShowAdDetail = false, isFinishedADPlay = false;

private:
    void startADs();
    void startADsFromQueue();
    void finishCurrentAD();
    void finishPlayBreaksQueue();
    void adTimeTick();
    void stopTick();
    QVariantMap buildPostDict() const { return m_reports.buildPostDict(m_adIndex); }

    void ADControlViewButtonCallback(int code) override;
    void rotateInterfaceOrientationChange(int orientation, bool applyTransform) override;
    void clickControlButton();
    void clickADDetail();
    void pauseViewTapped(int code);
    void leaveFullScreen();
    void tell(Code code, const QString &info = {});
    void ResignActive();
    void BecomeActive();
    void routeChange(const Notification &notification);
    std::array<BaseADControlView *, 2> overlays() const { return {smallControlView, largeControlView}; }

    ADReports m_reports;
    ADRequest m_request{"GET", nullptr};
    QList<std::shared_ptr<DVInlineVideoAd>> m_adList;   // still to play
    std::shared_ptr<DVInlineVideoAd> m_currentAd, m_pauseAd;
    int m_adIndex = 0;                                  // how many have started
    int m_totalTime = 0, m_remainingTime = 0;           // seconds
    std::optional<qint64> m_playedVideoId;
    static inline int stalledTicks = 0;
};
