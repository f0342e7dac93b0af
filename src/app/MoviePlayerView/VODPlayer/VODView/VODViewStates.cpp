#include "MoviePlayerView/VODPlayer/VODView/VODView.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "platform/Clock.h"
#include "platform/Log.h"
#include "platform/UserDefaults.h"

// What the player's states mean for the reports of a play.

using Player = KXVideoPlayer;

void VODView::videoPlayerWillChangeStateTo(KXVideoPlayer *player, const TrackPtr &, int newState)
{
    m_playerState = newState;
    const auto record = [this](auto... change) {
        if (m_orvoStatisticsData)
            m_orvoStatisticsData->stateChangedTo(change...);
    };
    switch (newState) {
    case Player::ContentLoading:
        record(OrvoStatisticsData::Loading, 0);
        m_bufferTime = Clock::now();
        break;
    case Player::ContentPlaying:
        if (player->state() != Player::PlayerDismissed)
            playingBegins();
        break;
    case Player::ContentPaused:
        if (position() < int(vodTrack->totalVideoDuration)) {
            LogInfo("PauseVideoCallback|", logText());
            record(OrvoStatisticsData::Paused, position());
        }
        break;
    case Player::PlayerSuspend:
        if (vodTrack->totalVideoDuration <= 0 || vodTrack->currentVideoDuration / vodTrack->totalVideoDuration < 0.99) {
            LogInfo("SuspendVideoCallback|", logText());
            record(OrvoStatisticsData::BufferStart, position(), QStringLiteral("cause=2"));
            ++m_bufferCount;
            bufferingBegins(newState);
            if (m_bufferCount == 1)
                postPlayCaton("0", {}, milliseconds());
        }
        break;
    case Player::PlayerSeeking:
        LogInfo("SeekTimeCallback|", logText());
        record(OrvoStatisticsData::Sought, position(), int(m_seekToTime), QString(""));
        record(OrvoStatisticsData::BufferStart, position(), QStringLiteral("cause=3"));
        bufferingBegins(newState);
        break;
    case Player::PlayerDismissed:
        removeVideoPlusPlusView();
        break;
    }
    const QString name = Player::playerStateDescription(newState);
    LogDebug("", "NewState:" + name);
    LogInfo("PlayerChangeStateToState|", name);
}

void VODView::playingBegins()
{
    if (isEndFisrtPlay) {
        const bool isDefinitionNew = std::exchange(vodTrack->isChangeDefineStatistics, false);
        if (isDefinitionNew || vodTrack->isChangeUrl)
            postStreamQuality();
        if (isDefinitionNew)
            LogInfo("ChangeDefineFirstPlay|", logText());
    } else {
        LogInfo("FirstPlay|", logText() + ",Network:" + RIVONetworkManager::currentReachabilityStatus());
        isEndFisrtPlay = true;
        vodTrack->isPostVV = true;
        if (m_orvoStatisticsData)
            m_orvoStatisticsData->stateChangedTo(OrvoStatisticsData::FirstPlay, 0);
        QVariantMap source;                             // what led to this film
        for (const char *key : {"SearchVv", "aplaysUri", "schemasUri"})
            if (source.isEmpty())
                source = UserDefaults::value(key).toMap();
        aplayToStatusticsWithDic(source);
        vodTrack->isChangeDefineStatistics = false;
        showVipSkipAd();
    }
    vodTrack->isChangeUrl = false;
}

void VODView::bufferingBegins(int state)
{
    LogInfo("BufferStartCallback|", QStringLiteral("%1,State:%2").arg(logText()).arg(state));
    countBufferTime();
    m_bufferTime = Clock::now();
}

void VODView::videoPlayerDidChangeStateFrom(KXVideoPlayer *, const TrackPtr &, int oldState)
{
    const auto record = [this](int state) {
        if (m_orvoStatisticsData)
            m_orvoStatisticsData->stateChangedTo(state, position());
    };
    switch (oldState) {
    case Player::ContentLoading:
        if (m_playerState != Player::ContentPlaying && m_playerState != Player::ContentPaused)
            break;                                      // left, failed or begun anew: nothing was loaded
        if (!std::exchange(m_isEndLoadingSucessfully, true)) {
            LogInfo("Prepared|", logText());
            postStreamQuality();
            OrvoStatisticsConn::buildPlayEventWithAct("cdn", "success", 1);
            vodTrack->isChangeUrl = false;
            vodTrack->cdnTimeConsume = 0;
        }
        vodTrack->clearCDNList();
        bufferEndWithType(AfterLoad, int(vodTrack->lastDurationWatchedInSeconds()));
        break;
    case Player::ContentPaused:
        if (position() >= 1) {
            record(OrvoStatisticsData::Resumed);
            LogInfo("ResumeCallback|", logText());
        }
        break;
    case Player::PlayerSuspend:
    case Player::PlayerSeeking:
        record(OrvoStatisticsData::BufferEnd);
        LogInfo("BufferEndCallback|", QStringLiteral("%1,State:%2").arg(logText()).arg(oldState));
        bufferEndWithType(oldState == Player::PlayerSuspend ? AfterStall : AfterSeek, int(wVideoView->currentTime));
        break;
    }
    const QString name = Player::playerStateDescription(oldState);
    LogDebug("", "Fromtate:" + name);
    LogInfo("PlayerChangeStateFromState|", name);
}
