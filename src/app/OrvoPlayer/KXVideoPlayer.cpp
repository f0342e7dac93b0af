#include "OrvoPlayer/KXVideoPlayer.h"
#include "OrvoPlayer/OpenMedia.h"
#include "platform/Log.h"
#include "platform/RunLoop.h"
#include "platform/ScreenSaver.h"
#include <array>

static double loadingTimeOut = 45;
void KXVideoPlayer::setLoadingTimeOutTime(double seconds) { loadingTimeOut = seconds; }

QString KXVideoPlayer::playerStateDescription(int state)
{
    static const std::array names{"Unknown", "ContentLoading", "ContentPlaying", "ContentPaused",
                                  "PlayerSuspend", "player Seeking", "Player Dismissed", "Player Error"};
    return state >= 0 && state < int(names.size()) ? QString::fromLatin1(names[state]) : QString();
}

KXVideoPlayer::KXVideoPlayer(KXVideoPlayerViewTemple *videoView, QObject *parent)
    : QObject(parent), m_videoView(videoView)
{
    prepareMedia();                                     // while its page waits for the service
}

KXVideoPlayer::~KXVideoPlayer() = default;              // the item goes at once, and what waits goes with the object

double KXVideoPlayer::currentPlayTime() const
{
    return m_item ? m_time : 0;
}

// States. The delegate, the view and whoever hears of a change may change the state again or delete the player.

bool KXVideoPlayer::changeStateTo(State state)
{
    const QPointer alive(this);
    const State old = m_state;
    const TrackPtr track = m_track;
    const auto isIn = [=, load = m_load](State expected) {
        return alive && alive->m_load == load && alive->m_state == expected;
    };
    if ((m_delegate && !m_delegate->shouldVideoPlayerChangeStateTo(this, state)) || !isIn(old))
        return false;
    if (m_delegate)
        m_delegate->videoPlayerWillChangeStateTo(this, track, state);
    if (!isIn(old))
        return false;
    if ((state == ContentPaused || state == PlayerDismissed) && old != ContentLoading && m_item)
        keepPlace(m_time);
    m_state = state;
    enter(state);
    LogDebug("", QStringLiteral("player state: %1 -> %2").arg(playerStateDescription(old), playerStateDescription(state)));
    if (m_delegate)
        m_delegate->videoPlayerDidChangeStateFrom(this, track, old);
    if (isIn(state) && m_delegate)
        m_delegate->videoPlayerOldStateNewState(this, old, state);
    if (isIn(state) && m_videoView)
        m_videoView->freshPlayerState(old, state);
    return isIn(state);
}

void KXVideoPlayer::enter(State state)
{
    stopWaiting();
    switch (state) {
    case ContentPlaying:
        m_item->play();
        m_screen = holdOffScreenSaver();
        break;
    case ContentPaused:
        m_item->pause();
        m_screen.reset();
        if (m_doing == Stalled)                         // whether it still does shows when it plays again
            m_doing = Nothing;
        break;
    case PlayerSuspend:
        waitFor(SuspendTimeOut);
        break;
    case PlayerSeeking:
        waitFor(SeekTimeOut);
        break;
    case PlayerDismissed:
    case PlayerError:
        m_item.reset();
        m_screen.reset();
        break;
    case Unknown:
    case ContentLoading:
        break;
    }
}

static const QByteArray timeOutAction = "timeOut", reloadAction = "reload";

void KXVideoPlayer::waitFor(TimeOut kind)
{
    stopWaiting();
    DelayedCalls::after(loadingTimeOut, this, timeOutAction, [=, this] {
        if (m_delegate)
            m_delegate->videoPlayerNotifyTimeOut(this, m_track, kind);
    });
}

void KXVideoPlayer::stopWaiting() { DelayedCalls::cancel(this, timeOutAction); }

// Loading

void KXVideoPlayer::loadVideoWithTrack(const TrackPtr &track)
{
    const QPointer alive(this);
    DelayedCalls::cancel(this, reloadAction);
    if (!track || (m_delegate && !m_delegate->shouldVideoPlayerStartVideo(this, track)) || !alive)
        return;
    if (m_item)
        m_item->pause();
    m_item.reset();
    m_time = m_shownTime = 0;
    m_track = track;
    const int load = ++m_load;
    if (!changeStateTo(ContentLoading) || load != m_load)
        return;
    track->getTruthUrl([alive, load](const Url &url) {
        if (alive && load == alive->m_load && alive->m_state == ContentLoading)
            alive->open(url);
    });
}

void KXVideoPlayer::reloadCurrentVideoTrack()
{
    DelayedCalls::cancel(this, reloadAction);
    DelayedCalls::after(0, this, reloadAction, [this] {
        const QPointer alive(this);
        pause();
        if (alive)
            loadVideoWithTrack(TrackPtr(m_track));
    });
}

void KXVideoPlayer::open(const Url &url)
{
    if (url.isEmpty())
        return fail(PlayerFailure::NoStream, QStringLiteral("player URL is Nil;"));
    const QPointer alive(this);
    const int load = m_load;
    const auto isCurrent = [&] { return alive && m_load == load && m_state == ContentLoading; };
    m_track->streamURL = url;
    NotificationCenter::post(QStringLiteral("kNotifyPlayerGetURL"), QVariant::fromValue<QObject *>(this));
    if (!isCurrent())
        return;
    waitFor(LoadingTimeOut);
    if (m_videoView)
        m_videoView->initVideoView(m_track);
    if (!isCurrent())
        return;
    m_openedUrl = url;
    m_doing = Opening;
    m_item = openMedia(url, this, m_videoView ? m_videoView->playerLayerView : nullptr);
    if (!m_item && changeStateTo(PlayerError))
        fail(PlayerFailure::NoPlayer, QStringLiteral("no media player"));
}

double KXVideoPlayer::placeToBegin(double total) const
{
    const double start = m_track->soughtTime.value_or(m_track->lastDurationWatchedInSeconds());
    if (start > total - 0.5)                            // at its end or beyond, or something live
        return 0;
    return start > 5 && !m_track->soughtTime ? start - 5 : start;       // the viewer comes back, and finds the thread again
}

void KXVideoPlayer::mediaDidLoad()
{
    if (m_track->streamURL != m_openedUrl)
        return fail(PlayerFailure::NoStream, QStringLiteral("_asset.URL is not equal streamURL!!!;"));
    const double total = m_item->duration();
    m_track->totalVideoDuration = total;
    const double start = placeToBegin(total);
    m_track->soughtTime.reset();
    m_time = start;
    m_ticks.jumpTo(start);
    if (start > 0)
        m_item->seek(start);                            // still opening until it is there
    else
        becomeReady();
}

// It can play from here on. Until the delegate agrees the state stays, and every `play` asks again.
void KXVideoPlayer::becomeReady()
{
    m_doing = Nothing;
    m_shownTime = m_time;
    stopWaiting();
    if (m_state == ContentPaused)
        return keepPlace(m_time);
    const QPointer alive(this);
    if (!changeStateTo(ContentPlaying) && alive && m_item && m_state != ContentPlaying)
        m_item->pause();
}

// A place that can't be shown must not be where the film begins for ever.
void KXVideoPlayer::keepPlace(double time)
{
    const bool isThere = m_doing != Seeking;
    m_track->setLastDurationWatchedInSeconds(isThere ? time : m_shownTime);
    m_track->soughtTime = isThere ? time : m_time;
}

// What the viewer and the pages do

void KXVideoPlayer::play()
{
    if (!m_item && m_state == ContentPaused)            // it broke meanwhile
        return loadVideoWithTrack(TrackPtr(m_track));
    if (!m_item || m_state == ContentPlaying)
        return;
    if (m_doing == Nothing)
        changeStateTo(ContentPlaying);
    else if (m_doing == Seeking && m_state == ContentPaused)
        changeStateTo(PlayerSeeking);
}

void KXVideoPlayer::pause()
{
    if (m_item && (m_state == ContentPlaying || m_state == PlayerSuspend || m_state == PlayerSeeking))
        changeStateTo(ContentPaused);
}

void KXVideoPlayer::stop()
{
    DelayedCalls::cancel(this, reloadAction);
    if (m_state == Unknown || m_state == PlayerDismissed)
        return;
    const TrackPtr track = m_track;
    if (changeStateTo(PlayerDismissed))
        track->isVideoLoadedBefore = true;
}

void KXVideoPlayer::seekTime(double seconds)
{
    if (!m_item || m_state == ContentLoading)
        return;
    if (m_state == PlayerSeeking)
        waitFor(SeekTimeOut);
    else if (!changeStateTo(PlayerSeeking))
        return;
    const double total = m_item->duration();
    m_time = std::max(0., total > 0 ? std::min(seconds, total) : seconds);
    m_ticks.jumpTo(m_time);
    m_track->setIsPlayedToEnd(false);                   // until it gets there
    m_doing = Seeking;
    m_item->seek(m_time);
}

// What the item tells

void KXVideoPlayer::mediaDidSeek()
{
    if (m_doing == Opening || m_doing == Seeking)
        becomeReady();
}

void KXVideoPlayer::mediaDidMove()
{
    if (m_state != ContentPlaying)
        return;
    const QPointer alive(this);
    m_time = m_shownTime = m_item->currentTime();
    while (alive && m_state == ContentPlaying) {
        const auto time = m_ticks.next(m_time);
        if (!time)
            return;
        observe(*time);
    }
}

void KXVideoPlayer::observe(double time)
{
    const QPointer alive(this);
    const double lastTime = m_ticks.exchangeLastTime(time);
    const TrackPtr track = m_track;
    track->currentVideoDuration = time;
    if (m_delegate)
        m_delegate->videoPlayerDidPlayFrame(this, track, time, lastTime);
    if (alive && m_item && m_item->duration() > 1) {
        NotificationCenter::post(durationDidLoadNotification, QVariant::fromValue<QObject *>(this),
                                 {{QStringLiteral("duration"), m_item->duration()},
                                  {QStringLiteral("loadingTime"), m_item->loadedTime()},
                                  {QStringLiteral("scrubberValue"), time},
                                  {QStringLiteral("hasNextVideo"), track->hasNext},
                                  {QStringLiteral("hasPreviousVideo"), track->hasPrevious}});
    }
    if (alive && m_videoView)
        m_videoView->hideControlsIfNecessary();
}

void KXVideoPlayer::mediaDidStall()
{
    if (m_state != ContentPlaying)
        return;
    m_doing = Stalled;
    changeStateTo(PlayerSuspend);
}

void KXVideoPlayer::mediaDidResume()
{
    if (m_doing == Stalled)
        becomeReady();
}

void KXVideoPlayer::mediaDidEnd()
{
    const QPointer alive(this);
    const TrackPtr track = m_track;
    const int load = m_load;
    m_doing = Ended;
    m_time = m_shownTime = m_item->duration();
    track->currentVideoDuration = m_time;
    track->setIsPlayedToEnd(true);                      // before it is told where it ended
    changeStateTo(ContentPaused);
    if (alive && m_delegate && load == m_load)
        m_delegate->videoPlayerDidPlayToEnd(this, track);
}

void KXVideoPlayer::mediaDidFail(Failure failure, const Error &error)
{
    if (failure != Broken)
        return fail(failure == NotFound ? PlayerFailure::NoStream : PlayerFailure::NoFilm, error.description, error);
    if (m_state == ContentPaused)                       // and so it stays: it is opened anew when it shall play on
        return m_item.reset();
    const QPointer alive(this);
    const int load = m_load;
    if (m_state != ContentLoading)                      // else nobody has seen it there
        keepPlace(m_item->currentTime());
    changeStateTo(PlayerError);
    if (alive && load == m_load)
        fail(PlayerFailure::BrokeOff, error.description, error);
}

void KXVideoPlayer::fail(int code, const QString &message, const Error &error)
{
    const QPointer alive(this);
    const TrackPtr track = m_track;
    stopWaiting();
    m_item.reset();
    LogError("PlayerKit|", QStringLiteral("%1 %2").arg(code).arg(message));
    if (m_delegate)
        m_delegate->handleErrorCodeCustomMessage(code, track, message);
    if (alive && m_delegate)
        m_delegate->handleErrorCodeError(code, track, error);
}

#include "moc_KXVideoPlayer.cpp"
