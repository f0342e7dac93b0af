#include "MoviePlayerView/Widgets/Live/LiveHostView.h"
#include "NetworkModel/CDNApi.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "OrvoPlayer/OrvoPlayer.h"
#include "StatisticsModel/KXStatisticsGUID.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "platform/Log.h"
#include "platform/UserDefaults.h"

// What the collectors hear of a live play.

QString LiveHostView::sourceText() const
{
    return QStringLiteral("sourceId:%1,VideoName:%2")
        .arg(text(videoTrack->currentVideoSource()->sourceId), text(videoTrack->liveObject()->name));
}

void LiveHostView::postPlayCaton(const char *type)
{
    dataReport->postPlayCatonWithType(type);
    dataReport->resetCatonReport();
}

void LiveHostView::postPlayQuality(const PlayReports::Quality &step)
{
    if (step.isOpening())
        m_firstCdnType = isPostError ? 2 : 0;
    PlayReports::postPlayQuality(step, "1", {}, QString::number(step.isOpening() ? m_firstCdnType : videoTrack->cdnType),
                                 videoTrack->defineType());
}

// The record of a play

void LiveHostView::addStatisticData()
{
    if (m_orvoStatisticsData && !isEndFisrtPlay && !isPostError)
        postPlayCaton("3");
    endStatisticData(false);
    logOpening(QStringLiteral("videoId:%1,Url:%2,net:%3").arg(videoID(), m_sourceRequest.operation()->key,
                                                              RIVONetworkManager::currentReachabilityStatus()));
    m_orvoStatisticsData.emplace();
    m_orvoStatisticsData->stateChangedTo(OrvoStatisticsData::Opened, 0);
    m_orvoStatisticsData->suuid = KXStatisticsGUID::sharedGUID()->getUUID();
    m_orvoStatisticsData->vid = reportedVideoId();      // it may be another one by the time this play is closed
}

void LiveHostView::fill(OrvoStatisticsData &report) const
{
    const auto source = videoTrack->currentVideoSource();
    report.bid = "2.1.1.1";
    report.pt = "4";
    report.pver = OrvoPlayer::currentVersion();
    report.lid = QString::number(integer(source->sourceId));
    report.def = text(source->definition);
    report.cdnip = CDNApi::getCDNIP(videoTrack->currentVideoUrl());
}

// `keep`: the play goes on afterwards.
void LiveHostView::endStatisticData(bool keep)
{
    if (!m_orvoStatisticsData)
        return;
    OrvoStatisticsData &play = *m_orvoStatisticsData;
    play.stateChangedTo(OrvoStatisticsData::Stopped, int(videoTrack->currentVideoDuration));
    fill(play);
    play.url = text(videoTrack->currentVideoSource()->url);
    play.purl = videoTrack->currentVideoUrl();
    if (!keep || play.playDataArray.size() >= 3)
        OrvoStatisticsConn::builVideoDemand(play, {}, 1);
    if (keep)
        return;
    m_orvoStatisticsData.reset();
    m_isEndLoadingSucessfully = false;
    endPlay();
}

void LiveHostView::logEnd(const QString &line) { LogInfo("", line); }

void LiveHostView::endPlay()
{
    if (isEndFisrtPlay && !isPostError)
        postPlayCaton("3");
    logEnd("-------------end--------------");
    dataReport->resetCatonReport();
}

void LiveHostView::statisticWithPlayAct(bool isAplay)
{
    if (videoTrack->streamURL.isEmpty())
        return;
    const QVariantMap from = SourceStatisticsConn::sharedInstance().getFromPageSource();
    OrvoStatisticsData report;
    fill(report);
    report.vid = reportedVideoId();
    report.act = isAplay ? "aplay" : "heartbeat";
    report.idx = isAplay ? 0 : ++m_heartbeatIdx;
    report.ap = isAplay ? "1" : "";
    report.ch = "appstore";
    report.suuid = m_orvoStatisticsData ? m_orvoStatisticsData->suuid : QVariant();
    report.fpn = from["fromPageNumber"];
    report.fpid = from["fromPageId"];
    QVariantMap link;                                   // that led here
    if (isAplay) {
        link = UserDefaults::value(isPresent(UserDefaults::value("aplaysUri")) ? "aplaysUri" : "schemasUri").toMap();
        LogInfo("APlay|", sourceText());
    }
    OrvoStatisticsConn::builHeartbeat(report, link, 1);
}

// The player's states

void LiveHostView::videoPlayerWillChangeStateTo(KXVideoPlayer *, const TrackPtr &, int newState)
{
    m_playerState = newState;
    const int position = int(videoTrack->currentVideoDuration);
    const auto record = [this](auto... change) {
        if (m_orvoStatisticsData)
            m_orvoStatisticsData->stateChangedTo(change...);
    };
    switch (newState) {
    case KXVideoPlayer::ContentLoading:
        record(OrvoStatisticsData::Loading, 0);
        initVideoPlusPlusModule(true);                  // it goes with the stream, and comes with the next one
        break;
    case KXVideoPlayer::ContentPlaying:
        if (m_isEndless && videoTrack->totalVideoDuration > 0)
            return showEnd();
        m_isEndless = videoTrack->totalVideoDuration <= 0;
        playingBegins();
        break;
    case KXVideoPlayer::ContentPaused:
        record(OrvoStatisticsData::Paused, position);
        break;
    case KXVideoPlayer::PlayerSuspend:
        record(OrvoStatisticsData::BufferStart, position, QStringLiteral("cause=2"));
        dataReport->bufferCountIncrement();
        break;
    case KXVideoPlayer::PlayerDismissed:
        removeVideoPlusPlusView();
        break;
    }
    LogInfo("PlayerChangeStateToState|", logText() + ",toState:" + KXVideoPlayer::playerStateDescription(newState));
}

void LiveHostView::playingBegins()
{
    videoTrack->resetRetryCount();
    const bool isFirst = !std::exchange(isEndFisrtPlay, true);
    const bool isNewDefinition = std::exchange(videoTrack->isChangeDefineStatistics, false);
    const bool isNewAddress = std::exchange(videoTrack->isChangeUrl, false);
    if (isFirst) {
        videoTrack->isPostVV = true;
        statisticWithPlayAct(true);
    }
    if (isFirst || isNewDefinition || isNewAddress) {
        postPlayQuality({"3", "0", videoTrack->currentVideoUrl(), {}, {}});
        postPlayCaton("1");
    }
}

void LiveHostView::videoPlayerDidChangeStateFrom(KXVideoPlayer *, const TrackPtr &, int oldState)
{
    LogInfo("PlayerChangeStateFromState|", logText() + ",toState:" + KXVideoPlayer::playerStateDescription(oldState));
    if (!m_orvoStatisticsData)
        return;
    if (PlayReports::isLoaded(oldState, m_playerState) && !std::exchange(m_isEndLoadingSucessfully, true)) {
        m_orvoStatisticsData->stateChangedTo(OrvoStatisticsData::FirstPlay, 0);
        statisticWithPlayAct(false);
    } else if (oldState == KXVideoPlayer::PlayerSuspend) {
        m_orvoStatisticsData->stateChangedTo(OrvoStatisticsData::BufferEnd, int(videoTrack->currentVideoDuration));
    }
}

void LiveHostView::videoPlayerDidPlayFrame(KXVideoPlayer *, const TrackPtr &, double, double)
{
    videoTrack->didPlaySecond();
    if (m_heartbeat++ == 300) {
        statisticWithPlayAct(false);
        m_heartbeat = 0;
        m_again.cancel();                               // only now: a stream that has ended may begin again and again
    }
}

// The way to a purchase

void LiveHostView::postAuditBxrWithVideoId(const QString &sourceId)
{
    AuditBxrStatisticsData audit;
    audit.lcid = sourceId;
    audit.pt = "4";
    audit.pagename = "MH";
    audit.act = "vip";
    complete(audit);
    audit.postAsEntrance({{"sovid", ""}, {"videoid", reportedVideoId()}, {"cid", ""}, {"plid", ""}, {"lcid", sourceId}});
}
