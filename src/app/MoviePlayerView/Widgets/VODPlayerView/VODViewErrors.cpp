#include "MoviePlayerView/Widgets/VODPlayerView/VODView.h"
#include "platform/Log.h"

// A film that stops by itself: so far the viewer is told and may try again.

void VODView::videoPlayerNotifyTimeOut(KXVideoPlayer *, const TrackPtr &, int kind)
{
    if (m_isDismissed)
        return;
    LogError("PlayTimeOut|",
             QStringLiteral("VideoId:%1,TimeOuttype:%2,isPreLoading:%3").arg(videoID()).arg(kind).arg(m_isPreloading));
    videoPlayer->stop();
    asyncShowError(kind, "糟糕！视频服务器掉链子了，点我重试~");
}

void VODView::handleErrorCodeError(int code, const TrackPtr &, const Error &error)
{
    if (m_isDismissed)
        return;
    LogError("PlayerError|", QStringLiteral("%1,Code:%2,Error:%3").arg(logText()).arg(code).arg(error.description));
    videoPlayer->stop();
    asyncShowError(code, "报告！服务器闹情绪啦，点我重试～");
}
