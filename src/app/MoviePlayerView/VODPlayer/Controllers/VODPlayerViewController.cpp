#include "MoviePlayerView/VODPlayer/Controllers/VODPlayerViewController.h"
#include "BaseKit/Addresses.h"
#include "MainView/MainViewController.h"
#include "MoviePlayerView/Widgets/Hosts/PlayReports.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "UIHelpper/Ways.h"
#include "UserPages/IAPCommonUtil.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "platform/NotificationCenter.h"
#include <QDesktopServices>

static OrvoPlayerUtils &players() { return OrvoPlayerUtils::shareInstance(); }

void VODPlayerViewController::open(qint64 videoId)
{
    auto *page = new VODPlayerViewController;
    page->videoID = videoId;
    MainViewController::singleton()->presentMoviePlayer(page);
}

VODPlayerViewController::~VODPlayerViewController()
{
    if (player)                                         // it was shown
        PlayReports::comeBackFromPage("40");
}

void VODPlayerViewController::viewDidLoad()
{
    PhoneCategoryViewController::viewDidLoad();
    auto *panel = new CommentViewController;
    panel->delegate = this;
    addChildViewController(panel);
    commentView = panel;
    connect(panel, &CommentViewController::pageXChanged, this, [this, panel] {
        if (panel->pageX > 0)
            isAside = true;
        else
            afterMovement(panel, 200, [this, panel] { isAside = panel->pageX > 0; });
    });

    auto *controller = new VODView(new VODPlayerView, new KXADView, this);
    controller->delegate = this;
    controller->wVideoView->initLoadingView();          // the page slides in with it
    player = controller;
    players().isPresentController = false;
    setBackButton([this] { goBack(); });                // the controls draw it; a key taps it, too
}

// The film starts anew whenever the page comes back, unless what lay over it only held it up.
void VODPlayerViewController::viewDidAppear(bool animated)
{
    PhoneCategoryViewController::viewDidAppear(animated);
    if (presentController || m_isClean)
        return;
    if (playerview()->notNeedRetrySource) {
        NotificationCenter::post("VODVIEW_ROTATE_NOTIFICATION", 1);
        playerview()->resumePlay();
        return;
    }
    m_loading(350, [this] { loadData(); });
    playerview()->wVideoView->playerLayerView->isPrepared = true;   // while it waits
    players().isPresentController = false;
    players().isRotateLock = false;
}

void VODPlayerViewController::viewWillDisappear(bool animated)
{
    PhoneCategoryViewController::viewWillDisappear(animated);
    m_loading.cancel();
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

bool VODPlayerViewController::shouldAutorotate() const
{
    return !players().isRotateLock && !players().isPresentController && players().isEnablePlay;
}

// Leaving

BaseViewController *VODPlayerViewController::frontPage() { return isPresentControllerIn ? presentController->frontPage() : this; }

void VODPlayerViewController::goBack()
{
    if (m_isClean)
        return;
    if (!player->isFullScreen)
        return leave();
    const QList<QObject *> sheets = playerview()->wVideoView->largeControlPlayView->sheets.views();
    if (sheets.isEmpty())
        playerview()->controlEvent(VODPlayerView::LeaveFullScreen);
    else
        static_cast<SlideChoiceView *>(sheets.last())->slideAway();
}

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
    question->show();
}

void VODPlayerViewController::clickBack()
{
    DLNAManager::sharedManager().stopDLNA();
    clean();
    MainViewController::singleton()->dissmissMoviePlayer(this);
}

void VODPlayerViewController::clean()
{
    if (!player || std::exchange(m_isClean, true))
        return;
    m_loading.cancel();
    playerview()->exitClear();
    commentView->isDismissed = true;
    commentView->delegate = nullptr;
    commentView->cancelNetOperation();
    presentController = nullptr;
    for (BaseViewController *child : QList(childViewControllers())) {
        child->removeFromParentViewController();
        if (child == commentView)
            child->setParent(this);                     // it goes out of sight with the page
        else
            child->deleteLater();
    }

    players().isPresentController = players().isRotateLock = false;
    players().isEnablePlay = true;                      // it may turn back, whatever held it
    playerview()->setOrientation1(VHPlayerView::Portrait);
    players().isEnablePlay = false;
}

// What the player asks for

void VODPlayerViewController::playerControlEvent(int event, const QString &info, bool external)
{
    switch (event) {
    case VHPlayerView::Leave:
    case VHPlayerView::LeaveToo:
        return leave();
    case VHPlayerView::OpenADLink:
        return external ? openOutside(info) : presentControllerWithUrlStr(info, Link);
    case VHPlayerView::SkipADByVip:
        playerview()->notNeedRetrySource = true;
        return presentControllerWithUrlStr({}, SkipADPurchase);
    case VHPlayerView::OpenPlayError: {
        const QString path = QStringLiteral("mobile/playerror?code=10021&videoType=concertLive&videoId=%1&ticket=%2&osType=ios&");
        const QString ticket = QString::fromLatin1(QUrl::toPercentEncoding(UserInfoAccesser::getUserTicket()));
        return presentControllerWithUrlStr(ZoderiJsonHttpOperation::buildPath(path.arg(QString::number(videoID), ticket)), Link);
    }
    case VHPlayerView::OpenOverlayLink:
        return presentControllerWithUrlStr(info, OverlayLink);
    case VHPlayerView::OpenVip:
        playerview()->notNeedRetrySource = true;
        return presentControllerWithUrlStr({}, DownloadPurchase);
    }
}

static bool isWebAddress(const QUrl &url)
{
    return !url.host().isEmpty() && (url.scheme() == "http" || url.scheme() == "https");
}

void VODPlayerViewController::openOutside(const QString &url)
{
    playerview()->hideADDetail();
    if (isWebAddress(QUrl(url)))
        QTimer::singleShot(500, this, [url] { QDesktopServices::openUrl(QUrl(url)); });
}

void VODPlayerViewController::presentControllerWithUrlStr(const QString &url, WebPage type)
{
    if (presentController)
        return;
    if (type == SkipADPurchase || type == DownloadPurchase)
        return openPurchase(type);
    if (!isWebAddress(QUrl(url)))
        return type == Link ? playerview()->hideADDetail() : playerview()->hideVideoPlus();
    players().isRotateLock = true;
    if (type == OverlayLink)
        return slideIn(url, [this] { closeVideoPlusView(); });
    players().isPresentController = true;
    slideIn(url, [this] { closeWebView(true); });
    OrvoStatisticsConn::postPageViewStatisticsWithNumber("56", withoutTicket(url), {}, {}, "0");
}

void VODPlayerViewController::slideIn(const QString &url, std::function<void()> done)
{
    BaseViewController *page = Ways::makeWebPage(url, {}, {});
    auto *pages = new PhoneNavigationViewController(page);
    addChildViewController(pages);
    page->setCloseButton([this, done = std::move(done)] {
        if (!isPresentControllerIn)                     // on its way out
            return;
        done();
        players().isRotateLock = players().isPresentController = false;
    });
    presentController = pages;
    isPresentControllerIn = true;
}

void VODPlayerViewController::slideOut()
{
    isPresentControllerIn = false;
    afterMovement(this, 300, [this] {
        if (!presentController)
            return;
        presentController->removeFromParentViewController();
        replaceView<decltype(presentController), PhoneNavigationViewController>(presentController, nullptr);
    });
}

void VODPlayerViewController::closeWebView(bool isContinuePlayAD)
{
    if (presentController)
        slideOut();
    if (isContinuePlayAD)
        playerview()->hideADDetail();
    PlayReports::comeBackFromPage("56");
}

void VODPlayerViewController::closeVideoPlusView()
{
    slideOut();
    playerview()->hideVideoPlus();
}

// A receipt that the service hasn't confirmed is sent again before anything new is bought.
void VODPlayerViewController::openPurchase(WebPage type)
{
    if (SourcePlayerView::hasUnconfirmedPurchase(videoID))
        return IAPCommonUtil::buildIAPReceiptUploadWithDelegate(this);
    players().isRotateLock = players().isPresentController = true;
    const auto closed = [self = QPointer(this)](BaseViewController *, bool isBought) {
        players().isRotateLock = players().isPresentController = false;
        if (!self || self->m_isClean)
            return;
        self->closeWebView(!isBought);
        if (isBought)
            self->playerview()->notNeedRetrySource = false;     // the film starts anew with the page
    };
    IAPCommonUtil::productWithVideoId(videoID, "VIPOnly", "VOD", 0, closed);
    playerview()->postAuditBxrWithType(type == SkipADPurchase ? 0 : 6);
}

void VODPlayerViewController::iapFailed()
{
    playerview()->notNeedRetrySource = false;
    playerview()->hideADDetail();
}

#include "moc_VODPlayerViewController.cpp"
