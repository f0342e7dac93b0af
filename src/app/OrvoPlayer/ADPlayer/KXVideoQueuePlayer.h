#pragma once
#include "OrvoPlayer/KXVideoQueuePlayerViewTemple.h"
#include "OrvoPlayer/SecondTicks.h"
#include "platform/MediaItem.h"
#include <QList>

class KXVideoQueuePlayer;

// All on the main thread. "Surplus" items are those left in the queue, the playing one included.
class KXVideoQueuePlayerDelegate : public Delegate
{
public:
    virtual bool shouldQueueVideoPlayer(KXVideoQueuePlayer *) { return true; }                      // load a queue
    virtual bool shouldQueueVideoPlayerChangeStateTo(KXVideoQueuePlayer *, int /*state*/) { return true; }
    virtual void queueVideoPlayerOldStateNewState(KXVideoQueuePlayer *, int /*oldState*/, int /*newState*/) {}
    virtual void queueVideoPlayerAllDownloadFinished(KXVideoQueuePlayer *) {}                       // once a queue
    // About once a second: where the playing item is, in seconds.
    virtual void queueVideoPlayerTimeTotalNum(KXVideoQueuePlayer *, int /*surplus*/, double /*time*/, int /*totalNum*/) {}
    virtual void queueVideoPlayerSurplusPlayerItemNum(KXVideoQueuePlayer *, int /*surplus*/) {}     // an item ended
    // An item that can't be played is left out, without an end. One that breaks off has its end, which follows.
    virtual void handleQueueErrorCode(int /*code*/, int /*surplus*/, const QString & /*customMessage*/) {}
};

// Plays a list of ads one after the other, by itself once the first is ready and the delegate agrees.
class KXVideoQueuePlayer : public QObject, private MediaItem::Listener
{
    Q_OBJECT
public:
    explicit KXVideoQueuePlayer(KXVideoQueuePlayerViewTemple *adView, QObject *parent = nullptr);
    ~KXVideoQueuePlayer() override;
    void setDelegate(KXVideoQueuePlayerDelegate *delegate) { m_delegate = delegate; }

    void loadPlayerItems(const QList<Url> &items);
    void loadCachePlayerList(const QList<Url> &items);  // those from the network are kept on the way
    void play();
    void pause();
    void playContent();                                 // also when nothing has played yet
    void stop();

    int state() const { return m_state; }               // as the content player's
    bool isErrorOver() const { return m_isErrorOver; }  // the item that has just ended failed

private:
    void mediaDidLoad() override;
    void mediaDidMove() override;
    void mediaDidStall() override;
    void mediaDidResume() override;
    void mediaDidSeek() override {}
    void mediaDidEnd() override;
    void mediaDidFail(Failure failure, const Error &error) override;

    void openFirst();
    void clear();
    bool changeStateTo(int state);

    const QPointer<KXVideoQueuePlayerViewTemple> m_adView;
    Weak<KXVideoQueuePlayerDelegate> m_delegate;
    QList<Url> m_items;                                 // the playing one first
    int m_totalNum = 0;
    MediaItemPtr m_item;
    int m_state = 0;
    bool m_isReady = false;
    bool m_isAllDownload = false;
    bool m_isErrorOver = false;
    SecondTicks m_ticks;
    std::shared_ptr<void> m_cacheServer;                // runs while a queue needs it
    std::shared_ptr<void> m_screen;                     // as the content player's
};
