#include "BaseKit/FailureRecord.h"
#include "MoviePlayerView/Widgets/Live/LiveHostView.h"
#include "platform/Log.h"
#include "platform/RunLoop.h"

// A stream that stops by itself is loaded again a second later, as long as its track has something left to try.

static const QByteArray liveReconnectAction = "delayReconnectCDN";

void LiveHostView::reconnectSoon()
{
    cancelReconnection();
    DelayedCalls::after(1, this, liveReconnectAction, [this] { reloadFromScratch(); });
}

void LiveHostView::cancelReconnection() { DelayedCalls::cancel(this, liveReconnectAction); }

// An address that fails is reported once, and only when it has had its second chance.
bool LiveHostView::isFirstFailureOfAddress()
{
    return videoTrack->retryPlayNum == 1 && !videoTrack->streamURL.isEmpty() && std::exchange(videoTrack->isChangeUrl, false);
}

void LiveHostView::reportBrokenPlay(const QString &code, const QString &reason)
{
    dataReport->postPlayCatonWithType("2", code, "es=" + reason);
    dataReport->resetCatonReport();
    setPostError(true);
}

void LiveHostView::videoPlayerNotifyTimeOut(KXVideoPlayer *player, const TrackPtr &, int kind)
{
    player->stop();
    if (m_isDismissed)
        return;
    LogError("PlayTimeOut|", QStringLiteral("%1,TimeOuttype:%2").arg(logText()).arg(kind));
    if (kind != KXVideoPlayer::LoadingTimeOut) {
        showTrouble(kind, streamTrouble);
        return reportBrokenPlay("9.0.-1001", "timeout");
    }
    const bool isLast = !canReconnect();
    if (isLast || isFirstFailureOfAddress())
        postPlayQuality({"3", "-1", videoTrack->currentVideoUrl(), "303000", {}, isLast ? "1" : "0"});
    if (!isLast)
        return reconnectSoon();
    videoTrack->resetRetryCount();
    showTrouble(0, "抱歉！视频加载未能成功，点我重试～");
}

void LiveHostView::handleErrorCodeError(int code, const TrackPtr &, const Error &error)
{
    const QString description = error.description, name = text(videoTrack->liveObject()->name);
    const QString number = QString::number(code);
    LogDebug("", QStringLiteral("handleErrorCode:%1,info:%2").arg(number, description));
    LogDebug("", QStringLiteral("handleErrorCode:%1,VideoName:%2,%3").arg(description, name, number));
    LogError("PlayerError|", QStringLiteral("%1,errorCode:%2,CustomMessage:%3").arg(logText(), number, description));
    if (m_isDismissed)
        return;
    videoPlayer->stop();

    const bool isUnplayable = PlayerFailure::isUnplayable(code), isLast = videoTrack->isAtLastAddress();
    if (isUnplayable && isFirstFailureOfAddress())
        postPlayQuality({"3", "-1", videoTrack->currentVideoUrl(), CDNErrorCode::getErrorCodeWithStep(3, error),
                         PlayReports::failureText(error), isLast ? "1" : "0"});
    if (code == PlayerFailure::BrokeOff) {
        videoTrack->cdnType = 3;
        if (isLast)
            reportBrokenPlay(PlayReports::stallCode(error), description);
    }
    if (canReconnect())
        return reconnectSoon();

    videoTrack->resetRetryCount();
    const QStringList detail{"Type:AncLiving", "ErrorCode:" + number, "ErrorMessage:" + description, "videoName:" + name,
                             QStringLiteral("defineType:%1").arg(videoTrack->defineType()),
                             "URL:" + text(videoTrack->currentVideoSource()->url), "streamURL:" + videoTrack->currentVideoUrl()};
    publishRecordNotification(PlayerFailure::recordNumber(code), detail.join("____"), false);
    showTrouble(code, serverTrouble);
}

// The viewer may try again at once; else it does so by itself.
void LiveHostView::showTrouble(int code, const QString &message)
{
    asyncShowError(code, message);
    goOnOnceAnswered(videoTrack->currentVideoUrl(), [this] { openAnew(); });
}

// The broadcast is over. It may begin again: the panel's button asks.
void LiveHostView::showEnd()
{
    videoPlayer->stop();
    asyncShowError(0, "直播已结束，点我重试～");
}

void LiveHostView::makeWayForPanel()
{
    cancelReconnection();
    SourcePlayerView::makeWayForPanel();
}

void LiveHostView::retryFromPanel(int)
{
    videoTrack->cdnType = 2;
    isPostError = true;
    applyNet();
}
