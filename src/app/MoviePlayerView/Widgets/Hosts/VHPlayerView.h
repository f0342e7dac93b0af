#pragma once
#include "MoviePlayerView/Widgets/ADPlay/KXADNetManager.h"
#include "MoviePlayerView/Widgets/Hosts/PlayerHost.h"
#include "OrvoPlayer/KXVideoPlayer.h"
#include "OrvoPlayer/KXVideoQueuePlayerViewTemple.h"
#include "PlayerState/Holds.h"

// The page that a player host stands on.
class VHPlayerViewDelegate : public Delegate
{
public:
    virtual void playerControlEvent(int /*event*/, const QString & /*info*/, bool /*external*/) {}    // VHPlayerView::PageEvent
    virtual bool hasNextVideoUrl() { return false; }    // true: the next episode is being opened
    virtual void upDateVideoId(qint64 /*videoId*/) {}   // of live rooms
};

// The base of every player: holds the picture and the ads over it, owns who plays them, turns with the phone and answers
// whatever it isn't asked to decide. A new `videoID` starts it.
class VHPlayerView : public QObject, public KXVideoPlayerDelegate, public KXADNetManagerDelegate, public PlayerHost
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(VHPlayerView, KXVideoPlayerViewTemple *, videoView)
    SHOWS(VHPlayerView, KXVideoQueuePlayerViewTemple *, adView)         // none: a player without ads
    SHOWS(VHPlayerView, bool, isFullScreen)
public:
    // What the page is asked for; the `info` of the links is their address.
    enum PageEvent {
        Leave = 0, LeaveToo = 1, OpenADLink = 2, SkipADByVip = 3, OpenPlayError = 4, OpenOverlayLink = 5, OpenVip = 6
    };

    // Both views are the host's from now on.
    explicit VHPlayerView(KXVideoPlayerViewTemple *videoView = nullptr, KXVideoQueuePlayerViewTemple *adView = nullptr,
                          QObject *parent = nullptr);
    ~VHPlayerView() override;
    Weak<VHPlayerViewDelegate> delegate;

    const QString &videoID() const { return m_videoID; }
    virtual void setVideoID(const QString &videoID);    // the same one starts it anew
    virtual void applyNet();                            // starts `videoID`
    virtual void playVideo() {}
    virtual void nextVideo() {}
    virtual bool hasNextVideo() const { return true; }
    bool nonWifiPlayEnable() const override { return true; }

    // Who has a reason why this player may not play now holds it; what concerns all players is held in OrvoPlayerUtils. The
    // first hold pauses it, and when the last one is gone it goes on, unless it was paused before.
    Holds holds{"player"};
    bool mayPlay() const;
    bool shouldVideoPlayerChangeStateTo(KXVideoPlayer *, int state) override { return state != KXVideoPlayer::ContentPlaying || mayPlay(); }

    // Turning. `setOrientation` asks the phone to turn, too; nothing happens while players may not turn.
    enum Orientation { Portrait = 1, LandscapeRight = 3, LandscapeLeft = 4 };
    void setOrientation(int orientation);
    void standUpright();                                // whatever panel lies over it
    bool isTurning = false;                             // and its page lets it
    int currentOrientation() const;                     // of the phone; flat on a table, the last one
    int lastOrientation = Portrait;

    std::unique_ptr<KXVideoPlayer> videoPlayer;         // none once the page has been left
    std::unique_ptr<KXADNetManager> adManager;
    bool isEndFisrtPlay = false;                        // the current video has played

    void videoPlayerDidPlayToEnd(KXVideoPlayer *, const TrackPtr &) override { nextVideo(); }

protected:
    void ResignActive() override;
    void BecomeActive() override;
    virtual void wait();                                // something holds it
    virtual void goOn() { play(); }                     // nothing does any more
    virtual void playerGetTruthURL() {}
    virtual void setFullScreen(bool /*full*/) {}        // the views' layers

    void holdVideoID(const QString &videoID) { m_videoID = videoID; }       // and starts nothing
    void askPage(PageEvent event, const QString &info = {}, bool external = false);
    void play();                                        // or as soon as it may
    void pause() { if (videoPlayer) videoPlayer->pause(); }

private:
    void orientationChange();
    void turn(int orientation);
    QString m_videoID;
    bool m_staysPaused = false;                         // it was when the first hold came
};
