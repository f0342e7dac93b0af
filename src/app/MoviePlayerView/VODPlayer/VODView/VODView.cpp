#include "MoviePlayerView/VODPlayer/VODView/VODView.h"
#include "NetworkModel/CDNApi.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "platform/Log.h"
#include "platform/NotificationCenter.h"

VODView::VODView(VODPlayerView *videoView, KXADView *adView, QObject *parent)
    : SourcePlayerView(videoView, adView, parent), wVideoView(videoView), wAdView(adView)
{
    KXVideoPlayer::setLoadingTimeOutTime(CDNApi::getPlayerTimeout());
    standUpright();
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
    on("VODDownloadOpenVipNotification", [this](const Notification &) { downloadButtonOpenVip(); });
    on("Notification_HasNextVideo", [this](const Notification &next) { receiveNextVideoInfo(next.object); });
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
    endOpenings();
    const bool isAdInView = adManager->isADPlaying || adManager->isMidADPlay;
    adManager->exitADPlay();
    adManager.reset();
    wAdView->isHidden = !isAdInView;                    // its last picture leaves with the page
    stopAskingOverCellular();
    closeFilm();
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

void VODView::didReceiveRotateNotif(bool isPortrait)
{
    SourcePlayerView::didReceiveRotateNotif(isPortrait);
    NotificationCenter::post(isPortrait ? "notify_orientation_Portrait" : "notify_orientation_Landscape");
}

QString VODView::logText() const
{
    return QStringLiteral("VideoId:%1,VideoName:%2,CurrentTime:%3")
        .arg(videoID(), text(m_video->videoName)).arg(qint64(wVideoView->currentTime));
}

#include "moc_VODView.cpp"
