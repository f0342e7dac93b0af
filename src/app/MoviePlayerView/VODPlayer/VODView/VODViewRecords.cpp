#include "MoviePlayerView/VODPlayer/VODView/VODView.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "ZoderiAnthologyPolicy/ZoderiAnthologyPolicy.h"
#include "platform/Clock.h"
#include "platform/Log.h"
#include "platform/UserDefaults.h"

// The end of a play: its last reports, and what the choice of the next episode remembers of it.

void VODView::storePlayRecordToDB(bool havePlayed)
{
    const auto config = ZoderiAnthologyConfig::sharedConfig();
    bool &isFormal = OrvoPlayerUtils::shareInstance().isFormal;
    const QString videoId = text(m_video->videoId);
    if (!flag(config->status) || !flag(config->record) || !isFormal || videoId.isEmpty() || videoId == "0" || m_apSelectIndex < 0)
        return;
    PlayVideoInfoModel play;
    play.currentAntholoyEnded = int(vodTrack->isPlayedToEnd());
    play.videoId = videoId;
    play.videoName = text(m_video->videoName);
    play.cid = text(m_video->collectionId);
    play.rootId = text(m_video->rootid);
    play.havePlayed = int(havePlayed);
    play.picUrl = text(m_video->imageUrl);
    play.playPosition = vodTrack->currentVideoDuration;
    play.timestamp = qint64(Clock::now());
    play.anthologyIndex = m_apSelectIndex;
    play.currentAnthologyVideoId = videoId;
    play.nextAnthologyVideoId = m_apNextVideoId.isNull() ? QVariant() : m_apNextVideoId;
    play.duration = vodTrack->totalVideoDuration;
    ZoderiAnthologyPolicy::sharedModel().storeVideoPlayRecord(play);
    isFormal = false;                                   // until another episode is chosen
}

void VODView::endPlay()
{
    const bool havePlayed = std::exchange(m_hadPlayed, false) || isEndFisrtPlay;
    storePlayRecordToDB(havePlayed);
    m_isEndLoadingSucessfully = false;
    if (vodTrack->isPostVV) {
        if (!vodTrack->isPostError)
            postPlayCaton("3", {}, milliseconds());
        heartbeat(2);
    }
    if (!havePlayed)
        vodTrack->routerTimeConsume = vodTrack->cdnTimeConsume = 0;
    if (holds.isHeldFor(Holds::Ads)) {
        QString reason = "out";
        for (const char *key : {"ADOUT", "ADOUTSTATISTICS"})
            if (const QVariant noted = UserDefaults::value(key); isPresent(noted))
                reason = text(noted);
        OrvoStatisticsConn::buildPlayEventWithAct("adout", reason, 1);
    }
    UserDefaults::remove("ADOUT");
    UserDefaults::remove("ADOUTSTATISTICS");
    UserDefaults::synchronize();
    m_bufferHeartbeat = m_bufferCount = m_heartbeat = 0;
    m_heartbeatStatistics.idx = m_bufferEndStatistics.idx = 0;
    LogInfo("", "-------------end--------------");
}
