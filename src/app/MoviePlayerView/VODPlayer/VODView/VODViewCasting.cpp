#include "MoviePlayerView/VODPlayer/VODView/VODView.h"

// The film on a renderer. None is ever found yet, so a cast only ends.

void VODView::followCasts()
{
    DLNAManager &manager = DLNAManager::sharedManager();
    DLNAManagerDidUpdateDevices(&manager, manager.availableDevices());
    flag(m_video->ispayment) ? manager.removeDelegate(this) : manager.addDelegate(this);
}

void VODView::DLNAManagerDidUpdateDevices(DLNAManager *manager, const QList<MediaDevicePtr> &devices)
{
    const bool isOpen = !devices.isEmpty() && manager->isDLNAAvailable() && !flag(m_video->ispayment)
        && m_video->DLNASources.count() > 0;
    for (BaseControlView *layer : layers())
        layer->setIsDLNAEntryOpen(isOpen);
}

void VODView::showCastState(int state)
{
    for (BaseControlView *layer : layers())
        layer->showDLNAControlView(state);
}

// A cast goes on with the new film.
void VODView::forwardDLNA()
{
    vodTrack = std::make_shared<VODPlayerTrack>();
    vodTrack->hasNext = hasNextVideo();
    vodTrack->setVideoObject(m_video);
    adManager->isFinishedADPlay = false;
    wVideoView->initVideoView(vodTrack);
    if (isPresent(m_video->duration)) {
        wVideoView->duration = number(m_video->duration);
        for (BaseControlView *layer : layers())
            layer->setPlayTime(0, 0, wVideoView->duration);
    }
    followCasts();
    routeDLANMediaItem();
}

void VODView::routeDLANMediaItem() { stopDLNA(); }

void VODView::stopDLNA()
{
    const double progress = wVideoView->controlView ? wVideoView->controlView->getPlaySliderValue() : 0;
    DLNAManager::sharedManager().stopDLNA();
    if (adManager->isFinishedADPlay) {
        play();
        videoPlayer->seekTime(wVideoView->duration * progress);
    } else {
        DLNADidStop();
    }
    showCastState(DLNAManager::Idle);
}
