#include "Rooms.h"
#include "BrowsingPages/AceCards/TrumpViewController.h"
#include "BrowsingPages/ChannelEditor/ChannelManageViewController.h"
#include "BrowsingPages/MediaLibrary/MediaLibraryViewController.h"
#include "BrowsingPages/RecommendViewController.h"
#include "BrowsingPages/TemplateSubViewController.h"
#include "Comments/CommentView.h"
#include "Comments/CommentsViewController.h"
#include "DevicePanel/PaymentSheet.h"
#include "DevicePanel/SocialSheet.h"
#include "Dlna/DLNAManager.h"
#include "LaunchScreen/LaunchViewController.h"
#include "LoginView/CommonActionUtil.h"
#include "MainView/AppDelegate.h"
#include "MainView/Configuration.h"
#include "MainView/MainViewController.h"
#include "MoviePlayerView/AnchorLivingPlayer/AncLivingPlayerViewController.h"
#include "MoviePlayerView/LivingPlayer/LivePlayerViewController.h"
#include "MoviePlayerView/TVPlayer/TVPlayerViewController.h"
#include "MoviePlayerView/VODPlayer/Controllers/VODPlayerViewController.h"
#include "NewSearchViewController/NewSearchViewController.h"
#include "OfflinePages/PhoneDownloadHandler.h"
#include "OfflinePages/Store/OfflineStoreDownloadingTableViewController.h"
#include "OfflinePages/Store/OfflineStoreHomeTableViewController.h"
#include "OrvoPlayer/OrvoPlayer.h"
#include "UIHelpper/Ways.h"
#include "UIHelpper/Widgets/TopFloatView.h"
#include "UserPages/Centre/UserViewController.h"
#include "UserPages/IAPCommonUtil.h"
#include "WebPages/Pages/WebViewController.h"
#include "platform/NotificationCenter.h"
#include "platform/SocialKit.h"

static void connectPlayer()
{
    AppDelegate::shared()->launch["player"] = [] { OrvoPlayer::shareInstance(); };
    AppDelegate::shared()->terminate["player"] = [] {
        if (BaseViewController *player = MainViewController::singleton()->playerPage())
            player->clean();                            // notes which episode it was
        OrvoPlayer::shareInstance().removeUnusedFiles();
    };
    Ways::openAnchorRoom = AncLivingPlayerViewController::open;
    Ways::openVideo = VODPlayerViewController::open;
    Ways::openTVChannel = TVPlayerViewController::open;
    Ways::openActivityLive = LivePlayerViewController::open;
}

static void connectCasting()
{
    configurationItems()["dlna"] = [](const ModuleConfigData &config) {
        if (config.dlnaConfig)
            DLNAManager::sharedManager().applyConfiguration(*config.dlnaConfig.operator->());
    };
    AppDelegate::shared()->terminate["casting"] = [] { DLNAManager::sharedManager().terminate(); };
}

static void connectAccounts()
{
    Ways::userTab = [] { return new UserViewController; };
    AppDelegate::shared()->launch["social kits"] = [] {
        SocialKit::showRequest = showSocialSheet;
        SocialKit::of(SocialKit::Weibo).registerApp(SocialKit::setting("WeiboAppKey"));
    };
    Ways::openLogin = [](int tag, bool isAllowRefresh) {
        CommonActionUtil::userLoginWithTag(tag, MainViewController::singleton(), isAllowRefresh);
    };
}

static void connectWebPages()
{
    AppDelegate::shared()->launch["web user agent"] = WebViewController::changeUserAgent;
    WebViewController::fillWays();
}

static void connectPurchases()
{
    AppDelegate::shared()->launch["payment observer"] = [] {
        PaymentQueue::defaultQueue().askViewer = showPaymentSheet;
        PaymentQueue::defaultQueue().addTransactionObserver(&IAPUtil::sharedHelper());
    };
    AppDelegate::shared()->launch["unsent receipts"] = [] {
        IAPUtil &purchases = IAPUtil::sharedHelper();
        purchases.uploadUnPostTransaction();
        NotificationCenter::observe(&purchases, "turnOnUpload", [&](const Notification &) { purchases.uploadUnPostTransaction(); });
    };
    Ways::openPurchasePage = IAPCommonUtil::productWithVideoId;
}

static void connectComments()
{
    CommentViewController::makeCommentView = [] { return new CommentView; };
    Ways::makeMyComments = [] { return new CommentsViewController; };
}

static void connectBrowsingPages()
{
    Ways::homeTab = [] { return new RecommendViewController; };
    Ways::searchTab = [] { return new NewSearchViewController; };
    Ways::cardsTab = [] { return new TrumpViewController; };
    Ways::makeChannelEditor = [] { return new ChannelManageViewController; };
    AppDelegate::shared()->showLaunchView = [] { MainViewController::singleton()->showLaunchScreen(new LaunchViewController); };
    Ways::makeTopicPage = [](const QVariant &libId, const QString &title, qint64 subjectId) {
        return new TemplateSubViewController(libId, title, subjectId);
    };
    Ways::makeMediaLibrary = [](const QVariant &type, const QString &filter) { return new MediaLibraryViewController(type, filter); };
    TopFloatView::isHomeShown = [] {
        const MainViewController *shell = MainViewController::singleton();
        return shell->loadAdFinish && shell->isCurrent(Ways::homeTab);
    };
}

static void connectDownloads()
{
    Ways::offlineTab = [] { return new OfflineStoreHomeTableViewController; };
    Ways::makeDownloadingList = [](int presentType) {
        auto *page = new OfflineStoreDownloadingTableViewController;
        page->setPresentType(presentType);
        return page;
    };
    AppDelegate::shared()->launch["download notices"] = [] { PhoneDownloadHandler::singleton().setupNotificationHandler(); };
}

void connectRooms()
{
    connectPlayer();
    connectCasting();
    connectDownloads();
    connectAccounts();
    connectWebPages();
    connectComments();
    connectPurchases();
    connectBrowsingPages();
}
