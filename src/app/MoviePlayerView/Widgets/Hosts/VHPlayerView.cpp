#include "MoviePlayerView/Widgets/Hosts/VHPlayerView.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "platform/NotificationCenter.h"
#include "platform/Surroundings.h"
#include <QScopedValueRollback>

VHPlayerView::VHPlayerView(KXVideoPlayerViewTemple *video, KXVideoQueuePlayerViewTemple *ads, QObject *parent)
    : QObject(parent), videoPlayer(std::make_unique<KXVideoPlayer>(video))
{
    addObservers(this);
    holds.set(Holds::Background, Surroundings::phone().state() != Surroundings::Active);
    for (const Holds *one : {&holds, &OrvoPlayerUtils::players()}) {
        connect(one, &Holds::held, this, &VHPlayerView::wait);
        connect(one, &Holds::released, this, [this] {
            if (mayPlay() && !(m_staysPaused && videoPlayer && videoPlayer->state() == KXVideoPlayer::ContentPaused))
                goOn();
        });
    }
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
    connect(&holds, &Holds::changed, adManager.get(), [this] {      // a page lies over the ads, too
        adManager->holds.set(Holds::PageInFront, holds.isHeldFor(Holds::PageInFront));
    });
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

// What holds it

bool VHPlayerView::mayPlay() const { return !holds.isHeld() && !OrvoPlayerUtils::players().isHeld(); }

void VHPlayerView::wait()
{
    if (holds.isHeld() && OrvoPlayerUtils::players().isHeld())
        return;                                         // it did already
    m_staysPaused = videoPlayer && videoPlayer->state() == KXVideoPlayer::ContentPaused;
    pause();
}

void VHPlayerView::play()
{
    m_staysPaused = false;
    if (videoPlayer)
        videoPlayer->play();
}

void VHPlayerView::ResignActive()
{
    PlayerHost::ResignActive();
    holds.set(Holds::Background, true);
}

void VHPlayerView::BecomeActive()
{
    PlayerHost::BecomeActive();
    holds.set(Holds::Background, false);
}

void VHPlayerView::askPage(PageEvent event, const QString &info, bool external)
{
    if (delegate)
        delegate->playerControlEvent(event, info, external);
}

// Turning

void VHPlayerView::setOrientation(int orientation)
{
    if (OrvoPlayerUtils::shareInstance().mayTurn())
        turn(orientation);
}

void VHPlayerView::standUpright()
{
    if (OrvoPlayerUtils::shareInstance().isEnablePlay)
        turn(Portrait);
}

void VHPlayerView::turn(int orientation)
{
    const QScopedValueRollback turning(isTurning, true);
    lastOrientation = orientation;
    isFullScreen = orientation != Portrait;
    setFullScreen(isFullScreen);
    Surroundings::phone().setOrientation(Surroundings::Orientation(orientation));
    if (auto *pages = qobject_cast<ModalStack *>(KeyWindow::shared().rootViewController))
        pages->attemptRotationToDeviceOrientation();    // the phone may have stood so before the pages were let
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
    if (OrvoPlayerUtils::shareInstance().mayTurn() && currentOrientation() != lastOrientation)
        setOrientation(currentOrientation());
}

#include "moc_VHPlayerView.cpp"
