#include "MoviePlayerView/OfflinePlayer/OfflinePlayerViewController.h"
#include "BaseKit/FailureRecord.h"
#include "BaseKit/FilePathHelper.h"
#include "DownloadModel/DownloadLists.h"
#include "MoviePlayerView/OfflinePlayer/OfflineVideoTrack.h"
#include "OrvoPlayer/OrvoPlayer.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "StatisticsModel/StatisticsConfig.h"
#include "UIHelpper/Alerts/Toast.h"
#include "platform/Log.h"
#include "platform/Surroundings.h"

static bool isPlayableDownload(const FileModelPtr &record)
{
    return record && !flag(record->error) && FilePathHelper::isExistFile(text(record->targetPath));
}

static void sayIsDamaged(QObject *view, const FileModel &record)
{
    showToastWithMessage(view, record.shortName() + " 下载错误，请重新下载。");
}

OfflinePlayerViewController *OfflinePlayerViewController::open(BaseViewController *presenter, const FileModelPtr &record,
                                                               const QStringList &keys)
{
    if (!record || presenter->presentedViewController())
        return nullptr;
    if (!isPlayableDownload(record)) {
        record->changed();                              // its file may be gone, and may come back with its disk
        sayIsDamaged(presenter, *record);
        return nullptr;
    }
    auto *const page = new OfflinePlayerViewController;
    page->setFileModel(record);
    page->setCollectionIndexArray(keys);
    presenter->presentViewController(page, false);
    return page;
}

OfflinePlayerViewController::OfflinePlayerViewController(QObject *parent) : BaseViewController(parent)
{
    playerView->delegate = this;
    kxplayer->setDelegate(this);
    setBackButton([this] { clickBack(); });             // no bar shows it: it is the escape key's
    NotificationCenter::observe(this, didBecomeActiveNotification, [this](const Notification &) { BecomeActive(); });
    NotificationCenter::observe(this, didEnterBackgroundNotification, [this](const Notification &) { EnterBackground(); });
    for (const QString &name : {willResignActiveNotification, didEnterBackgroundNotification, willEnterForegroundNotification})
        NotificationCenter::observe(this, name, [](const Notification &notice) { LogVerbose("", notice.name); });
}

void OfflinePlayerViewController::setFileModel(const FileModelPtr &record)
{
    SourceStatisticsConn::sharedInstance().setFromPageSourceWithDic(OrvoStatisticsConn::getFromPage());
    m_isEndFisrtPlay = false;
    m_fileModel = record;
    record->dotShowed = true;
    kxplayer->loadVideoWithTrack(std::make_shared<OfflineVideoTrack>(record));
}

void OfflinePlayerViewController::clickBack()
{
    kxplayer->stop();
    dismissViewController();
}

void OfflinePlayerViewController::controlEvent(int code)
{
    if (code == PlayerVideoView::Play)
        kxplayer->isExistPlayer() ? kxplayer->play() : kxplayer->reloadCurrentVideoTrack();
    else if (code == PlayerVideoView::Pause)
        kxplayer->pause();
    else if (code == PlayerVideoView::Back)
        clickBack();
}

void OfflinePlayerViewController::seekTime(double seconds)
{
    if (kxplayer->isExistPlayer() || playerView->duration <= 0)
        return kxplayer->seekTime(seconds);
    kxplayer->track()->soughtTime = seconds;            // it broke off: there it is tried again
    kxplayer->reloadCurrentVideoTrack();
}

void OfflinePlayerViewController::videoPlayerDidControlByEvent(KXVideoPlayer *, int event)
{
    if (event == PlayerVideoView::Back)
        clickBack();
}

void OfflinePlayerViewController::MoviePlayerViewClickEvent(int tag)
{
    if (tag == BaseControlView::SmallBack)
        clickBack();
}

// Nothing is heard in the background.
void OfflinePlayerViewController::EnterBackground()
{
    m_isInterrupted = kxplayer->state() != KXVideoPlayer::ContentPaused;
    kxplayer->pause();
}

// The output needs a push after an interruption.
void OfflinePlayerViewController::BecomeActive()
{
    if (!std::exchange(m_isInterrupted, false) && !kxplayer->isPlayingVideo())
        return;
    kxplayer->pause();
    kxplayer->play();
}

bool OfflinePlayerViewController::shouldVideoPlayerChangeStateTo(KXVideoPlayer *, int state)
{
    if (state == KXVideoPlayer::ContentPlaying && Surroundings::phone().state() == Surroundings::Background)
        return false;                                   // it was still loading
    m_hasPlayed |= state == KXVideoPlayer::ContentPlaying;
    if (state == KXVideoPlayer::ContentPlaying && !std::exchange(m_isEndFisrtPlay, true))
        aplayToStatustics();
    return true;
}

bool OfflinePlayerViewController::playNext()
{
    const qsizetype playIndex = m_collectionIndexArray.indexOf(m_fileModel->key());
    if (playIndex < 0)
        return false;
    for (const QString &key : m_collectionIndexArray.mid(playIndex + 1))
        if (const FileModelPtr next = FinishList::singleton().objectAtKey(key); isPlayableDownload(next)) {
            setFileModel(next);
            return true;
        }
    return false;
}

void OfflinePlayerViewController::videoPlayerDidPlayToEnd(KXVideoPlayer *, const TrackPtr &)
{
    if (!playNext())
        clickBack();
}

void OfflinePlayerViewController::handleErrorCodeCustomMessage(int code, const TrackPtr &track, const QString &message)
{
    FileModel &record = *std::static_pointer_cast<OfflineVideoTrack>(track)->fileModel;
    const bool isNoFilm = PlayerFailure::isUnplayable(code);
    if (isNoFilm) {
        record.error = true;
        FinishList::singleton().save();
    }
    sayIsDamaged(this, record);
    publishRecordNotification(PlayerFailure::recordNumber(code, true),
                              QStringLiteral("Type:Offline____ErrorCode:%1____ErrorMessage:%2____OfflineName:%3____defineType:%4")
                                  .arg(QString::number(code), message, text(record.fileName), QString::number(integer(record.fileDefine))),
                              false);
    if (!isNoFilm && playerView->duration <= 0 && track->lastDurationWatchedInSeconds() > 0) {
        track->setLastDurationWatchedInSeconds(0);      // that place may be all that is lost
        return kxplayer->reloadCurrentVideoTrack();
    }
    if (!m_hasPlayed || !playNext())                    // what the viewer has chosen isn't passed over
        playerView->layer->setControlViewHide(false, BaseControlView::AtOnce); // no tap would bring the back button now
}

void OfflinePlayerViewController::aplayToStatustics()
{
    OrvoStatisticsData &play = m_orvoStatisticsData;
    play.plid = play.cid = QStringLiteral("");
    play.def = play.ap = "1";
    play.act = "aplay";
    play.pt = "3";
    play.url = play.purl = m_fileModel->fileURL;
    play.vid = m_fileModel->fileID;
    play.pver = OrvoPlayer::currentVersion();
    const QVariantMap fromPage = SourceStatisticsConn::sharedInstance().getFromPageSource();
    play.fpn = fromPage["fromPageNumber"];
    play.fpid = fromPage["fromPageId"];
    play.bid = flag(StatisticsConfig::sharedConfig()->useLocalDB) ? "2.1.1.3" : "2.1.1";
    play.stateChangedTo(KXVideoPlayer::ContentPlaying, 0);
    OrvoStatisticsConn::buildVideoDemandWithData(play);
}

#include "moc_OfflinePlayerViewController.cpp"
