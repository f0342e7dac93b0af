#include "MainView/AppDelegate.h"
#include "BaseKit/FailureRecord.h"
#include "DownloadModel/DownloadModel.h"
#include "MainView/AppDownloadDelegate.h"
#include "MainView/AppLinks.h"
#include "MainView/MainViewController.h"
#include "MainView/GTPush.h"
#include "NetworkModel/NetworkModel.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "PlayRecords/LocalStores.h"
#include "PlayRecords/UntoldRecords.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/ChannelList.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "StatisticsModel/KXStatisticsGUID.h"
#include "StatisticsModel/StatisticsEngine.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Widgets/TopFloatView.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include "platform/Clock.h"
#include "platform/Keychain.h"
#include "platform/LocalNotifications.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include "platform/UserDefaults.h"

static AppDelegate *theDelegate = nullptr;

AppDelegate *AppDelegate::shared() { return theDelegate; }

static void sendKeptReports() { Bus::publish(QStringLiteral("StatisticsModelBatchReportNotification")); }

// The labels that choose who gets which push message are set anew after an update.
static void resetTagsAfterUpdate()
{
    const QString current = QStringLiteral("V_ios_") + Bundle::shortVersion();
    if (UserDefaults::value(QStringLiteral("CurrentVersionTag")) == current)
        return;
    UserDefaults::set(QStringLiteral("CurrentVersionTag"), current);
    UserDefaults::set(QStringLiteral("TagListsClean"), QStringLiteral("N"));
    UserDefaults::set(QStringLiteral("AutoSetVersionTag"), QStringLiteral("N"));
}

static void updateChannelOrder()
{
    if (ChannelList::checkManageChannelData())
        ChannelListManage::singleton().manageChannelData();
}

// Someone has signed in or out.
static void reportUserChange()
{
    const bool isSignedIn = !text(UserInfoAccesser::getUserInfo()->uuid).isEmpty();
    postIndividualityPushWithAction(isSignedIn ? QStringLiteral("login") : QStringLiteral("logout"));
}

// Says which network there is now, and sends what waited for one.
void AppDelegate::networkChanged(bool isAskedFor)
{
    const QString network = RIVONetworkManager::currentReachabilityStatus();
    if (std::exchange(m_network, network) == network && !isAskedFor)
        return;
    const bool isReachable = RIVONetworkManager::shareInstance()->isReachable();
    const QString name = network == QLatin1String("WIFI") ? "Wi-Fi" : network.endsWith(u'G') ? network : "移动";
    showToastWithMessage(m_pages.get(),
                         isReachable ? QStringLiteral("当前使用 %1 网络").arg(name) : QStringLiteral("网络连接已断开"));
    if (isReachable)
        sendKeptReports();
}

// The viewer has typed the keyring's password after the start.
void AppDelegate::secretsArrived()
{
    if (!UserInfoAccesser::isLogin())
        return;
    const auto user = UserInfoAccesser::getUserInfo();
    publishInstallNotification(text(user->uuid), text(user->uid), text(user->nickname));
    NotificationCenter::post(QStringLiteral("turnOnUpload"));
    MainViewController::singleton()->background.checkTicketState();
    launch["unsent receipts"]();
}

AppDelegate::AppDelegate()
    : launch{
          {"keychain", [this] { Keychain::open([this] { secretsArrived(); }); }},
          {"request layer", [] { NetworkModel::sharedModel(); }},      // first: it says on which thread reports travel
          {"launch ad", [this] { launchAd.startLaunchAdRequest(); }},
          {"player", {}},
          {"network status", [this] {
               RIVONetworkManager::shareInstance();
               m_network = RIVONetworkManager::currentReachabilityStatus();
               NotificationCenter::observe(this, QStringLiteral("NetworkStatusChanged"), [this](const Notification &notice) {
                   networkChanged(qobject_cast<BaseViewController *>(notice.object.value<QObject *>()));     // by a setting
               });
           }},
          {"application type", [] { ApplicationConfig::configApplicationType(QStringLiteral("zoderi.iphone")); }},
          {"payment observer", {}},
          {"version tags", resetTagsAfterUpdate},
          {"channel order", updateChannelOrder},
          {"continue watching", TopFloatView::offerAgain},              // a killed program never was in the background
          {"pages", [this] {                                            // the start-up requests go out here
               m_pages = std::make_unique<ModalStack>(MainViewController::singleton());
               KeyWindow::shared().rootViewController = m_pages.get();
           }},
          {"launch screen or link", [this] {
               if (m_launchLink.isEmpty() && showLaunchView)
                   return showLaunchView();
               MainViewController::singleton()->loadAdFinish = true;
               openAppLink(m_launchLink);
           }},
          {"window", [this] { if (showWindow) showWindow(m_pages.get()); }},
          {"unsent receipts", {}},
          {"untold records", tellUntoldRecords},
          {"download engine", [] {
               static AppDownloadDelegate answers;
               DownloadModel::sharedModel().setConfigDelegate(&answers);
           }},
          {"download notices", {}},
          {"statistics", [] {
               BaseViewController::pageViewHook = StatisticsEngine::methodHasRun;
               KXStatisticsGUID::sharedGUID();
           }},
          {"push registration", [this] {
               registerForRemoteNotifications();
               NotificationCenter::observe(this, QStringLiteral("turnOnUpload"), [](const Notification &) { reportUserChange(); });
               postIndividualityPushWithAction(QStringLiteral("appstart"));
           }},
          {"social kits", {}},
          {"web user agent", {}},
      },
      becomeActive{
          {"foreground", [] { ApplicationConfig::singleton().isEnterGround = false; }},
          {"badge", [] { LocalNotifications::shared().applicationIconBadgeNumber = 0; }},
          {"kept reports", sendKeptReports},
          {"ticket", [] { MainViewController::singleton()->background.checkTicketState(); }},
      },
      enterBackground{
          {"local records", [] {
               ZodeRIPlayRecords::singleton().save();
               ZodeRIMyFavorites::singleton().save();
               ZodeRIWatchedStartTimes::singleton().save();
           }},
          {"finished downloads", [] { DownloadModel::sharedModel().saveFinishedFile(); }},
          {"launch ad", [this] {
               if (!launchAd.isLaunchAdRequestSuccess)
                   launchAd.startLaunchAdRequest();
           }},
          {"background", [] { ApplicationConfig::singleton().isEnterGround = true; }},
          {"channel order", [] { ChannelListManage::singleton().manageChannelData(); }},
      },
      terminate{
          {"player", {}},
          {"casting", {}},
      }
{
    theDelegate = this;
}

AppDelegate::~AppDelegate()
{
    theDelegate = nullptr;
    KeyWindow::shared().rootViewController = nullptr;
}

void AppDelegate::didFinishLaunching(const QString &link)
{
    m_launchLink = link;
    connect(&Surroundings::phone(), &Surroundings::linkOpened, this, [](const QString &link) {
        Surroundings::phone().setState(Surroundings::Active);          // a link brings the phone's application forward
        openAppLink(link);
    });
    connect(&Surroundings::phone(), &Surroundings::pushReceived, this, openPushedPage);
    const auto follow = [this](const QString &name, const Steps<> &steps) {
        NotificationCenter::observe(this, name, [&steps](const Notification &) { steps.run(); });
    };
    follow(didBecomeActiveNotification, becomeActive);
    follow(didEnterBackgroundNotification, enterBackground);
    follow(willTerminateNotification, terminate);
    Bus::keepUnheard();                                 // pages and stores report before the statistics have started
    launch.run();
    Bus::publishKept();
    becomeActive.run();
}
