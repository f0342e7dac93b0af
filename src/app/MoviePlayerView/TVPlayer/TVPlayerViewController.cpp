#include "MoviePlayerView/TVPlayer/TVPlayerViewController.h"
#include "BaseKit/FailureRecord.h"
#include "MainView/MainViewController.h"
#include "MoviePlayerView/Widgets/Hosts/PlayReports.h"
#include "NetworkModel/CDNApi.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "OrvoPlayer/OrvoPlayer.h"
#include "ServiceApi/ApplicationConfig.h"
#include "StatisticsModel/KXStatisticsGUID.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "platform/Log.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"

enum { FirstPlayOnCellular = 1001 };                    // an alert's tag

void TVPlayerViewController::open(const std::shared_ptr<TemplateData> &card)
{
    if (MainViewController::singleton()->playerPage())
        return;
    auto *page = new TVPlayerViewController;
    page->setTemplateData(card);
    MainViewController::singleton()->presentMoviePlayer(page);
}

TVPlayerViewController::TVPlayerViewController(QObject *parent) : BasePlayerViewController(parent)
{
    picture = tvPlayerView;
    tvPlayerView->delegate = this;
    kxplayer.setDelegate(this);
    for (const Holds *one : {&holds, &OrvoPlayerUtils::players()}) {
        connect(one, &Holds::held, this, [this] { kxplayer.stop(); });
        connect(one, &Holds::released, this, &TVPlayerViewController::openStream);
    }
}

TVPlayerViewController::~TVPlayerViewController()
{
    if (m_wasShown)
        OrvoStatisticsConn::comeBackFromPage("44");
}

void TVPlayerViewController::viewDidLoad()
{
    BasePlayerViewController::viewDidLoad();
    m_wasShown = true;
    ApplicationConfig::singleton().playStatus = 4;
    SourceStatisticsConn::sharedInstance().setFromPageSourceWithDic(OrvoStatisticsConn::getFromPage());
    tvPlayerView->initLoadingView();                    // the page slides in with it
    setBackButton([this] { clickBack(); });             // the controls draw it; a key taps it, too
}

// The stream

void TVPlayerViewController::setTemplateData(std::shared_ptr<const TemplateData> card)
{
    m_templateData = std::move(card);
    tvPlayerView->setTitle(text(m_templateData->name));
    askForStream();
}

OperationPtr TVPlayerViewController::sourceCall() const
{
    constexpr int television = 2;
    return PhoneAncLiveUrlOperation::getTVLiveUrlById(integer(m_templateData->videoId), television);
}

void TVPlayerViewController::askForStream()
{
    m_currentTrack.reset();
    m_refusal.clear();
    DelayedCalls::cancel(this);
    m_again.drop();
    // A failed or refused request still gets its attempt, with what there is.
    const auto answered = [=, this](const std::shared_ptr<JsonData> &reply) {
        if (reply)
            m_liveCheckObject = record<PhoneLiveUrlObject>(reply->data);
        DelayedCalls::after(0, this, "play", [this] { playIfAllowed(); });
    };
    m_sourceRequest.ask(sourceCall(), [=, this](const auto &reply) {
        answered(reply);
        if (!m_liveCheckObject || m_liveCheckObject->videoSources.count() == 0)
            PlayReports::reportMissingSources();
    }, [=, this](const NoAnswer &why) {
        m_refusal = why.message;
        answered(why.refusal);
    }, [this] { askQuietly(); });
    m_isEndLoadingSucessfully = false;
    m_orvoStatisticsData.emplace();
    m_orvoStatisticsData->stateChangedTo(OrvoStatisticsData::Opened, 0);
    m_orvoStatisticsData->suuid = KXStatisticsGUID::sharedGUID()->getUUID();
}

void TVPlayerViewController::playIfAllowed()
{
    const bool isRefused = !passReviewStateProcess(m_liveCheckObject && integer(m_liveCheckObject->reviewState) != 0);
    const bool isFree = nonWifiPlayEnable() || !RIVONetworkManager::shareInstance()->isReachable();
    dismissAlert();
    m_currentTrack.reset();
    holds.set(Holds::Network, isRefused || !isFree);
    if (isRefused)
        showWifiOnlyAlert();
    else if (!isFree)
        showContinueAlert(FirstPlayOnCellular);
    m_isEndless = false;
    m_currentTrack = std::make_shared<TVPlayerVTrack>(m_templateData, m_liveCheckObject);
    openStream();
}

void TVPlayerViewController::openStream()
{
    if (m_currentTrack && mayPlay() && !m_isDismissed)
        kxplayer.loadVideoWithTrack(m_currentTrack);
}

// The message stays until there is an answer.
void TVPlayerViewController::askQuietly()
{
    if (!mayPlay())
        return m_again.leaveWord([this] { askQuietly(); });
    m_sourceRequest.ask(sourceCall(), [this](const auto &) { tryAgain(); }, [this](const NoAnswer &why) {
        if (why.isRefused())
            tryAgain();
    }, [this] { askQuietly(); });
}

void TVPlayerViewController::handleErrorCodeCustomMessage(int code, const TrackPtr &track, const QString &message)
{
    const QString name = text(m_templateData->name), number = QString::number(code), reason = message;
    LogDebug("", QStringLiteral("handleErrorCode:%1,VideoName:%2,%3").arg(reason, name, number));
    if (code != PlayerFailure::NoPlayer)
        publishRecordNotification(PlayerFailure::recordNumber(code),
                                  QStringLiteral("Type:TV____ErrorCode:%1____ErrorMessage:%2____TVName:%3").arg(number, reason, name),
                                  false);
    giveUp((m_refusal.isEmpty() ? "视频源异常" : m_refusal) + "，点我重试～");
    if (static_cast<const TVPlayerVTrack &>(*track).liveObject()->videoSources.count() > 0)     // else the source was the trouble
        m_again.leaveWord([this] { askQuietly(); });
}

void TVPlayerViewController::giveUp(const QString &message)
{
    kxplayer.stop();
    tvPlayerView->showFailure(message, [this] { tryAgain(); });
}

void TVPlayerViewController::showEnd() { giveUp("直播已结束，点我重试～"); }

void TVPlayerViewController::tryAgain()
{
    endStatisticData(false);
    tvPlayerView->initLoadingView();
    askForStream();
}

// The viewer

void TVPlayerViewController::controlEvent(int code)
{
    LogVerbose("", QStringLiteral("TV Click %1").arg(code));
    switch (code) {
    case PlayerVideoView::Play: return kxplayer.play();
    case PlayerVideoView::Pause: return kxplayer.pause();
    case PlayerVideoView::Back: return clickBack();
    }
}

void TVPlayerViewController::MoviePlayerViewClickEvent(qint64 event)
{
    if (event == 0)
        clickBack();
}

void TVPlayerViewController::otherButtonClickedOnAlertView(AlertView *answered)
{
    playOverCellular = true;
    answered->tag == NetworkChanged ? askForStream() : holds.set(Holds::Network, false);
}

void TVPlayerViewController::clickBack()
{
    if (m_isDismissed)
        return;
    clean();
    MainViewController::singleton()->dissmissMoviePlayer(this);
}

void TVPlayerViewController::clean()
{
    if (std::exchange(m_isDismissed, true))
        return;
    endStatisticData(false);
    m_sourceRequest.cancel();
    m_again.cancel();
    DelayedCalls::cancel(this);
    removeObservers();
    dismissAlert();
    kxplayer.stop();
}

// The application and the network

void TVPlayerViewController::EnterBackground()
{
    holds.set(Holds::Background, true);
    endStatisticData(true);
}

void TVPlayerViewController::EnterForeground()
{
    playOverCellular = false;
    if (m_currentTrack)
        playIfAllowed();
    holds.set(Holds::Background, false);
}

void TVPlayerViewController::observeNetworkChanged()
{
    if (holds.isHeldFor(Holds::Background) || !RIVONetworkManager::shareInstance()->isReachable())
        return;
    playOverCellular = false;
    if (!nonWifiPlayEnable()) {
        m_sourceRequest.cancel();                       // what is under way was for another network
        DelayedCalls::cancel(this);
        holds.set(Holds::Network, true);
        showContinueAlert(NetworkChanged);
    } else if (!kxplayer.isPlayingVideo()) {
        askForStream();
    }
}

// Reports

void TVPlayerViewController::videoPlayerWillChangeStateTo(KXVideoPlayer *, const TrackPtr &track, int newState)
{
    m_playerState = newState;
    if (newState == KXVideoPlayer::ContentPlaying) {
        const bool isEndless = track->totalVideoDuration <= 0;
        if (m_isEndless && !isEndless)
            return showEnd();
        m_isEndless = isEndless;
        m_sourceRequest.cancel();                       // the trouble is over
        m_again.cancel();
    }
    if (!m_orvoStatisticsData)
        return;
    if (newState == KXVideoPlayer::ContentLoading)
        m_orvoStatisticsData->stateChangedTo(OrvoStatisticsData::Loading, 0);
    else if (newState == KXVideoPlayer::PlayerSuspend)
        m_orvoStatisticsData->stateChangedTo(OrvoStatisticsData::BufferStart, position(), QStringLiteral("cause=2"));
    else if (newState == KXVideoPlayer::ContentPlaying && !std::exchange(m_isEndFisrtPlay, true))
        postAplay();
}

void TVPlayerViewController::videoPlayerDidChangeStateFrom(KXVideoPlayer *, const TrackPtr &, int oldState)
{
    if (!m_orvoStatisticsData)
        return;
    if (oldState == KXVideoPlayer::PlayerSuspend)
        m_orvoStatisticsData->stateChangedTo(OrvoStatisticsData::BufferEnd, position());
    else if (PlayReports::isLoaded(oldState, m_playerState) && !std::exchange(m_isEndLoadingSucessfully, true))
        m_orvoStatisticsData->stateChangedTo(OrvoStatisticsData::FirstPlay, 0);
}

// `keep`: the play may go on afterwards.
void TVPlayerViewController::endStatisticData(bool keep)
{
    if (!m_orvoStatisticsData)
        return;
    OrvoStatisticsData &play = *m_orvoStatisticsData;
    play.stateChangedTo(OrvoStatisticsData::Stopped, position());
    play.bid = "2.1.1";
    play.url = text(m_templateData->playUrl);
    play.cdnip = CDNApi::getCDNIP(text(m_templateData->playUrl));
    play.pt = "1";
    play.lid = m_templateData->name;
    play.pver = OrvoPlayer::currentVersion();
    OrvoStatisticsConn::builVideoDemand(play, {}, 0);
    if (!keep)
        m_orvoStatisticsData.reset();
}

OrvoStatisticsData TVPlayerViewController::reportOfPlay(const char *act) const
{
    OrvoStatisticsData report;
    report.bid = "2.1.1";
    report.act = act;
    report.pver = OrvoPlayer::currentVersion();
    report.ap = report.pt = "1";
    report.suuid = m_orvoStatisticsData->suuid;
    return report;
}

void TVPlayerViewController::heartbeat()
{
    const QString playUrl = text(m_templateData->playUrl);
    if (playUrl.isEmpty() || !m_orvoStatisticsData)
        return;
    OrvoStatisticsData report = reportOfPlay("heartbeat");
    report.cdnip = CDNApi::getCDNIP(playUrl);
    report.lid = m_templateData->name;
    report.idx = ++m_heartbeatIdx;
    OrvoStatisticsConn::builHeartbeat(report, {}, 0);
}

void TVPlayerViewController::postAplay() const
{
    const QVariantMap from = SourceStatisticsConn::sharedInstance().getFromPageSource();
    OrvoStatisticsData report = reportOfPlay("aplay");
    report.def = "2";
    report.fpn = from["fromPageNumber"];
    report.fpid = from["fromPageId"];
    OrvoStatisticsConn::builHeartbeat(report, {}, 0);
}

#include "moc_TVPlayerViewController.cpp"
