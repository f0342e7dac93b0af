#include "MoviePlayerView/TVPlayer/BasePlayerViewController.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "platform/NotificationCenter.h"

void BasePlayerViewController::viewDidLoad()
{
    BaseViewController::viewDidLoad();
    removeObservers();
    addObservers(this);
}

void BasePlayerViewController::removeObservers() { NotificationCenter::remove(this); }

bool BasePlayerViewController::isNetConnected()
{
    const bool isReachable = RIVONetworkManager::shareInstance()->isReachable();
    if (!isReachable)
        showPlayingAlertWithTag(1001, "提示", "无网络", "确认", {});
    return isReachable;
}

#include "moc_BasePlayerViewController.cpp"
