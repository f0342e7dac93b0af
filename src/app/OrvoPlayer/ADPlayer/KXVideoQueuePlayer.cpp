#include "OrvoPlayer/ADPlayer/KXVideoQueuePlayer.h"
#include "OrvoPlayer/ADPlayer/ADCacheManager.h"
#include "OrvoPlayer/KXVideoPlayer.h"
#include "OrvoPlayer/OpenMedia.h"
#include "platform/Log.h"
#include "platform/ScreenSaver.h"

using State = KXVideoPlayer::State;

KXVideoQueuePlayer::KXVideoQueuePlayer(KXVideoQueuePlayerViewTemple *adView, QObject *parent)
    : QObject(parent), m_adView(adView) {}
KXVideoQueuePlayer::~KXVideoQueuePlayer() = default;

void KXVideoQueuePlayer::loadCachePlayerList(const QList<Url> &items)
{
    QList<Url> playable;
    for (const Url &item : items) {
        if (item.isLocalFile() || item.scheme().startsWith(QLatin1String("http")))
            playable << item;
        else
            LogWarn("ADPlayer|", QStringLiteral("not an ad to play: %1").arg(item.toString()));
    }
    ADCacheManager &cache = ADCacheManager::shareInstance();
    const auto server = cache.server();
    loadPlayerItems(cache.loadADCache(playable));
    if (!m_items.isEmpty())
        m_cacheServer = server;
}

void KXVideoQueuePlayer::loadPlayerItems(const QList<Url> &items)
{
    const QPointer alive(this);
    clear();
    if (m_delegate && !m_delegate->shouldQueueVideoPlayer(this))
        return;
    if (!alive || !changeStateTo(State::ContentLoading))
        return;
    m_items = items;
    m_totalNum = int(items.size());
    m_isAllDownload = false;
    openFirst();
}

void KXVideoQueuePlayer::clear()
{
    m_items.clear();
    m_item.reset();
    m_isReady = false;
    m_cacheServer.reset();
}

void KXVideoQueuePlayer::openFirst()
{
    m_isReady = false;
    m_ticks.jumpTo(0);
    m_item.reset();
    if (m_items.isEmpty())
        return;
    m_item = openMedia(m_items.first(), this, m_adView ? m_adView->playerLayerView : nullptr);
    if (!m_item)
        changeStateTo(State::PlayerError);
}

// The state of the queue, not of its items: one item after the other plays in the same state.
bool KXVideoQueuePlayer::changeStateTo(int state)
{
    const QPointer alive(this);
    if (m_delegate && !m_delegate->shouldQueueVideoPlayerChangeStateTo(this, state))
        return false;
    if (!alive)
        return false;
    const int old = std::exchange(m_state, state);
    if (state != State::PlayerSuspend)
        m_screen = state == State::ContentPlaying ? holdOffScreenSaver() : nullptr;
    if (state == State::ContentPlaying && m_item)
        m_item->play();
    else if (state == State::ContentPaused && m_item)
        m_item->pause();
    else if (state == State::PlayerDismissed)
        clear();
    if (m_delegate)
        m_delegate->queueVideoPlayerOldStateNewState(this, old, state);
    if (alive && state == State::PlayerError && m_delegate)
        m_delegate->handleQueueErrorCode(PlayerFailure::NoPlayer, int(m_items.size()), QStringLiteral("no media player"));
    return alive && m_state == state;
}

void KXVideoQueuePlayer::play()
{
    if (m_state != State::Unknown && (m_state != State::ContentLoading || m_isReady))
        playContent();
}

void KXVideoQueuePlayer::pause()
{
    if (m_state == State::ContentPlaying || m_state == State::PlayerSuspend)
        changeStateTo(State::ContentPaused);
}

void KXVideoQueuePlayer::playContent()
{
    if (m_item && m_state != State::ContentPlaying)
        changeStateTo(State::ContentPlaying);
}

void KXVideoQueuePlayer::stop()
{
    if (m_state != State::Unknown && m_state != State::PlayerDismissed)
        changeStateTo(State::PlayerDismissed);
}

void KXVideoQueuePlayer::mediaDidLoad()
{
    const QPointer alive(this);
    m_isReady = true;
    if (!std::exchange(m_isAllDownload, true) && m_delegate)
        m_delegate->queueVideoPlayerAllDownloadFinished(this);
    if (!alive || !m_item)
        return;
    if (m_state == State::ContentLoading || m_state == State::PlayerSuspend)        // the one before broke in a stall
        changeStateTo(State::ContentPlaying);           // refused, it is ready for the next `play`
    else if (m_state == State::ContentPlaying)
        m_item->play();
}

void KXVideoQueuePlayer::mediaDidMove()
{
    if (m_state != State::ContentPlaying)
        return;
    const QPointer alive(this);
    const double position = m_item->currentTime();
    while (alive && m_item && m_state == State::ContentPlaying) {
        const auto time = m_ticks.next(position);
        if (!time)
            return;
        if (m_delegate)
            m_delegate->queueVideoPlayerTimeTotalNum(this, int(m_items.size()), *time, m_totalNum);
    }
}

void KXVideoQueuePlayer::mediaDidStall()
{
    if (m_state == State::ContentPlaying)
        changeStateTo(State::PlayerSuspend);
}

void KXVideoQueuePlayer::mediaDidResume()
{
    const QPointer alive(this);
    if (m_state == State::PlayerSuspend && !changeStateTo(State::ContentPlaying) && alive && m_item)
        m_item->pause();
}

void KXVideoQueuePlayer::mediaDidEnd()
{
    m_items.removeFirst();
    openFirst();
    if (m_delegate)
        m_delegate->queueVideoPlayerSurplusPlayerItemNum(this, int(m_items.size()));
}

void KXVideoQueuePlayer::mediaDidFail(Failure failure, const Error &error)
{
    const QPointer alive(this);
    const Url failed = m_items.takeFirst();
    openFirst();
    LogError("ADPlayer|", failed.toString() + u' ' + error.description);
    if (failure != Broken) {
        const QString message = QStringLiteral("url:%1_error:%2").arg(failed.toString(), error.description);
        if (m_delegate)
            m_delegate->handleQueueErrorCode(PlayerFailure::NoFilm, int(m_items.size()), message);
        return;
    }
    if (m_delegate)
        m_delegate->handleQueueErrorCode(PlayerFailure::BrokeOff, int(m_items.size()), error.description);
    if (!alive)
        return;
    m_isErrorOver = true;
    if (m_delegate)
        m_delegate->queueVideoPlayerSurplusPlayerItemNum(this, int(m_items.size()));
    if (alive)
        m_isErrorOver = false;
}

#include "moc_KXVideoQueuePlayer.cpp"
