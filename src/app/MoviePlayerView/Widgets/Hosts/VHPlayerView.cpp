#include "MoviePlayerView/Widgets/Hosts/VHPlayerView.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "platform/NotificationCenter.h"
#include "platform/Surroundings.h"

VHPlayerView::VHPlayerView(KXVideoPlayerViewTemple *video, KXVideoQueuePlayerViewTemple *ads, QObject *parent)
    : QObject(parent), videoPlayer(std::make_unique<KXVideoPlayer>(video))
{
    addObservers(this);
    NotificationCenter::observe(this, "kNotifyPlayerGetURL", [this](const Notification &) { playerGetTruthURL(); });
    NotificationCenter::observe(this, orientationNotification, [this](const Notification &) { orientationChange(); });
    if (video)
        video->setParent(this);
    videoView = video;
    videoPlayer->setDelegate(this);
    if (!ads)
        return;
    ads->setParent(this);
    adView = ads;
    adManager = std::make_unique<KXADNetManager>(ads);
    adManager->setDelegate(this);
}

VHPlayerView::~VHPlayerView()
{
    if (adManager)
        adManager->exitADPlay();
}

void VHPlayerView::setVideoID(const QString &videoID)
{
    if (m_videoID.isNull() || videoID != m_videoID)
        isEndFisrtPlay = false;
    m_videoID = videoID;
    if (!videoID.isNull())
        applyNet();
}

void VHPlayerView::applyNet()
{
    if (adManager)
        adManager->exitADPlay();
    if (videoPlayer)
        videoPlayer->stop();
    if (videoView)
        videoView->initLoadingView();
}

void VHPlayerView::reloadFromScratch()
{
    if (!videoPlayer)
        return;
    videoPlayer->stop();
    videoPlayer->reloadCurrentVideoTrack();
}

void VHPlayerView::askPage(PageEvent event, const QString &info, bool external)
{
    if (delegate)
        delegate->playerControlEvent(event, info, external);
}

// Turning

static bool mayTurn()
{
    const OrvoPlayerUtils &players = OrvoPlayerUtils::shareInstance();
    return !players.isRotateLock && players.isEnablePlay;
}

void VHPlayerView::setOrientation(int orientation)
{
    if (!mayTurn())
        return;
    lastOrientation = orientation;
    isFullScreen = orientation != Portrait;
    setFullScreen(isFullScreen);
    Surroundings::phone().setOrientation(Surroundings::Orientation(orientation));
    if (auto *pages = qobject_cast<ModalStack *>(KeyWindow::shared().rootViewController))
        pages->attemptRotationToDeviceOrientation();    // the phone may have stood so before the pages were let
}

void VHPlayerView::setOrientation1(int orientation)
{
    if (orientation != lastOrientation)
        setOrientation(orientation);
}

int VHPlayerView::currentOrientation() const
{
    switch (Surroundings::phone().orientation()) {
    case Surroundings::Portrait:
    case Surroundings::PortraitUpsideDown:
        return Portrait;
    case Surroundings::LandscapeLeft:                   // the phone to its left, the picture to the right
        return LandscapeRight;
    case Surroundings::LandscapeRight:
        return LandscapeLeft;
    }
    return lastOrientation;
}

void VHPlayerView::orientationChange()
{
    if (mayTurn() && currentOrientation() != lastOrientation)
        setOrientation(currentOrientation());
}

#include "moc_VHPlayerView.cpp"
