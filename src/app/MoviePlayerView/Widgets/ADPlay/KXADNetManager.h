#pragma once
#include "MoviePlayerView/Widgets/ADPlay/ADRequest.h"
#include "OrvoPlayer/ADPlayer/KXVideoQueuePlayer.h"
#include "PlayerState/Holds.h"
#include <QDateTime>

class KXADNetManagerDelegate : public Delegate
{
public:
    virtual void KXADPlayerAllDownloadFinished() {}     // once a video, before its first break is over: the film may load
    virtual void KXADPlayerOver() {}                    // a break has ended: the film may play
    // 0 back, 1 details, 4 a tap on the pause image, 6 portrait, 7 full screen, 8 skip by becoming a member
    virtual void KXADButtonEvent(int /*event*/, const QString & /*info*/, bool /*external*/) {}
    virtual void vipAutoSkipAd() {}                     // members see none
};

// The ads of one player: those before a film, breaks in it, the picture while it is paused. Whatever goes wrong with
// them, the film goes on. Each call of the delegate may end everything here, this object included.
class KXADNetManager : public QObject, private KXVideoQueuePlayerDelegate, private KXVideoQueuePlayerViewDelegate
{
    Q_OBJECT
public:
    explicit KXADNetManager(KXVideoQueuePlayerViewTemple *adView);
    ~KXADNetManager() override;
    void setDelegate(KXADNetManagerDelegate *delegate) { m_delegate = delegate; }

    // Asks for the ads of a video and plays those before it.
    void applyNet(qint64 videoID, const QString &pcUrl, qint64 collectionId, const QString &params);
    void exitADPlay();                                  // ends everything without a word
    void setCollectionId(qint64 collectionId) { m_reports.collectionId = collectionId; }

    // Every second of the film, in this order.
    bool adTicket(int second, int *count);              // whether a break is being made ready; its countdown, or -1
    bool isExistMidAD(int second);                      // a break begins now

    void coverAD();                                     // a page lies over the ad
    void hideADDetail();                                // it has closed
    void hidePauseAD();
    std::shared_ptr<DVFloatVideoAd> isExistCornerAD() const;           // or none
    std::shared_ptr<DVFloatVideoAd> isExistCornerAD(int second) const; // the same, if that is its time
    bool needShowCornerADDetail() const;
    void showCornerADDetail();                          // it was tapped

    const std::shared_ptr<DVVideoAdServingTemplate> &adTemplate() const { return m_request.adTemplate; }

    QString url;                                        // the video's request for ads, as one address
    QDateTime detailDate;                               // when an ad's details were last opened
    bool isADPlaying = false;                           // a break is on display
    bool isMidADPlay = false;                           // one in the film
    bool isShowPauseAD = false;
    Holds holds{"ads"};                                 // who has a reason why no ad may play now

private:
    using Ad = std::shared_ptr<DVInlineVideoAd>;
    struct ADMidModel                                   // a break in the film
    {
        qint64 time = 0;                                // where, in seconds
        qint64 totalTime = 0;
        QList<Ad> playList;
        bool isPlayed = false;
    };
    enum SkipReason { NoAds = 0, NetworkError = 2, TimedOut = 4, ByHand = 5 };

    void cancelRequest();
    void accept(bool found);

    void playAD();
    void setQueue(const QList<Ad> &ads, int seconds);
    void loadQueue();
    void startADsFromQueue();
    void nextAD();
    void startTimer();
    void adTimeTick();
    void skipAD(SkipReason reason);
    void playerOver();
    void hideADView();
    void endBreak();
    void handleAllDownloadFinished();

    void initMidAD();
    std::shared_ptr<ADMidModel> breakAt(qint64 second) const;
    void loadMidAD();
    void playMid();

    void showPauseAD(qint64 position);
    void clickPauseAD();
    void clickADDetail();
    void clickVIPSkipAD();
    void pauseADForDownloadingView();
    void ADVolumeChange(bool isOn);
    void EnterBackground();
    void postADMoreMonitor(double position);
    void stallReport(const QString &type, const QString &error = {}, const QString &ex = {});

    // The queue player's calls.
    bool shouldQueueVideoPlayer(KXVideoQueuePlayer *) override { return !m_isPlayerDismissed; }
    bool shouldQueueVideoPlayerChangeStateTo(KXVideoQueuePlayer *, int state) override;
    void queueVideoPlayerOldStateNewState(KXVideoQueuePlayer *, int oldState, int newState) override;
    void queueVideoPlayerAllDownloadFinished(KXVideoQueuePlayer *) override;
    void queueVideoPlayerTimeTotalNum(KXVideoQueuePlayer *, int surplusPlayerItemNum, double time, int totalNum) override;
    void queueVideoPlayerSurplusPlayerItemNum(KXVideoQueuePlayer *, int surplusPlayerItemNum) override;
    void handleQueueErrorCode(int code, int surplusPlayerItemNum, const QString &customMessage) override;
    void KXADViewButtonEvent(int event) override;

    bool mayPlay() const;
    Ad imageAD() const;                                 // for the pause
    Ad currentAdVideo() const { return m_adList.value(m_adIndex); }    // the one whose turn it is
    Ad getCurrentAd() const { return m_adList.value(m_currentAdIndex - 1); }       // the one on display
    Url currentUrl() const { return currentAdVideo() ? currentAdVideo()->fileURL : Url(); }
    QVariantMap postDict() const { return m_reports.buildPostDict(m_adIndex); }

    const QPointer<KXVideoQueuePlayerViewTemple> m_adView;
    Weak<KXADNetManagerDelegate> m_delegate;
    ADReports m_reports;
    ADRequest m_request{"POST", &m_reports};
    KXVideoQueuePlayer m_adPlayer;

    QList<Ad> m_adList;                                 // of the break that plays or waits
    int m_adIndex = 0;
    int m_currentAdIndex = 0;                           // counted from 1; 0 before the first one plays
    int m_surplusAdIndex = -1;                          // ads left when the last one began
    int m_surplusTime = 0, m_previousTime = 0;          // seconds left of the break, and at the last tick
    int m_currentTotalTime = 0;
    double m_currentADTime = 0;
    qint64 m_suspendTime = 0;                           // seconds that an ad may stall
    int m_stalledTicks = 0;
    bool m_isFirstPlay = false;                         // the ad has begun
    bool m_isPostMoreAdMonitor = false;                 // its server has heard how far it got
    bool m_isPlayerDismissed = false;
    bool m_isAllDownload = false;
    int m_visit = 0;                                    // changes when the owner ends or starts something

    QList<std::shared_ptr<ADMidModel>> m_adMidList;
    std::shared_ptr<ADMidModel> m_currentMidModl;
    bool m_isLoadMidAD = false;                         // it is ready and waits
    qint64 m_midRollTime = 0;                           // seconds to play before there are breaks
    qint64 m_playTicket = 0;
};
