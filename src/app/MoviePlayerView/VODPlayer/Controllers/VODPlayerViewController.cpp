#include "MoviePlayerView/VODPlayer/Controllers/VODPlayerViewController.h"
#include "BaseKit/Addresses.h"
#include "MainView/MainViewController.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "UserPages/IAPCommonUtil.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/Url.h"
#include <QDesktopServices>

void VODPlayerViewController::open(qint64 videoId)
{
    auto *page = new VODPlayerViewController;
    page->videoID = videoId;
    MainViewController::singleton()->presentMoviePlayer(page);
}

void VODPlayerViewController::viewDidLoad()
{
    MoviePlayerViewController::viewDidLoad();
    commentView = new CommentViewController;
    commentView->delegate = this;
    addChildViewController(commentView);
    showPanel(commentView, commentView->pageDrag);
    showPlayer(new VODView(new VODPlayerView, new KXADView, this), "40");
}

// What lay over the page only held the film up.
void VODPlayerViewController::viewDidAppear(bool animated)
{
    MoviePlayerViewController::viewDidAppear(animated);
    if (m_isClean)
        return;
    if (!playerview()->videoID().isNull()) {
        NotificationCenter::post("VODVIEW_ROTATE_NOTIFICATION", 1);
        playerview()->holds.set(Holds::PageInFront, false);
        return;
    }
    DelayedCalls::after(0.35, this, "load", [this] { loadData(); });
    OrvoPlayerUtils::shareInstance().isLockedByViewer = false;
}

void VODPlayerViewController::viewWillDisappear(bool animated)
{
    MoviePlayerViewController::viewWillDisappear(animated);
    DelayedCalls::cancel(this, "load");
    if (!playerview()->videoID().isNull())              // else it has yet to start
        playerview()->holds.set(Holds::PageInFront, true);
}

void VODPlayerViewController::loadData()
{
    playerview()->setVideoID(QString::number(videoID));
    if (commentView)
        commentView->setVideoID(videoID);
}

void VODPlayerViewController::updateVideoId(qint64 videoId)
{
    if (videoId == videoID)
        return;
    videoID = videoId;
    loadData();
}

void VODPlayerViewController::CommentViewCallBackAnthology(const QVariantMap &episode)
{
    playerview()->wVideoView->largeControlPlayView->setVideoInfo(episode, [this](qint64 videoId) {
        SourceStatisticsConn::sharedInstance().reSetAutoPlayPar();
        updateVideoId(videoId);
    });
    updateVideoId(integer(episode["videoId"]));
}

// Leaving

void VODPlayerViewController::leave()
{
    const DLNAManager &casting = DLNAManager::sharedManager();
    if (!casting.isDLNAIng() || casting.currentDLNAState() == DLNAManager::Failed)
        return clickBack();
    auto *question = new AlertView("温馨提示", "退出将结束投放，确定退出？", "取消", "退出");
    question->otherHandler = [self = QPointer(this)] {
        if (self)
            self->clickBack();
    };
    connect(&playerview()->holds, &Holds::released, question, &AlertView::dismiss);     // the cast has ended meanwhile
    connect(playerview()->wVideoView->smallControlPlayView->dlnaControlView, &CastingPanel::isRetryHiddenChanged, question, &AlertView::dismiss);
    question->show();
}

void VODPlayerViewController::cleanPage()
{
    DLNAManager::sharedManager().stopDLNA();            // a link may open the next player without asking
    DelayedCalls::cancel(this, "load");
    commentView->isDismissed = true;
    commentView->delegate = nullptr;
    commentView->cancelNetOperation();
}

// What the player asks for

void VODPlayerViewController::playerControlEvent(int event, const QString &info, bool external)
{
    switch (event) {
    case VHPlayerView::OpenADLink:
        return external ? openOutside(info) : presentControllerWithUrlStr(info, Link);
    case VHPlayerView::SkipADByVip:
        return presentControllerWithUrlStr({}, SkipADPurchase);
    case VHPlayerView::OpenPlayError:
        return presentControllerWithUrlStr(info, Link);
    case VHPlayerView::OpenVip:
        return presentControllerWithUrlStr({}, DownloadPurchase);
    }
    MoviePlayerViewController::playerControlEvent(event, info, external);
}

void VODPlayerViewController::openOutside(const QString &url)
{
    playerview()->hideADDetail();
    if (!webAddress(url).isEmpty())
        DelayedCalls::after(0.5, this, [url] { QDesktopServices::openUrl(urlFromText(url)); });
}

void VODPlayerViewController::presentControllerWithUrlStr(const QString &url, WebPage type)
{
    if (presentController)                              // on its way out: an ad that was tapped meanwhile goes on
        return playerview()->hideADDetail();
    if (type == SkipADPurchase || type == DownloadPurchase)
        return openPurchase(type);
    if (type == OverlayLink)
        return openOverlayLink(url);
    if (webAddress(url).isEmpty())
        return playerview()->hideADDetail();
    slideIn(url, [this] { closeWebView(true); });
    OrvoStatisticsConn::postPageViewStatisticsWithNumber("56", url, {}, {}, "0");
}

void VODPlayerViewController::closeWebView(bool isContinuePlayAD)
{
    if (presentController)
        slideOut();
    if (isContinuePlayAD)
        playerview()->hideADDetail();
    OrvoStatisticsConn::comeBackFromPage("56");
}

// A receipt that the service hasn't confirmed is sent again before anything new is bought.
void VODPlayerViewController::openPurchase(WebPage type)
{
    if (SourcePlayerView::hasUnconfirmedPurchase(videoID))
        return IAPCommonUtil::buildIAPReceiptUploadWithDelegate(playerview());
    playerview()->holds.set(Holds::PageInFront, true);
    const auto closed = [self = QPointer(this)](BaseViewController *, bool isBought) {
        if (!self || self->m_isClean)
            return;
        self->closeWebView(!isBought);
        if (isBought)
            self->playerview()->openAnew();
    };
    IAPCommonUtil::productWithVideoId(videoID, "VIPOnly", "VOD", 0, closed);
    playerview()->postAuditBxrWithType(type == SkipADPurchase ? 0 : 6);
}

#include "moc_VODPlayerViewController.cpp"
