#include "MoviePlayerView/VODPlayer/VODView/VODView.h"
#include "NetworkModel/JsonHttpOperation.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"

// What covers the film when it can't play. Panels are shown in portrait, under the bar with the back button.

// Nobody would see a panel while the full screen is locked.
void VODView::releaseLockedFullScreen()
{
    bool &isRotateLock = OrvoPlayerUtils::shareInstance().isRotateLock;
    if (!isRotateLock || wVideoView->controlView != wVideoView->largeControlPlayView)
        return;
    isRotateLock = false;
    wVideoView->largeControlPlayView->setisLock();
}

void VODView::makeWayForPanel()
{
    releaseLockedFullScreen();
    setOrientation(Portrait);
    NotificationCenter::post("notify_orientation_Portrait");
    OrvoPlayerUtils::shareInstance().isEnablePlay = false;
    for (BaseControlView *layer : layers())
        layer->setVideoTitle(text(m_video->videoName));         // it no longer loads
}

void VODView::showControlsSoon()
{
    m_showingControls(500, [this] { wVideoView->smallControlPlayView->setControlViewHide(false, BaseControlView::Slide); });
}

void VODView::asyncAddAuthView(int code, const QString &message, const QString &info, const Buttons &middle, const Button &bottom)
{
    DelayedCalls::after(0, this, openingAction, [=, this] { showAuthentication(code, message, info, middle, bottom); });
}

void VODView::showAuthentication(int code, const QString &message, const QString &info, const Buttons &middle,
                                 const Button &bottom)
{
    makeWayForPanel();
    wVideoView->smallControlPlayView->showAuthentication(code, message, info, middle, bottom, videoID().toLongLong());
    showControlsSoon();
}

void VODView::asyncShowError(int code, const QString &message)
{
    onMainThreadAndWait([&] {
        if (!m_isDismissed)
            showErrorPanel(code, message);
    });
}

void VODView::showErrorPanel(int code, const QString &message)
{
    m_heldBack = HeldBack::Nothing;                     // the panel's button decides what comes next
    makeWayForPanel();
    wVideoView->smallControlPlayView->showError(code, message, [=, this](int tag) { errorPanelAnswered(code, tag); });
    showControlsSoon();
}

void VODView::errorPanelAnswered(int code, int tag)
{
    if (tag == ErrorTipsView::Feedback)
        return presentOverPlayer(ZoderiJsonHttpOperation::buildPath("/help/feedback.html?bid=2"));
    if (tag != ErrorTipsView::Retry)
        return;
    if (code == 10030 || code == -1009) {
        getSourceStatus = true;
        return applyNet();
    }
    vodTrack->isManualRetryCDN = true;
    reloadFromScratch();
}

void VODView::cancelButtonClickedOnAlertView(AlertView *alert)
{
    if (alert->tag == WifiOnly)
        askPage(Leave);
}
