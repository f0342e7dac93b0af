#include "MoviePlayerView/LivingPlayer/LivePlayerViewController.h"
#include "BaseKit/Addresses.h"
#include "MainView/MainViewController.h"
#include "platform/Log.h"
#include "platform/RunLoop.h"

void LivePlayerViewController::open(qint64 activityId, bool isNeedPay)
{
    auto *page = new LivePlayerViewController;
    page->videoID = activityId;
    page->isNeedPay = isNeedPay;
    MainViewController::singleton()->presentMoviePlayer(page);
}

void LivePlayerViewController::viewDidLoad()
{
    LiveRoomViewController::viewDidLoad();
    controlView = new LivePlayerControlView;
    playerView = new LivePlayerView(controlView, paramsDic, this);
    playerView->isNeedPay = isNeedPay;
    showPlayer(playerView, "59");
    bottomControlView = new BottomControlView(this);
    bottomControlView->delegate = this;
    bottomControlView->isPlayerFullScreen = [host = QPointer(playerView)] { return host && host->isFullScreen; };
    showPanel(bottomControlView, bottomControlView->pageDrag);

    NotificationCenter::observe(this, "WEBVIEW_CHANGEVIDEO_NOTIFICATION", [this](const Notification &chosen) {
        DelayedCalls::after(0, this, "changeVideo", [this, camera = chosen.object.toMap()] { webViewChangeVideo(camera); });
    });
    DelayedCalls::after(0.5, this, "load", [this] {
        loadData();
        loadOnLineData();
    });
}

// The activity's web pages lead to purchases and to the store, which cover all of this page.
void LivePlayerViewController::viewWillDisappear(bool animated)
{
    LiveRoomViewController::viewWillDisappear(animated);
    playerView->holds.set(Holds::PageInFront, true);
}

void LivePlayerViewController::viewDidAppear(bool animated)
{
    LiveRoomViewController::viewDidAppear(animated);
    playerView->holds.set(Holds::PageInFront, false);
}

void LivePlayerViewController::cleanPage()
{
    LiveRoomViewController::cleanPage();
    m_infoRequest.cancel();
    m_onLineRequest.cancel();
    bottomControlView->removeFromSuperview();
    controlView->largeControlView->setShowBarrage(false);
    barrageDataManager.reset();
}

void LivePlayerViewController::processMemeoryWarning()
{
    if (!bottomControlView || !bottomControlView->barrageScrollView)
        return;
    bottomControlView->barrageScrollView->removeAllBarrageView();
    controlView->largeControlView->barrage->barrageScrollView->removeAllBarrageView();
}

// The activity

void LivePlayerViewController::loadData()
{
    m_liveInfo.reset();
    barrageDataManager.reset();
    m_cameraId = 0;
    m_cameraName.clear();
    playerView->actID = QString::number(videoID);
    playerView->setVideoID(playerView->actID);
    m_infoRequest.start(phoneActivityLiveOperation::getActivityLiveInfoById(this, videoID));
    LogInfo("getActivityLiveInfo|", QStringLiteral("VideoId:%1,Url:%2").arg(videoID).arg(withoutTicket(m_infoRequest.operation()->key)));
}

void LivePlayerViewController::changeViewCallBack(const QVariantMap &parameters)
{
    takeParameters(parameters);
    playerView->setParamsDic(parameters);
    loadData();
}

void LivePlayerViewController::refreshUI() { playerView->setVideoID(QString::number(m_cameraId ? m_cameraId : videoID)); }

void LivePlayerViewController::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object,
                                                     const Error &error)
{
    const auto reply = error ? nullptr : record<JsonData>(object);
    if (m_infoRequest.accepts(sender))
        return informationAnswered(reply, error);
    if (!m_onLineRequest.accepts(sender))
        return;
    DelayedCalls::after(60, this, "loadOnLineData", [this] { loadOnLineData(); });
    if (const auto counts = reply && integer(reply->err_code) == 200 ? record<LiveOnLineData>(reply->data) : nullptr) {
        m_onLineData = counts;
        showOnLineData();
    }
}

void LivePlayerViewController::informationAnswered(const std::shared_ptr<JsonData> &reply, const Error &error)
{
    const QString activity = QStringLiteral("VideoId:%1,").arg(videoID);
    if (!m_liveInfo && !(reply && reply->isValid()))    // or it would say for ever that it is loading
        bottomControlView->topView->titleLabel->setText("节目信息加载失败");
    if (!reply)
        return LogError("getActivityLiveInfo->Fail,", activity + "errorMsg:" + withoutTicket(error.description));
    m_liveInfo = integer(reply->err_code) == 200 ? record<PhoneLiveUrlObject>(reply->data) : nullptr;
    if (!m_liveInfo)
        return LogError("getActivityLiveInfo->Error,", activity + "errorCode:" + text(reply->err_code));
    LogInfo("getActivityLiveInfo->Succeed,", activity + "VideoName:" + text(m_liveInfo->name));

    playerView->setLiveInfo(m_liveInfo);
    bottomControlView->setLiveInfo(m_liveInfo);
    const LiveCameras cameras = m_liveInfo->cameraList.all();
    if (m_cameraId || !cameras.isEmpty())
        updateCamaraId(m_cameraId ? m_cameraId : integer(cameras.first()->cameraId), m_cameraName);
    else
        setVideoTitle(text(m_liveInfo->name));
    showOnLineData();
}

void LivePlayerViewController::setVideoTitle(const QString &title)
{
    bottomControlView->topView->titleLabel->setText(title);
    controlView->setTitle(title);
}

// Its viewers

void LivePlayerViewController::loadOnLineData() { m_onLineRequest.start(LiveOnLineOperation::liveOnLineWithDelegate(this, videoID)); }

void LivePlayerViewController::showOnLineData()
{
    controlView->setOnLineLabelWithNum(integer(m_onLineData->total));
    for (LiveCameraSeclectionView *chooser : cameraChoosers())
        chooser->setOnLineDatas(m_onLineData->camera.all());
}

// Its cameras

std::array<LiveCameraSeclectionView *, 2> LivePlayerViewController::cameraChoosers() const
{
    return {bottomControlView->topView->cameraSeclectionView, controlView->largeControlView->cameraSelectionView->selectionView};
}

// It names what plays only while no camera was asked for.
void LivePlayerViewController::upDateVideoId(qint64 cameraId)
{
    if (cameraId != m_cameraId && playerView->videoID() == playerView->actID)
        updateCamaraId(cameraId);
}

void LivePlayerViewController::webViewChangeVideo(const QVariantMap &camera)
{
    const qint64 cameraId = integer(camera["cameraId"]);
    if (cameraId <= 0 || cameraId == m_cameraId || cameraId == playerView->videoID().toLongLong() || playerView->actID.isEmpty())
        return;
    cancelRefresh();
    playerView->setVideoID(QString::number(cameraId));
    updateCamaraId(cameraId, text(camera["cameraName"]));
}

void LivePlayerViewController::updateCamaraId(qint64 cameraId, const QString &name)
{
    m_cameraId = cameraId;
    m_cameraName = name;
    if (!m_liveInfo)                                    // it is shown when that comes
        return;
    updateBarrage();
    for (LiveCameraSeclectionView *chooser : cameraChoosers())
        chooser->setLivingCamera(cameraId);
    bottomControlView->topView->camaraId = controlView->largeControlView->camaraId = cameraId;

    QString shownName = name;
    for (const auto &camera : m_liveInfo->cameraList.all())
        if (shownName.isEmpty() && integer(camera->cameraId) == cameraId)
            shownName = text(camera->cameraName);
    setVideoTitle(shownName.isEmpty() ? text(m_liveInfo->name) : text(m_liveInfo->name) + "·" + shownName);
}

void LivePlayerViewController::updateBarrage()
{
    if (!isPresent(m_liveInfo->commentType) || m_isClean)
        return;
    barrageDataManager = std::make_unique<NewBarrageDataManager>(m_cameraId, text(m_liveInfo->commentType), text(m_liveInfo->name));
    controlView->largeControlView->setDataAndBarrage(barrageDataManager.get());
    bottomControlView->setDataAndBarrage(barrageDataManager.get());
}

#include "moc_LivePlayerViewController.cpp"
