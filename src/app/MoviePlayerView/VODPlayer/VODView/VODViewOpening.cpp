#include "BaseKit/Addresses.h"
#include "BaseKit/FailureRecord.h"
#include "MoviePlayerView/VODPlayer/VODView/VODView.h"
#include "NetworkModel/CDNApi.h"
#include "NetworkModel/CDNErrorCode.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "ServiceApi/LoadingAD.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "StatisticsModel/KXStatisticsGUID.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "platform/Log.h"
#include "platform/RunLoop.h"

// Whether and from where the film may be played: the service's answer, and what follows from it.

static const QByteArray retryAction = "retrySource";

void VODView::setVideoID(const QString &videoID)
{
    m_hadPlayed = m_hadPlayed || isEndFisrtPlay;
    VHPlayerView::setVideoID(videoID);
}

void VODView::applyNet()
{
    if (m_isDismissed)
        return;
    VHPlayerView::applyNet();
    cancelNetOperation();
    cancelReconnection();
    stopAskingOverCellular();
    m_heldBack = HeldBack::Nothing;
    if (!isNetConnected())
        return showNoNetwork();
    m_sourceReconnetNum = 0;
    requestSource();
    m_isInFreeTry = notNeedRetrySource = m_vipNeedSkipAd = m_isPlayEnd = false;
    wVideoView->hideFreeTryTips();
    addStatisticData();                                 // the play before this one ends here, with its own film and track
    wVideoView->currentTime = 0;
    m_video = std::make_shared<VideoAuthentication>();
    vodTrack = std::make_shared<VODPlayerTrack>();
    m_isPreloading = false;
    m_VideoAutoPlay = SourceStatisticsConn::sharedInstance().isAutoPlayNext;
}

void VODView::requestSource()
{
    m_sourceRequest.start(PhoneVideoSourceOperation::getSourceWithVideoId(videoID().toLongLong(),
                                                                          KXStatisticsGUID::sharedGUID()->guid(), this));
}

void VODView::cancelNetOperation()
{
    m_sourceRequest.cancel();
    DelayedCalls::cancel(this, retryAction);
    DelayedCalls::cancel(this, openingAction);
}

void VODView::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &error)
{
    const auto request = sender;                        // outlives its slot
    if (m_sourceRequest.accepts(request)) {
        m_sourceRequest.cancel();                       // answered
        sourceAnswered(*request, object, error);
    } else if (m_ticketRequest.accepts(request)) {
        ticketAnswered(object, error);
    }
}

void VODView::sourceAnswered(const JsonHttpOperation &request, const QVariant &object, const Error &error)
{
    Log::console(withoutTicket(request.key));
    if (m_isDismissed) {
        postPageEvents({"start", "noauth"});
        return postPlayQuality("1", error ? "-1" : "0", request.key, error ? "11.10000" : "", {}, "1");
    }
    const auto reply = record<PhoneVideoSourceOperation>(object);
    if (!reply || error)
        return sourceFailed(request, error);
    m_sourceReply = reply;
    m_video = reply->dataRecord() ? reply->dataRecord() : std::make_shared<VideoAuthentication>();
    SourceStatisticsConn::sharedInstance().rootId = int(integer(m_video->rootid));
    integer(reply->err_code) == 200 ? sourceAccepted(request.key) : sourceRefused(request.key);
}

void VODView::sourceFailed(const JsonHttpOperation &request, const Error &error)
{
    const int status = request.response().status;
    CDNErrorCode::Description failure;
    if (status == 0)
        failure = CDNErrorCode::getErrorDesWithStep(1, error);
    else
        failure.errorCode = status == 200 ? "102000" : QStringLiteral("101%1").arg(status);
    postPlayQuality("1", "-1", request.key, failure.errorCode, failure.errorDes.isEmpty() ? QString() : "es=" + failure.errorDes,
                    m_sourceReconnetNum ? "1" : "0");
    if (m_sourceReconnetNum == 0) {
        DelayedCalls::after(1, this, retryAction, [this] {
            ++m_sourceReconnetNum;
            requestSource();
        });
        return;
    }
    getSourceStatus = false;
    asyncShowError(10030, error.code == UrlErrorTimedOut ? "哎呀！我们联系不到服务器啦，点我重试～"
                                                         : "报告！服务器闹情绪啦，点我重试～");
    LogError("getSource->Fail,", withoutTicket(request.key + u' ' + error.description));
    postPageView();
    onGlobalQueue([self = QPointer(this)] {             // the look at the network takes its time
        if (CDNApi::isNetConnect())
            onMainThread([self] {
                if (self)
                    self->postPageEvents({"start", "noauth"});
            });
    });
}

void VODView::reportMissingSources() const
{
    if (m_video->videoSources.count() == 0)
        publishRecordNotification("01.100004", "01.100004", false);
}

void VODView::sourceAccepted(const QString &key)
{
    reportMissingSources();
    postPageEvents({"start", "success"});
    postPageView();
    LogInfo("getSource->Succeed,", logText());
    const auto sources = m_video->videoSources.all();
    if (!sources.isEmpty() && isPresent(sources.first()->url))
        m_sourceid = parameterForKey(QUrl(text(sources.first()->url)), "gsid");
    postPlayQuality("1", "0", key, {}, {}, "1");
    getSourceStatus = false;

    if (const auto pictures = LoadingAD::defaultLoadingAD(); pictures && wVideoView->controlView) {
        pictures->loadingImgUrlStringWithCid(text(m_video->collectionId));
        wVideoView->controlView->logoImageView = pictures->loadingImgUrlStr;
    }
    afterReview(&VODView::startPlaying);
}

void VODView::sourceRefused(const QString &key)
{
    postPageEvents({"start", "auth", "preview"});
    postPlayQuality("1", "0", key, "105000", {}, "1");
    getSourceStatus = false;
    postPageView();
    if (!m_sourceReply->dataRecord())
        return showSourceFailed();
    LogInfo("getSource->SuccessAuth", QStringLiteral("%1 %2").arg(text(m_sourceReply->err_code), text(m_sourceReply->err_msg)));
    reportMissingSources();
    if (m_video->videoSources.count() == 0)
        return showSourceFailed();
    afterReview(&VODView::startFreeTrial);
}

// A film under review plays on Wi-Fi only.
void VODView::afterReview(void (VODView::*start)())
{
    DelayedCalls::after(0, this, openingAction, [=, this] {
        if (integer(m_video->reviewState) == 0 || RIVONetworkManager::shareInstance()->isWifi())
            return (this->*start)();
        m_heldBack = HeldBack::Opening;
        showPlayingAlertWithTag(WifiOnly, "提示", "请在WiFi环境下观看该视频", "返回", {});
    });
}

void VODView::startPlaying() { DLNAManager::sharedManager().isDLNAIng() ? forwardDLNA() : DLNADidStop(); }

void VODView::startFreeTrial()
{
    if (!nonWifiPlayEnable())
        return holdBack(HeldBack::Opening);
    wVideoView->setTipsContent(m_video->freeTryTips.get());
    m_isInFreeTry = true;
    m_isPreloading = true;
    requestAds();
    adManager->setCollectionId(integer(m_video->collectionId));
    wVideoView->setIsInFreeTry(true);
    if (DLNAManager::sharedManager().isDLNAIng()) {
        DLNAManager::sharedManager().stopDLNA();
        showCastState(DLNAManager::Idle);
    }
}

// Refusals

bool VODView::hasUnconfirmedPurchase() const
{
    const QString user = text(UserInfoAccesser::getUserInfo()->uid);
    const IAPUtil &purchases = IAPUtil::sharedHelper();
    return purchases.isContainLocalVipTransactionWithUserId(user)
        || purchases.isContainLocalVideoTransactionWithVideoId(videoID().toLongLong(), user);
}

static std::shared_ptr<AuthFailedButtonData> createDataWithTag(int tag, const QString &title)
{
    auto button = std::make_shared<AuthFailedButtonData>();
    button->tag = tag;
    button->title = title;
    return button;
}

void VODView::showSourceFailed()
{
    DLNAManager::sharedManager().stopDLNA();
    for (BaseControlView *layer : layers())
        layer->setIsDLNAEntryOpen(false);
    releaseLockedFullScreen();
    setOrientation(Portrait);
    m_isInFreeTry = false;
    wVideoView->setIsInFreeTry(false);
    wVideoView->hideFreeTryTips();

    enum {
        NeedsLogin = 10007, NeedsUpdate = 10021, NeedsPurchase = 10022, IsForeign = 100023, Retry = 10030, SendReceipts = 10031
    };
    const qint64 code = integer(m_sourceReply->err_code);
    const QString message = text(m_sourceReply->err_msg);
    const Buttons middle = m_video->middle.all();
    const Button bottom = m_video->bottom.get();
    if (code == NeedsLogin)
        asyncAddAuthView(NeedsLogin, message, {}, middle, bottom);
    else if (code == NeedsPurchase && hasUnconfirmedPurchase())
        asyncAddAuthView(SendReceipts, "更新购买信息失败,请重试", {}, {createDataWithTag(SendReceipts, "重试")}, {});
    else if (code == NeedsPurchase)
        asyncAddAuthView(NeedsPurchase, message, text(m_video->info), middle, bottom);
    else if (code == NeedsUpdate)
        asyncAddAuthView(NeedsUpdate, message, {}, {createDataWithTag(NeedsUpdate, "了解详情")}, {});
    else if (code == IsForeign)
        asyncShowError(IsForeign, "抱歉！该视频暂不支持本国家／地区播放");
    else if (message.isEmpty())
        asyncAddAuthView(IsForeign, "网络异常", {}, {createDataWithTag(Retry, "重试")}, {});
    else
        asyncAddAuthView(IsForeign, message, {}, {}, {});
}
