#include "MoviePlayerView/LivingPlayer/LivePlayerView.h"
#include "MoviePlayerView/Widgets/Panels/FullscreenShareView.h"
#include "WebPages/Share/ShareView.h"
#include "platform/Log.h"

static void postOrientation(bool isLandscape)
{
    NotificationCenter::post(isLandscape ? "notify_orientation_Landscape" : "notify_orientation_Portrait");
}

LivePlayerView::LivePlayerView(LivePlayerControlView *videoView, const QVariantMap &parameters, QObject *parent)
    : LiveHostView(videoView, parameters, parent), wVideoView(videoView)
{
}

void LivePlayerView::setParamsDic(const QVariantMap &parameters)
{
    paramsDic = parameters;
    holdVideoID(QString::number(integer(parameters["cameraid"])));
}

void LivePlayerView::setLiveInfo(const std::shared_ptr<const PhoneLiveUrlObject> &info)
{
    takeLiveInfo(info);
    wVideoView->largeControlView->configCameraBtn(info->cameraButton.get(), info->cameraList.all());
    wVideoView->smallControlView->setCountdown(integer(info->countdown));
    wVideoView->largeControlView->setCountdown(integer(info->countdown));
}

void LivePlayerView::applyNet()
{
    LiveHostView::applyNet();
    if (!m_isDismissed)
        emit isOpening();
}

void LivePlayerView::exitClear()
{
    if (!m_isDismissed)
        LogInfo("ActivityLivePageClickBack|", logText());
    LiveHostView::exitClear();
}

OperationPtr LivePlayerView::sourceCall() const
{
    return phoneActivityLiveOperation::getActivityLiveUrlById(actID.toLongLong(), videoID().toLongLong());
}

void LivePlayerView::logOpening(const QString &details)
{
    LogInfo("", "-------------ActivityLivestart--------------");
    LogInfo("getActivityLiveSourceStart|", details);
}

void LivePlayerView::sourceAccepted()
{
    if (const qint64 camera = integer(m_liveCheckObject->defaultCameraId); camera > 0 && delegate)
        delegate->upDateVideoId(camera);
}

void LivePlayerView::sourceRefused()
{
    postPageView(text(m_liveCheckObject->sourceId));
    setPostError(true);
}

void LivePlayerView::setFullScreen(bool full)
{
    postOrientation(full);
    LiveHostView::setFullScreen(full);
}

void LivePlayerView::controlEvent(int code)
{
    LiveHostView::controlEvent(code);
    if (!m_isDismissed && (code == PlayerVideoView::EnterFullScreen || code == PlayerVideoView::LeaveFullScreen))
        postOrientation(code == PlayerVideoView::EnterFullScreen);      // also when it may not turn
}

void LivePlayerView::share()
{
    const PhoneLiveUrlObject &live = *m_liveUrlObject;
    const QString content = text(live.shareDesc), title = text(live.shareTitle);
    const QString picture = text(live.shareImageUrl), url = text(live.shareUrl);
    if (wVideoView->controlView == wVideoView->largeControlView)
        FullscreenShareView::shareViewWithContent(content, title, picture, url, videoID())
            ->slideFrom(SlideChoiceView::FromBottom, wVideoView->largeControlView);
    else
        ShareView::showVerticalShareView(content, title, picture, url, videoID());
}

#include "moc_LivePlayerView.cpp"
