#include "MoviePlayerView/VODPlayer/VODView/VODView.h"
#include "NetworkModel/CDNApi.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "platform/Log.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"

VODView::VODView(VODPlayerView *videoView, KXADView *adView, QObject *parent)
    : CellularPlayerView(videoView, adView, parent), wVideoView(videoView), wAdView(adView)
{
    KXVideoPlayer::setLoadingTimeOutTime(CDNApi::getPlayerTimeout());
    wVideoView->delegate = this;
    setOrientation(Portrait);
    observe();
    LogInfo("VODPageCreate|", "");
}

VODView::~VODView() { LogInfo("VODPageDestrory|", "dealloc"); }

void VODView::observe()
{
    const auto on = [this](const char *name, NotificationCenter::Handler handler) {
        NotificationCenter::observe(this, name, std::move(handler));
    };
    on("turnOnUpload", [this](const Notification &) { turnOnUpload(); });
    on("enter_fake_background", [this](const Notification &) { enterFakeBackground(); });
    on("exit_fake_background", [this](const Notification &) { exitFakeBackground(); });
    on("VODDownloadOpenVipNotification", [this](const Notification &) { downloadButtonOpenVip(); });
    on("Notification_HasNextVideo", [this](const Notification &next) { receiveNextVideoInfo(next.object); });
    on("VODVIEW_ROTATE_NOTIFICATION", [this](const Notification &wanted) {
        const bool isPortrait = flag(wanted.object);
        setOrientation(isPortrait ? Portrait : LandscapeRight);
        NotificationCenter::post(isPortrait ? "notify_orientation_Portrait" : "notify_orientation_Landscape");
    });
    on("CommentVC_Update_VideoInfo", [this](const Notification &update) {
        if (const auto info = record<PhoneVideoInfo>(update.object))
            m_info = info;
    });
}

void VODView::exitClear()
{
    if (m_isDismissed)
        return;
    LogInfo("VODPageClickBack|", QStringLiteral("VideoId:%1").arg(videoID()));
    const auto waiting = m_sourceRequest.operation();
    cancelNetOperation();
    m_ticketRequest.cancel();
    m_showingControls.cancel();
    m_isDismissed = true;
    NotificationCenter::remove(this);                   // it would turn and report with the next film's page
    if (waiting)                                        // the service was asked and nobody saw the answer
        sourceAnswered(*waiting, {}, {urlErrorDomain, UrlErrorCancelled, {}, {}});
    DelayedCalls::cancel(this);
    const bool isAdInView = adManager->isADPlaying || adManager->isMidADPlay;
    adManager->exitADPlay();
    adManager.reset();
    wAdView->isHidden = !isAdInView;                    // its last picture leaves with the page
    stopAskingOverCellular();
    videoPlayer->stop();
    videoPlayer.reset();
    endStatisticData(false);
    DLNAManager::sharedManager().removeDelegate(this);
    SourceStatisticsConn::sharedInstance().reSetAutoPlayPar();
}

void VODView::setFullScreen(bool full)
{
    wVideoView->setFullScreen(full);
    wAdView->setFullScreen(full);
}

bool VODView::isNetConnected() const { return RIVONetworkManager::shareInstance()->isReachable(); }

QString VODView::logText() const
{
    return QStringLiteral("VideoId:%1,VideoName:%2,CurrentTime:%3")
        .arg(videoID(), text(m_video->videoName)).arg(qint64(wVideoView->currentTime));
}

#include "moc_VODView.cpp"
