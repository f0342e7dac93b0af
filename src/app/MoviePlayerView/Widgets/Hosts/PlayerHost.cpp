#include "MoviePlayerView/Widgets/Hosts/PlayerHost.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "ServiceApi/ApplicationConfig.h"
#include "platform/Log.h"
#include "platform/NotificationCenter.h"

void PlayerHost::addObservers(QObject *observer)
{
    using Handler = void (PlayerHost::*)();
    const std::pair<QString, Handler> handlers[]{
        {willResignActiveNotification, &PlayerHost::ResignActive},
        {didBecomeActiveNotification, &PlayerHost::BecomeActive},
        {didEnterBackgroundNotification, &PlayerHost::EnterBackground},
        {willEnterForegroundNotification, &PlayerHost::EnterForeground},
        {QStringLiteral("NetworkStatusChanged"), &PlayerHost::observeNetworkChanged},
    };
    for (const auto &[name, handler] : handlers)
        NotificationCenter::observe(observer, name, [this, handler = handler](const Notification &) { (this->*handler)(); });
}

void PlayerHost::ResignActive() { LogVerbose("", "ResignActive"); }
void PlayerHost::BecomeActive() { LogVerbose("", "BecomeActive"); }
void PlayerHost::EnterBackground() { LogVerbose("", "EnterBackground"); }
void PlayerHost::EnterForeground() { LogVerbose("", "EnterForeground"); }

bool PlayerHost::passReviewStateProcess(bool isUnderReview)
{
    return !isUnderReview || RIVONetworkManager::shareInstance()->isWifi();
}

bool PlayerHost::nonWifiPlayEnable() const
{
    return playOverCellular || !ApplicationConfig::getNonWifiAlter() || RIVONetworkManager::shareInstance()->isWifi();
}

// Questions

void PlayerHost::dismissAlert()
{
    if (alert)
        alert->dismiss();
}

void PlayerHost::showPlayingAlertWithTag(int tag, const QString &title, const QString &message, const QString &cancel,
                                         const QString &confirm)
{
    dismissAlert();
    alert = new AlertView(title, message, cancel, confirm, this, tag);
    alert->show();
}

void PlayerHost::showWifiOnlyAlert() { showPlayingAlertWithTag(WifiOnly, "提示", "请在WiFi环境下观看该视频", "返回", {}); }

QString PlayerHost::cellularName()
{
    const QString status = RIVONetworkManager::currentReachabilityStatus();
    return status.endsWith(u'G') ? status : QStringLiteral("3G/4G");
}

void PlayerHost::showContinueAlert(int tag)
{
    showPlayingAlertWithTag(tag, {}, QStringLiteral("陛下,是否要在%1网络下继续播放?").arg(cellularName()), "暂不", "继续");
}
