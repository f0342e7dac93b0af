#pragma once
#include "MoviePlayerView/TVPlayer/BasePlayerViewController.h"
#include "MoviePlayerView/TVPlayer/TVPlayerView.h"
#include "NetworkModel/Ask.h"
#include "OrvoPlayer/KXVideoPlayer.h"
#include "OrvoPlayer/SleepWatch.h"
#include "OrvoPlayer/TVPlayerVTrack.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "StatisticsModel/OrvoStatisticsData.h"

// A television channel all over the window, which lies on its side meanwhile. A yes to the cellular network lasts until the
// network changes or the viewer comes back from elsewhere.
class TVPlayerViewController : public BasePlayerViewController, public KXVideoPlayerDelegate, public TVPlayerViewDelegate
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(TVPlayerViewController, PlayerVideoView *, picture)
public:
    explicit TVPlayerViewController(QObject *parent = nullptr);
    ~TVPlayerViewController() override;
    static void open(const std::shared_ptr<TemplateData> &card);    // over the tabs, unless a player is there

    TVPlayerView *const tvPlayerView = new TVPlayerView(this);
    KXVideoPlayer kxplayer{tvPlayerView};
    Holds holds{"television"};                          // the first ends the stream; it is opened anew when the last is gone

    void setTemplateData(std::shared_ptr<const TemplateData> card); // asks for its stream
    void clickBack();
    void MoviePlayerViewClickEvent(qint64 event);
    void heartbeat();                                   // the page sends none by itself

    void viewDidLoad() override;
    void clean() override;
    int supportedInterfaceOrientations() const override { return 1 << 3 | 1 << 4; }
    bool shouldAutorotate() const override { return false; }

    void controlEvent(int code) override;
    void seekTime(double seconds) override { kxplayer.seekTime(seconds); }
    void videoPlayerWillChangeStateTo(KXVideoPlayer *, const TrackPtr &, int newState) override;
    void videoPlayerDidChangeStateFrom(KXVideoPlayer *, const TrackPtr &, int oldState) override;
    void videoPlayerDidPlayToEnd(KXVideoPlayer *, const TrackPtr &) override { showEnd(); }
    void handleErrorCodeCustomMessage(int code, const TrackPtr &, const QString &message) override;
    void cancelButtonClickedOnAlertView(AlertView *) override { clickBack(); }
    void otherButtonClickedOnAlertView(AlertView *answered) override;

private:
    bool mayPlay() const { return !holds.isHeld() && !OrvoPlayerUtils::players().isHeld(); }
    void openStream();
    void EnterBackground() override;
    void EnterForeground() override;
    void observeNetworkChanged() override;

    OperationPtr sourceCall() const;
    void askQuietly();
    void askForStream();
    void playIfAllowed();
    void giveUp(const QString &message);                // until the viewer tries again
    void showEnd();
    void tryAgain();
    int position() const { return m_currentTrack ? int(m_currentTrack->currentVideoDuration) : 0; }
    void endStatisticData(bool keep);
    OrvoStatisticsData reportOfPlay(const char *act) const;
    void postAplay() const;

    std::shared_ptr<const TemplateData> m_templateData = std::make_shared<TemplateData>();
    Ask<PhoneAncLiveUrlOperation> m_sourceRequest;
    AskAgain m_again;
    std::shared_ptr<PhoneLiveUrlObject> m_liveCheckObject;          // of the last reply
    QString m_refusal;                                  // its words
    std::shared_ptr<TVPlayerVTrack> m_currentTrack;                 // none while its stream is being asked for
    std::optional<OrvoStatisticsData> m_orvoStatisticsData;
    int m_playerState = 0;                              // being entered
    bool m_isEndless = false;                           // since it was opened; loaded again with a length, it has ended
    int m_heartbeatIdx = 0;
    bool m_wasShown = false;
    bool m_isEndFisrtPlay = false;
    bool m_isEndLoadingSucessfully = false;
    bool m_isDismissed = false;
    const SleepWatch m_sleepWatch{[this] { if (kxplayer.isExistPlayer()) openStream(); }};     // not behind a panel
};
