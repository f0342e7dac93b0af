#include "MainView/MainViewController.h"
#include "MoviePlayerView/VODPlayer/VODView/VODView.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "UIHelpper/Alerts/Toast.h"

// A film on a network that may not be used, or isn't there.

// A download needs none.
bool VODView::nonWifiPlayEnable() const { return vodTrack->isLocalFile() || CellularPlayerView::nonWifiPlayEnable(); }

void VODView::observeNetworkChanged()
{
    if (m_isDismissed)
        return;
    if (vodTrack->isLocalFile())
        return showToastWithMessage(MainViewController::singleton(), "正在使用缓存播放!");
    CellularPlayerView::observeNetworkChanged();
}

void VODView::showNoNetwork()
{
    videoPlayer->stop();
    asyncShowError(-1009, "报告！您的网络连接异常，点我重试～");
}

// What can't be loaded now waits for the viewer's yes or for Wi-Fi.
void VODView::holdBack(HeldBack what)
{
    m_heldBack = what;
    if (!isNetConnected())
        showNoNetwork();
    else if (what == HeldBack::Opening)
        showCellularPackAlert();
    else if (!isAskingOverCellular())
        observeNetworkChanged();
}

void VODView::resumeOnNetwork()
{
    if (m_heldBack == HeldBack::Nothing)
        return play();
    if (!nonWifiPlayEnable() || (m_heldBack == HeldBack::Opening && notNeedRetrySource))
        return;
    switch (std::exchange(m_heldBack, HeldBack::Nothing)) {
    case HeldBack::Opening: return applyNet();
    case HeldBack::Film: return playVideo();
    case HeldBack::Stream: return reloadFromScratch();
    case HeldBack::Nothing: break;
    }
}

void VODView::manullyExitOverCellular()
{
    if (delegate && !isEndFisrtPlay)
        OrvoStatisticsConn::buildPlayEventWithAct("pv", "cancel", 1);
    CellularPlayerView::manullyExitOverCellular();
}
