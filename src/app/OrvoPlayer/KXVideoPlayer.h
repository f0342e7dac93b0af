#pragma once
#include "OrvoPlayer/KXVideoPlayerViewTemple.h"
#include "OrvoPlayer/PlayerFailure.h"
#include "OrvoPlayer/SecondTicks.h"
#include "platform/MediaItem.h"
#include "platform/Weak.h"

class KXVideoPlayer;

// All on the main thread, at once and in the order given.
class KXVideoPlayerDelegate : public Delegate
{
public:
    virtual bool shouldVideoPlayerStartVideo(KXVideoPlayer *, const TrackPtr &) { return true; }
    virtual bool shouldVideoPlayerChangeStateTo(KXVideoPlayer *, int /*state*/) { return true; }    // false keeps the old one
    virtual void videoPlayerWillChangeStateTo(KXVideoPlayer *, const TrackPtr &, int /*newState*/) {}
    virtual void videoPlayerDidChangeStateFrom(KXVideoPlayer *, const TrackPtr &, int /*oldState*/) {}
    virtual void videoPlayerOldStateNewState(KXVideoPlayer *, int /*oldState*/, int /*newState*/) {}

    // While it plays, for every whole second of the content once: the position and the one before, in seconds.
    virtual void videoPlayerDidPlayFrame(KXVideoPlayer *, const TrackPtr &, double /*time*/, double /*lastTime*/) {}
    virtual void videoPlayerDidPlayToEnd(KXVideoPlayer *, const TrackPtr &) {}
    virtual void videoPlayerNotifyTimeOut(KXVideoPlayer *, const TrackPtr &, int /*kind*/) {}

    // Each failure is told twice, in this order, by a PlayerFailure::Code.
    virtual void handleErrorCodeCustomMessage(int /*code*/, const TrackPtr &, const QString & /*message*/) {}
    virtual void handleErrorCodeError(int /*code*/, const TrackPtr &, const Error &) {}
};

// Plays a track in a view. It may load while something else still plays over it: ready, it asks its delegate for the
// playing state and asks again at every `play`.
class KXVideoPlayer : public QObject, private MediaItem::Listener
{
    Q_OBJECT
public:
    enum State {
        Unknown, ContentLoading, ContentPlaying, ContentPaused, PlayerSuspend, PlayerSeeking, PlayerDismissed, PlayerError
    };
    enum TimeOut { LoadingTimeOut, SeekTimeOut, SuspendTimeOut };

    explicit KXVideoPlayer(KXVideoPlayerViewTemple *videoView, QObject *parent = nullptr);
    ~KXVideoPlayer() override;
    void setDelegate(KXVideoPlayerDelegate *delegate) { m_delegate = delegate; }

    void loadVideoWithTrack(const TrackPtr &track);
    void reloadCurrentVideoTrack();                     // in the next turn; a `stop` until then calls it off
    void play();
    void pause();
    void stop();
    void seekTime(double seconds);

    int state() const { return m_state; }
    static QString playerStateDescription(int state);
    const TrackPtr &track() const { return m_track; }
    KXVideoPlayerViewTemple *videoView() const { return m_videoView; }
    double currentPlayTime() const;                     // seconds; 0 when nothing is loaded
    bool isPlayingVideo() const { return m_state == ContentPlaying; }
    bool isExistPlayer() const { return bool(m_item); }

    static void setLoadingTimeOutTime(double seconds);  // of all players

private:
    void mediaDidLoad() override;
    void mediaDidMove() override;
    void mediaDidStall() override;
    void mediaDidResume() override;
    void mediaDidSeek() override;
    void mediaDidEnd() override;
    void mediaDidFail(Failure failure, const Error &error) override;

    void open(const Url &url);
    double placeToBegin(double total) const;
    void becomeReady();
    void keepPlace(double time);
    bool changeStateTo(State state);
    void enter(State state);
    void observe(double time);
    void waitFor(TimeOut kind);
    void stopWaiting();
    void fail(int code, const QString &message, const Error &error = {});

    const QPointer<KXVideoPlayerViewTemple> m_videoView;
    Weak<KXVideoPlayerDelegate> m_delegate;
    TrackPtr m_track;
    MediaItemPtr m_item;
    Url m_openedUrl;
    // What keeps the item from playing, whatever the state.
    enum { Nothing, Opening, Seeking, Stalled, Ended } m_doing = Nothing;
    State m_state = Unknown;
    int m_load = 0;                                     // counts loads: answers to an earlier one change nothing
    double m_time = 0;                                  // where the item was when it last said, or was sent
    double m_shownTime = 0;                             // where it last was: nothing else counts as watched
    SecondTicks m_ticks;
    std::shared_ptr<void> m_screen;                     // held while it plays, or would if it had something to play
};
