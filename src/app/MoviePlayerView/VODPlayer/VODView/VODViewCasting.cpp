#include "BaseKit/Addresses.h"
#include "MoviePlayerView/VODPlayer/Casting/DLNAChoiceView.h"
#include "MoviePlayerView/VODPlayer/Casting/FullscreenDLNAChoiceView.h"
#include "MoviePlayerView/VODPlayer/VODView/VODView.h"
#include "NetworkModel/CDNApi.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "platform/HeldTime.h"
#include "platform/RunLoop.h"
#include "platform/Url.h"

// The film on a renderer: from the viewer's choice, through the dispatcher, until it goes on here.

void VODView::followCasts()
{
    DLNAManager &manager = DLNAManager::sharedManager();
    DLNAManagerDidUpdateDevices(&manager, manager.availableDevices());
    flag(m_video->ispayment) ? manager.removeDelegate(this) : manager.addDelegate(this);
}

void VODView::showDLNAChoiceView()
{
    const auto chosen = [self = QPointer(this)](const MediaDevicePtr &device) {
        if (self && !self->m_isDismissed)
            self->didChosenDLNADevice(device);
    };
    if (wVideoView->controlView == wVideoView->smallControlPlayView)
        wVideoView->smallControlPlayView->showDLNAChoiceView()->addObserverForDLNAChoice(chosen);
    else
        wVideoView->largeControlPlayView->showDLNAChoiceView()->addObserverForDLNAChoice(chosen);
}

void VODView::didChosenDLNADevice(const MediaDevicePtr &device)
{
    if (!device)
        return;
    const bool isBeforeFilm = holds.isHeldFor(Holds::Ads) || (isFilmOpen() && (wVideoView->duration <= 0 || m_isPlayEnd));
    holds.set(Holds::Casting, true);
    endAds();                                           // a break may have begun behind the list of renderers
    for (BaseControlView *layer : layers())
        layer->currentDevice = device;
    configDLNAControlViewButton();
    showDLNAControlViewState(DLNAManager::Connecting);
    DLNAManager::sharedManager().stopDLNA();
    if (isBeforeFilm) {
        videoPlayer->stop();                            // it has only been loading, maybe behind the ads, or is over
        if (m_isPlayEnd)
            beginAnotherPlay();
        return forwardDLNA();
    }
    if (isFilmOpen())
        return routeDLANMediaItem();
    DLNAManager::sharedManager().startDLNAState();      // the answer casts the film
    if (!m_sourceRequest.operation())
        applyNet();
}

void VODView::configDLNAControlViewButton()
{
    for (BaseControlView *layer : layers()) {
        layer->dlnaControlView->stopDLNA = [this] {
            if (!m_isDismissed)
                stopDLNA();
        };
        layer->dlnaControlView->DLNABlankAreaAction = [this, layer] {
            if (!m_isDismissed)
                didChosenDLNADevice(layer->currentDevice.lock());
        };
    }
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
            layer->setPlayTime(vodTrack->lastDurationWatchedInSeconds(), 0, wVideoView->duration);
    }
    followCasts();
    routeDLANMediaItem();
}

void VODView::changeDLNADefinition(int definition)
{
    vodTrack->changeDefine(definition);
    vodTrack->isChangeDefineRetryCDN = true;            // until it is loaded here, too
    wVideoView->initVideoView(vodTrack);
    routeDLANMediaItem();
}

// Of the definition being watched, or else the last that has one.
static std::shared_ptr<DLNAVideoSource> sourceToCast(const VideoAuthentication &video, int definition)
{
    std::shared_ptr<DLNAVideoSource> chosen;
    for (const auto &source : video.DLNASources.all()) {
        if (integer(source->definition) == definition)
            return source;
        if (integer(source->definition) >= 0)
            chosen = source;
    }
    return chosen;
}

void VODView::routeDLANMediaItem()
{
    DLNAManager::sharedManager().startDLNAState();
    showDLNAControlViewState(DLNAManager::Connecting);
    const VideoAuthentication &video = *vodTrack->videoObject();
    const auto source = sourceToCast(video, vodTrack->defineType());
    if (!source || text(source->url).isEmpty())
        return stopDLNA();
    const QString id = text(video.videoId), name = text(video.videoName), title = name + u' ' + text(source->name);
    onGlobalQueue([self = QPointer(this), route = ++m_castRoute, url = text(source->url), id, name, title] {
        const Url stream = webAddress(CDNApi::getCDNDic(url, id, name, false).value(QStringLiteral("info")).toString());
        onMainThread([=] {
            DLNAManager &manager = DLNAManager::sharedManager();
            if (!self || self->m_isDismissed || route != self->m_castRoute || manager.currentDLNAState() != DLNAManager::Connecting)
                return;                                 // stopped, left or chosen anew meanwhile
            manager.DLNAToDevice(self->layers().first()->currentDevice.lock(),
                                 {title, QString::fromLatin1(addressToSend(stream)), self->sliderPosition(), self->wVideoView->duration});
        });
    });
}

double VODView::sliderPosition() const
{
    return wVideoView->controlView ? wVideoView->duration * wVideoView->controlView->getPlaySliderValue() : 0;
}

// As last shown. The next time, the film goes on from there.
void VODView::keepRendererPlace()
{
    const double position = sliderPosition();
    if (!holds.isHeldFor(Holds::Casting) || position < 1)
        return;
    vodTrack->totalVideoDuration = wVideoView->duration;
    vodTrack->setLastDurationWatchedInSeconds(position);
}

void VODView::closeFilm()
{
    videoPlayer->stop();                                // which keeps the place where it was left here
    keepRendererPlace();
}

void VODView::stopDLNA()
{
    const double position = sliderPosition();           // as last shown: a renderer that has stopped is at 0
    wVideoView->currentTime = position;
    DLNAManager::sharedManager().stopDLNA();
    if (!isFilmOpen()) {
        holds.set(Holds::Casting, false);
    } else if (adManager->isFinishedADPlay
               && (vodTrack->isChangeDefineRetryCDN || videoPlayer->state() == KXVideoPlayer::ContentLoading)) {    // which can't be sought in
        reloadFromScratch();
        vodTrack->setIsPlayedToEnd(false);
        vodTrack->setLastDurationWatchedInSeconds(position);
        vodTrack->soughtTime.reset();                   // from before the cast
        holds.set(Holds::Casting, false);
    } else if (adManager->isFinishedADPlay) {
        holds.set(Holds::Casting, false);
        if (mayPlay())
            goOn();                                     // though it had been paused before the cast
        playFrom(position);
    } else {
        keepRendererPlace();                            // it was never loaded here; the next load goes on from there
        holds.set(Holds::Casting, false);
        DLNADidStop();
    }
    showDLNAControlViewState(DLNAManager::Idle);
    if (!isFilmOpen() && !m_sourceRequest.operation())
        openAnew();                                     // the next film, which was asked for there and not answered
}

// By its own remote control, or because the film is over.
void VODView::rendererDidStop()
{
    DLNAManager &manager = DLNAManager::sharedManager();
    const MediaDevicePtr renderer = manager.currentDLNADevice();
    if (m_isPausedThere || !renderer || DelayedCalls::now() - renderer->lastPosition > 60)     // the phone slept: it may have been stopped long ago
        return stayPaused();
    if (!manager.isAtEnd())
        return stopDLNA();
    manager.startDLNAState();                           // the next film is cast, too
    showDLNAControlViewState(DLNAManager::Connecting);
    vodTrack->setIsPlayedToEnd(true);
    SourceStatisticsConn::sharedInstance().isAutoPlayNext = true;
    nextVideo();
    if (!m_isPlayEnd)
        return;
    closeFilm();
    endCast();
}

// Here, too, also when the film would have to load first.
void VODView::stayPaused()
{
    if (videoPlayer->state() == KXVideoPlayer::ContentPaused && !vodTrack->isChangeDefineRetryCDN) {
        videoPlayer->seekTime(sliderPosition());        // first, or a moment from before the cast is heard
        stopDLNA();
        pause();
    } else {
        closeFilm();
        wVideoView->currentTime = sliderPosition();     // which the controls show again after a turn
        endCast();
        wVideoView->playerLayerView->showPicture({});   // it is of the film before
        wVideoView->freshPlayerState(KXVideoPlayer::PlayerDismissed, KXVideoPlayer::ContentPaused);
    }
    wVideoView->controlView->setControlViewHide(false, BaseControlView::Fade);      // the play button says so
}

void VODView::endCast()
{
    DLNAManager::sharedManager().stopDLNA();
    holds.set(Holds::Casting, false);
    showDLNAControlViewState(DLNAManager::Idle);
}

void VODView::showDLNAControlViewState(int state)
{
    for (BaseControlView *layer : layers())
        layer->showDLNAControlView(state);
    if (state == DLNAManager::Playing || state == DLNAManager::Paused || state == DLNAManager::Failed)
        wVideoView->showRendererState();
}

// What the manager tells

void VODView::DLNAManagerDidUpdateDevices(DLNAManager *manager, const QList<MediaDevicePtr> &devices)
{
    const bool isOpen = !devices.isEmpty() && manager->isDLNAAvailable() && !flag(m_video->ispayment)
        && m_video->DLNASources.count() > 0;
    for (BaseControlView *layer : layers())
        layer->setIsDLNAEntryOpen(isOpen);
}

void VODView::DLNAManagerDidUpdateDevice(DLNAManager *, const MediaDevicePtr &device)
{
    if (!device->isEqualToMediaDevice(layers().first()->currentDevice.lock()))
        return;
    wVideoView->showRendererState();
    if (!device->isPlaying && !device->isPause)
        return;
    const bool isTold = number(vodTrack->videoObject()->duration) > 0 || vodTrack->totalVideoDuration > 0;
    const bool isLonger = device->position > wVideoView->duration && device->duration > device->position;
    if (!isTold || isLonger)                            // here nobody knows it
        wVideoView->duration = double(std::max(device->duration, device->position));
    wVideoView->showRendererTime(double(device->position));
    vodTrack->playsAt(sliderPosition());
}

void VODView::DLNAManagerDidUpdateState(DLNAManager *, int state)
{
    if (state == DLNAManager::Stopped)
        return rendererDidStop();
    m_isPausedThere = state == DLNAManager::Paused;
    showDLNAControlViewState(state);
}
