/*
 * Runs the ads before a video from the request to the end. applyNet resets the view and asks for a
 * template, startADs copies its ads into a queue, and startADsFromQueue plays them in turn until
 * the queue is empty and finishPlayBreaksQueue tells the delegate. Meanwhile a tick each second
 * works out the remaining time and gives up when playing stands still. Of the small and the large
 * overlay, only the one that suits the orientation reports to this view. The image shown on pause
 * comes from the same template.
 */
#include "unused/app/PlayerADView.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/Videos.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "Vast/VideoAd.h"
#include "platform/Device.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include "platform/Url.h"

PlayerADView::PlayerADView(const QRectF &frame, QObject *parent) : RotateView(frame, parent)
{
    delegate = static_cast<RotateViewDelegate *>(this);
    const QSizeF screen = Device::screenSize();
    landscapeSize = screen.transposed();
    // The axes are swapped because the turned view lies across the screen. A frame of 320 by 180
    // at the origin of a 320 by 480 screen gives (90 - 240, 160 - 160) = (-150, 0).
    landscapeOffset = {frame.center().y() - screen.height() / 2, screen.width() / 2 - frame.center().x()};     // to its middle
    for (BaseADControlView *overlay : overlays())
        overlay->hideButton();
    pauseView->adBlcok = [this](int code) { pauseViewTapped(code); };
    // Gives controlView its first value, the small overlay; the tick and the end of the ads rely
    // on there being one.
    rotateInterfaceOrientationChange(1, false);
    if (Device::systemVersionNumber() < 8)
        setOrientation(currentOrientation(), false);

    NotificationCenter::observe(this, QStringLiteral("notify_ad_pause"), [this](const Notification &) { showPauseADView(); });
    for (const auto &[name, orientation] : {std::pair{"notify_orientation_Portrait", 1}, {"notify_orientation_Landscape", 3}})
        NotificationCenter::observe(this, name, [this, orientation](const Notification &) {
            onNextTurn(this, [this, orientation] { setOrientation(orientation, true); });
        });
    addNotification();
}

void PlayerADView::addNotification()
{
    // Removing first keeps a second call from registering the observers twice.
    removeNotification();
    RotateView::addNotification();
    NotificationCenter::observe(this, willResignActiveNotification, [this](const Notification &) { ResignActive(); });
    NotificationCenter::observe(this, didBecomeActiveNotification, [this](const Notification &) { BecomeActive(); });
    NotificationCenter::observe(this, audioRouteNotification, [this](const Notification &change) { routeChange(change); });
}

// The observers of the pause and orientation notices, set in the constructor, aren't on this list,
// since addNotification wouldn't set them again.
void PlayerADView::removeNotification()
{
    RotateView::removeNotification();
    for (const QString &name : {willResignActiveNotification, didBecomeActiveNotification, audioRouteNotification})
        NotificationCenter::remove(this, name);
}

void PlayerADView::applyNet(const VideoAuthentication &video)
{
    m_request.cancel();                                 // its failure would skip the ads of this video
    stopTick();
    moviePlayer = nullptr;
    isHidden = true;
    isShowPauseAD = false;
    m_totalTime = m_adIndex = 0;
    isADPlaying = isShowAdDetail = false;
    m_reports.begin(integer(video.videoId), integer(video.collectionId), {});
    // The id is stored when the queue runs empty, also after skipped ads or a failed request.
    // Asked for again, the same video goes straight to the end of its ads; only the latest such id
    // is kept.
    if (m_playedVideoId == m_reports.videoID())
        return finishPlayBreaksQueue();

    const bool isNextEpisode = SourceStatisticsConn::sharedInstance().isAutoPlayNext;
    m_request.start(VideoAd::fields(4580, text(video.pcUrl), 110100, text(video.adParams), isNextEpisode),
                    [this](bool found) {
                        adTemplate = m_request.adTemplate;
                        found && !adTemplate->ads.isEmpty() ? startADs() : skipAD();
                    });
}

void PlayerADView::startADs()
{
    isADPlaying = true;
    isHidden = false;
    m_totalTime = m_remainingTime = int(adTemplate->videoTotalTime());
    DelayedCalls::after(1, this, "adTimeTick", [this] { adTimeTick(); });
    for (BaseADControlView *overlay : overlays())
        overlay->showButton();
    controlView.value()->setSurplusTime(m_totalTime);
    m_adList = adTemplate->ads;
    startADsFromQueue();
    OrvoStatisticsConn::postADData({}, false);
    m_reports.setAds(*adTemplate);
}

void PlayerADView::startADsFromQueue()
{
    if (m_adList.isEmpty()) {
        m_playedVideoId = m_reports.videoID();
        return finishPlayBreaksQueue();
    }
    // Counts from 1, so the running ad is adTemplate->ads[m_adIndex - 1].
    ++m_adIndex;
    m_currentAd = m_adList.takeFirst();
    for (BaseADControlView *overlay : overlays())
        overlay->hasDetailEvent(m_currentAd->clickThroughURL.isEmpty());
    // Without a player the position stays 0 and the remaining time stands still, until adTimeTick
    // has counted enough stalled ticks to skip the ads.
    if (m_currentAd->fileURL.isEmpty())                 // nothing plays, which is a stall
        return;
    m_currentAd->trackImpressions(buildPostDict());
    moviePlayer = std::make_unique<MPADMoviePlayer>(m_currentAd->fileURL, playerLayerView, [this] { finishCurrentAD(); });
}

void PlayerADView::finishCurrentAD()
{
    moviePlayer = nullptr;
    startADsFromQueue();
}

// Drops the whole queue and not just the running ad: finishCurrentAD then finds nothing left and
// ends the break. A request that brings no ads takes this way too, so the delegate is told in each
// case.
void PlayerADView::skipAD()
{
    m_adList.clear();
    finishCurrentAD();
}

void PlayerADView::finishPlayBreaksQueue()
{
    isADPlaying = isShowAdDetail = false;
    isFinishedADPlay = true;
    stopTick();
    moviePlayer = nullptr;
    controlView.value()->playOver();
    if (adDelegate)
        adDelegate->ADPlayerOver();
}

// Unlike skipAD, this neither tells the delegate nor marks the video as played, so its ads are
// asked for again next time.
void PlayerADView::exitADPlay()
{
    m_request.cancel();
    m_adList.clear();
    stopTick();
    moviePlayer = nullptr;
    isADPlaying = false;
    hidePauseADView();
    // The second argument is the time already played: of 30 seconds with 12 remaining, 18 are
    // reported. With a second or less to go, ads count as seen to the end and no quit is posted.
    if (m_remainingTime > 1 || !m_reports.hasAds())
        m_reports.postADQuit(m_adIndex, m_totalTime - m_remainingTime);
}

void PlayerADView::adTimeTick()
{
    // The next tick is set up before anything else, so that skipAD below can still cancel it
    // through stopTick.
    DelayedCalls::after(1, this, "adTimeTick", [this] { adTimeTick(); });
    int finished = 0;
    // Sums up the ads before the running one. With ads of 15, 15 and 10 seconds and a total of 40,
    // 5 seconds into the second one, 40 - 15 - 5 = 20 remain.
    for (int at = 0; at < m_adIndex - 1; ++at)
        finished += int(adTemplate->ads[at]->duration);
    const int position = moviePlayer ? std::max(0, int(moviePlayer->currentPlaybackTime())) : 0;
    const int remaining = int(adTemplate->videoTotalTime() - finished - position);
    const auto state = moviePlayer ? moviePlayer->playerState : MPADMoviePlayer::New;
    // A remaining time equal to that of the last tick is a stall, unless the player is paused or a
    // phone call is going on.
    const bool isStalled = remaining == m_remainingTime && state != MPADMoviePlayer::Paused && !Surroundings::phone().isInCall;
    stalledTicks = isStalled ? stalledTicks + 1 : 0;
    m_remainingTime = remaining;
    controlView.value()->setSurplusTime(remaining);
    // With a limit of 5 the sixth stalled tick in a row ends the ads; a netTimeout of 1 or more
    // replaces the 5. A player that reports Playing is spared, though its stalled ticks are still
    // counted.
    if (stalledTicks > (adTemplate->netTimeout < 1 ? 5 : adTemplate->netTimeout) && state != MPADMoviePlayer::Playing) {
        stalledTicks = 0;
        skipAD();
    }
}

void PlayerADView::stopTick()
{
    DelayedCalls::cancel(this, "adTimeTick");
    for (BaseADControlView *overlay : overlays())
        overlay->hideButton();
}

void PlayerADView::rotateInterfaceOrientationChange(int orientation, bool)
{
    if (controlView)
        controlView.value()->setDelegate(nullptr);
    // Orientation 1 makes this false, which is also index 0 of overlays(), the small one; other
    // values pick the large one.
    isLarge = pauseView->isLarge = orientation != 1;
    controlView = overlays()[isLarge];
    controlView.value()->setDelegate(this);
    // The tick updates only the current overlay, so the one that takes over has an old time until
    // now.
    if (isADPlaying)
        controlView.value()->setSurplusTime(m_remainingTime);
}

void PlayerADView::ADControlViewButtonCallback(int code)
{
    switch (code) {
    case BaseADControlView::Back: return clickControlButton();
    case BaseADControlView::SmallDetail: return clickADDetail();
    case BaseADControlView::LargeDetail:
        // The fall-through first brings the view back from full screen; the click is handled 0.1
        // seconds later.
        DelayedCalls::after(0.1, this, "clickADDetail", [this] { clickADDetail(); });
        [[fallthrough]];
    case BaseADControlView::LeaveFullScreen:
        ApplicationConfig::singleton().isLock = false;
        return leaveFullScreen();
    case BaseADControlView::Skip: return skipAD();
    // Pauses and leaves the decision to the delegate; the queue stays as it is.
    case BaseADControlView::VIPSkip:
        if (moviePlayer)
            moviePlayer->pause();
        return tell(VIPSkip);
    }
}

void PlayerADView::leaveFullScreen()
{
    NotificationCenter::post(QStringLiteral("notify_playview_small"));
    setOrientation(1, true);
}

void PlayerADView::clickControlButton()
{
    if (Device::systemVersionNumber() >= 8 && !isTransformed()) {
        const auto *screen = qobject_cast<ModalStack *>(KeyWindow::shared().rootViewController.value());
        // While the root screen is in another orientation the tap has no effect: the request goes
        // on and the delegate hears nothing.
        if (screen && screen->interfaceOrientation != 1)
            return;
        setOrientation(1, false, false);
    } else {
        setOrientation(1, true);
    }
    m_request.cancel();
    tell(Back);
}

void PlayerADView::clickADDetail()
{
    // The delayed call from the large overlay can come when the ads are already over.
    if (!isADPlaying)
        return;
    // While this is set, neither BecomeActive nor routeChange resumes the ad.
    isShowAdDetail = true;
    if (moviePlayer)
        moviePlayer->pause();
    m_currentAd->clickTracking(buildPostDict());
    tell(Detail, m_currentAd->clickThroughURL.toString(QUrl::FullyEncoded));
}

void PlayerADView::tell(Code code, const QString &info)
{
    if (adDelegate)
        adDelegate->ADViewClickButton(code, info);
}

void PlayerADView::showPauseADView()
{
    if (!adTemplate || adTemplate->imageAds.isEmpty())
        return;
    // Kept apart from m_currentAd, so that taps on the pause image are reported for the image's
    // own ad.
    m_pauseAd = adTemplate->imageAds.first();
    m_pauseAd->trackImpressions(buildPostDict());
    pauseView->adImage = QString::fromLatin1(addressToSend(m_pauseAd->fileURL));
    isShowPauseAD = true;
    isHidden = false;
}

void PlayerADView::hidePauseADView()
{
    isHidden = true;
    isShowPauseAD = false;
}

void PlayerADView::pauseViewTapped(int code)
{
    if (code == ADPauseView::Closed)
        return hidePauseADView();
    // The copied pointer keeps the ad alive through the calls below, even if m_pauseAd changes.
    const auto ad = m_pauseAd;
    ad->clickTracking(buildPostDict());
    if (ad->clickThroughURL.isEmpty() || !adDelegate)
        return;
    if (code == ADPauseView::LargeTapped)
        leaveFullScreen();
    tell(Detail, ad->clickThroughURL.toString(QUrl::FullyEncoded));
}

void PlayerADView::ResignActive()
{
    if (!moviePlayer)
        return;
    moviePlayer->pause();
    // Keeps routeChange from resuming the ad while the application is away.
    moviePlayer->isMoviePlayerEnterBackground = true;
}

void PlayerADView::BecomeActive()
{
    if (!moviePlayer)
        return;
    moviePlayer->isMoviePlayerEnterBackground = false;
    if (!isShowAdDetail)
        moviePlayer->play();
}

// Pulling the headphones out doesn't get rid of an ad.
void PlayerADView::routeChange(const Notification &notification)
{
    if (notification.userInfo[audioRouteReasonKey] != 2
        || notification.userInfo[previousAudioRouteKey] != QLatin1String("Headphones"))
        return;
    // The conditions are tested after the delay, since the ad may have ended or the application
    // gone to the background in between.
    DelayedCalls::after(0.3, this, "routeChange", [this] {
        if (moviePlayer && !moviePlayer->isMoviePlayerEnterBackground && !isShowAdDetail)
            moviePlayer->play();
    });
}

#include "moc_PlayerADView.cpp"
