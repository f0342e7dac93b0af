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

void VODView::manullyExitOverCellular()
{
    if (delegate && !isEndFisrtPlay)
        OrvoStatisticsConn::buildPlayEventWithAct("pv", "cancel", 1);
    CellularPlayerView::manullyExitOverCellular();
}
