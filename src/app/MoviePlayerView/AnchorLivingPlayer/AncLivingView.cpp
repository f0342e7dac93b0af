#include "MoviePlayerView/AnchorLivingPlayer/AncLivingView.h"
#include "WebPages/Share/ShareView.h"
#include "platform/Log.h"

AncLivingView::AncLivingView(AncLivingControlView *videoView, const QVariantMap &parameters, QObject *parent)
    : LiveHostView(videoView, parameters, parent), wVideoView(videoView)
{
    setParamsDic(parameters);
    // It obeys this one, so its own turn must never post it.
    NotificationCenter::observe(this, "notify_orientation_Portrait", [this](const Notification &) { setOrientation(Portrait); });
    NotificationCenter::observe(this, "enter_fake_background", [this](const Notification &) {
        wVideoView->controlView->setControlViewHide(false, BaseControlView::Slide);
    });
}

void AncLivingView::setParamsDic(const QVariantMap &parameters)
{
    wVideoView->removeBarrageView();
    paramsDic = parameters;
    cameraId = integer(parameters["cameraid"]);
}

void AncLivingView::exitClear()
{
    if (!m_isDismissed)
        LogInfo("AncLivePageClickBack|", logText());
    if (const auto asked = m_videoHttpOperation.operation(); asked && !asked->isFinished())      // nobody will see the answer
        postPlayQuality({"1", "0", asked->key, {}, {}});
    LiveHostView::exitClear();
    wVideoView->removeFromSuperview();
}

QString AncLivingView::currentOrientationString() const
{
    const int orientation = currentOrientation();
    return QStringLiteral("UIInterfaceOrientation")
         + (orientation == LandscapeRight ? "LandscapeRight" : orientation == LandscapeLeft ? "LandscapeLeft" : "Portrait");
}

// The requests

static QString roomFailureText(const QString &code, const QString &message)
{
    return QStringLiteral("errorCode:%1,errorMsg:%2").arg(code, message);
}

void AncLivingView::requestInformation()
{
    const auto informed = [this](const std::shared_ptr<PhoneAncLiveUrlOperation> &reply) {
        const auto info = reply->dataRecord();
        LogInfo("getAncLiveInfo->Succeed,", logText() + ",VideoName:" + (info ? text(info->name) : QString()));
        if (info)
            takeLiveInfo(info);
    };
    const auto request = PhoneAncLiveUrlOperation::getAncLiveInfoById(videoID().toLongLong(), isNeedPay);
    m_videoHttpOperation.ask(request, informed, [this](const NoAnswer &why) {
        wVideoView->setTitle({});                       // it isn't loading any more
        LogError("getAncLiveInfo->Fail,", logText() + ',' + (why.refusal ? roomFailureText(text(why.refusal->err_code), why.message)
                                                                         : roomFailureText(QString::number(why.error.code), why.error.description)));
    }, [this] { requestInformation(); });
}

OperationPtr AncLivingView::sourceCall() const
{
    return PhoneAncLiveUrlOperation::getAncLiveUrlById(videoID().toLongLong(), cameraId, isNeedPay);
}

void AncLivingView::requestSource()
{
    requestInformation();
    LiveHostView::requestSource();
    wVideoView->removeShareButton();
}

void AncLivingView::sourceRetry()
{
    if (m_isDismissed)
        return;
    VHPlayerView::applyNet();
    LiveHostView::cancelNetOperation();                 // the information may still come
    askForSource(PhoneLiveUrlOperation::getLiveUrlByID(videoID().toLongLong(), true, isNeedPay));
}

void AncLivingView::cancelNetOperation()
{
    LiveHostView::cancelNetOperation();
    m_videoHttpOperation.cancel();
}

void AncLivingView::logOpening(const QString &details)
{
    LogInfo("----", "-------------AncLivestart--------------");
    LogInfo("getAncLiveSourceStart|", details);
    LogInfo("getAncLiveInfo|", logText() + ",Url:" + m_videoHttpOperation.operation()->key);
}

void AncLivingView::logEnd(const QString &line) { LogInfo("----", line); }

void AncLivingView::sourceAnswered(const JsonHttpOperation &request, const std::shared_ptr<JsonData> &reply, const Error &error)
{
    LiveHostView::sourceAnswered(request, reply, error);
    if (m_isDismissed)
        return;
    const QString room = logText() + ",VideoName:" + text(m_liveCheckObject->name);
    if (!reply)
        LogError("getAncLiveSource->Fail,", logText() + ',' + roomFailureText(sourceFailure(request, error).errorCode, error.description));
    else if (integer(reply->err_code) == 200)
        LogInfo("getAncLiveSource->Succeed,", room);
    else
        LogInfo("getAncLiveSource->SuccessAuth,", room + ',' + roomFailureText(text(reply->err_code), text(reply->err_msg)));
}

// Playing

void AncLivingView::playVideo()
{
    const auto before = videoTrack;
    LiveHostView::playVideo();
    if (videoTrack == before)                           // held back
        return;
    QVariantMap room = paramsDic;
    if (const QVariant sourceId = videoTrack->currentVideoSource()->sourceId; isPresent(sourceId))
        room["sourceId"] = sourceId;
    wVideoView->removeBarrageView();
    wVideoView->addBarrageViewWithDictionary(room);
}

void AncLivingView::videoPlayerWillChangeStateTo(KXVideoPlayer *player, const TrackPtr &track, int newState)
{
    LogVerbose("", "NewState:" + KXVideoPlayer::playerStateDescription(newState));
    LiveHostView::videoPlayerWillChangeStateTo(player, track, newState);
}

void AncLivingView::videoPlayerDidChangeStateFrom(KXVideoPlayer *player, const TrackPtr &track, int oldState)
{
    LogVerbose("", "Fromtate:" + KXVideoPlayer::playerStateDescription(oldState));
    LiveHostView::videoPlayerDidChangeStateFrom(player, track, oldState);
}

void AncLivingView::definitionDidChange()
{
    if (wVideoView->onLineObject)
        wVideoView->onLineObject->setSourceId(integer(videoTrack->currentVideoSource()->sourceId));
}

void AncLivingView::resumeOverCellular()
{
    if (m_heldBack == HeldBack::Nothing)
        loadData();
}

void AncLivingView::share()
{
    const PhoneLiveUrlObject &room = *m_liveUrlObject;
    ShareView::showVerticalShareView("", text(room.shareTitle), text(room.shareImageUrl), text(room.shareUrl), videoID());
}

#include "moc_AncLivingView.cpp"
