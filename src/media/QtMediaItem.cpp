#include "OrvoPlayer/Media/MediaItem.h"
#include <QAudioDevice>
#include <QAudioOutput>
#include <QCoreApplication>
#include <QElapsedTimer>
#include <QLibrary>
#include <QMediaDevices>
#include <QMediaPlayer>
#include <QMediaTimeRange>
#include <QMutex>
#include <QPointer>
#include <QSet>
#include <QThread>
#include <QTimer>
#include <QVideoFrame>
#include <QVideoSink>

// Films through Qt Multimedia. The application loads this library with the first film that it plays.
//
// Opening, stopping and deleting a media player may each wait for the network or for a picture, for a second and more.
// So every player has a thread of its own, which the application never waits for.

using Listener = MediaItem::Listener;

namespace {

struct Status
{
    double currentTime = 0, duration = 0, loadedTime = 0;
    int seeks = 0;                                      // how many it knows of
};

// What a player's thread may say to the item on the main thread, as long as there is one.
class Wire
{
public:
    explicit Wire(QObject *item) : item(item) {}
    template<class C> void onMain(C call)
    {
        const QMutexLocker guard(&lock);
        if (item)
            QMetaObject::invokeMethod(item, std::move(call), Qt::QueuedConnection);
    }
    void cut()
    {
        const QMutexLocker guard(&lock);
        item = nullptr;
    }
    std::optional<QVideoFrame> exchangeFrame(std::optional<QVideoFrame> frame)
    {
        const QMutexLocker guard(&lock);
        return std::exchange(latest, std::move(frame));
    }
private:
    QMutex lock;
    QObject *item;
    std::optional<QVideoFrame> latest;                  // not yet shown
};

// The item's side. Everything on the main thread.
class QtMediaItem : public MediaItem
{
public:
    QtMediaItem(const QUrl &url, Listener *listener);
    ~QtMediaItem() override;
    void play() override;
    void pause() override;
    void seek(double seconds) override;
    double currentTime() const override { return status.currentTime; }
    double duration() const override { return status.duration; }
    double loadedTime() const override { return status.loadedTime; }
    void setVolume(double volume) override;
    void setVideoSink(QObject *sink) override;

    void hear(const Status &now, void (Listener::*what)())
    {
        if (now.seeks != status.seeks)                  // it has been sent elsewhere meanwhile
            return;
        status = now;
        const QPointer alive(this);
        (listener->*what)();
        if (alive && now.seeks == status.seeks && !std::exchange(isInPlace, true))
            showLatest();
    }
    void hearFailure(Listener::Failure failure, const Error &error) { listener->mediaDidFail(failure, error); }
    void showLatest();

private:
    template<class C> void onThread(C call);

    Listener *const listener;
    const std::shared_ptr<Wire> wire = std::make_shared<Wire>(this);
    class Playback *const playback;
    Status status;
    QPointer<QVideoSink> screen;
    QVideoFrame shown;
    bool isInPlace = false;                             // until then its pictures are those of the beginning
};

// libav decodes several pictures at once by default and holds as many back, so that a picture after a seek takes nearly
// twice as long. Parts of one picture at once do without. Qt hides its decoders, but whatever joins a pipeline is told.
void decodeWithoutDelay()
{
    struct Value { size_t type; quint64 data[2]; };     // GLib's
    using Hook = int (*)(void *hint, unsigned count, const Value *values, void *data);
    static QLibrary gstreamer(QStringLiteral("gstreamer-1.0"), 0), gobject(QStringLiteral("gobject-2.0"), 0);
    static const auto objectOf = reinterpret_cast<void *(*)(const Value *)>(gobject.resolve("g_value_get_object"));
    static const auto set = reinterpret_cast<void (*)(void *, const char *, const char *)>(gstreamer.resolve("gst_util_set_object_arg"));
    const auto binType = reinterpret_cast<size_t (*)()>(gstreamer.resolve("gst_bin_get_type"));
    const auto lookup = reinterpret_cast<unsigned (*)(const char *, size_t)>(gobject.resolve("g_signal_lookup"));
    const auto addHook = reinterpret_cast<unsigned long (*)(unsigned, unsigned, Hook, void *, void *)>(gobject.resolve("g_signal_add_emission_hook"));
    if (!objectOf || !set || !binType || !lookup || !addHook)
        return;
    const unsigned added = lookup("deep-element-added", binType());
    if (added)
        addHook(added, 0, [](void *, unsigned, const Value *values, void *) {
            set(objectOf(values + 2), "thread-type", "slice");      // nothing happens to those that have no such property
            return 1;
        }, nullptr, nullptr);
}

// The player's side, on its thread.
class Playback : public QObject
{
public:
    Playback(QtMediaItem *item, std::shared_ptr<Wire> wire) : item(item), wire(std::move(wire)) {}

    void open(const QUrl &url, const QAudioDevice &device)
    {
        player = new QMediaPlayer(this);                // goes first
        [[maybe_unused]] static const bool once = (decodeWithoutDelay(), true);
        pictures = new QVideoSink(this);
        clock = new QTimer(this);
        connect(player, &QMediaPlayer::mediaStatusChanged, this, &Playback::statusChanged);
        connect(player, &QMediaPlayer::errorOccurred, this, &Playback::failed);
        connect(pictures, &QVideoSink::videoFrameChanged, this, &Playback::frameChanged);
        connect(clock, &QTimer::timeout, this, &Playback::look);
        player->setVideoSink(pictures);                 // before the source, which looks for it
        useSound(device);
        player->setSource(url);
        player->pause();                                // stopped, it would show no picture
    }
    void play()
    {
        player->play();
        isStalled = isHeld = isOver = false;
        moved.start();
        clock->start(100);
    }
    void pause()
    {
        player->pause();
        clock->stop();
        isStalled = isHeld = false;
    }
    void seek(double seconds)
    {
        ++seeks;
        if (player->duration() > 0 && seconds * 1000 > player->duration() - 500) {
            player->pause();                            // there may be no picture any more to arrive at
            clock->stop();
            isSeeking = false;
            return say(&Listener::mediaDidEnd);
        }
        isOver = false;
        isSeeking = true;
        sought = seconds;
        player->setPosition(qRound64(seconds * 1000));
        moved.start();
    }
    void setVolume(double now)
    {
        volume = float(now);
        if (sound)
            sound->setVolume(volume);
    }
    // A machine without any device may get one later. The player would search for it at length.
    void useSound(const QAudioDevice &device)
    {
        if (sound || device.isNull())
            return;
        sound = new QAudioOutput(device, this);
        sound->setVolume(volume);
        player->setAudioOutput(sound);
    }

private:
    void say(void (Listener::*what)())
    {
        const double time = player->position() / 1000.;
        double loaded = player->source().isLocalFile() ? player->duration() / 1000. : time;
        for (const QMediaTimeRange::Interval &range : player->bufferedTimeRange().intervals())
            if (range.start() / 1000. <= time)
                loaded = std::max(loaded, range.end() / 1000.);
        wire->onMain([=, item = item, now = Status{time, player->duration() / 1000., loaded, seeks}] { item->hear(now, what); });
    }
    void statusChanged(QMediaPlayer::MediaStatus status)
    {
        if (status == QMediaPlayer::LoadedMedia) {
            isLoaded = true;
            becomeReady();
        } else if (status == QMediaPlayer::EndOfMedia) {
            clock->stop();
            isSeeking = false;
            isOver = true;
            say(&Listener::mediaDidEnd);
        }
    }
    void failed(QMediaPlayer::Error error, const QString &text)
    {
        if (std::exchange(hasFailed, true))             // several parts of the player say so, the first knows why
            return;
        clock->stop();
        const bool isUnknownFormat = error == QMediaPlayer::FormatError;
        const auto failure = isLoaded ? Listener::Broken : isUnknownFormat ? Listener::NotPlayable : Listener::NotFound;
        const Error said{QStringLiteral("AVFoundationErrorDomain"), isUnknownFormat ? -11828 : -11800, text, {}};
        wire->onMain([=, item = item] { item->hearFailure(failure, said); });
    }
    void frameChanged(const QVideoFrame &frame)
    {
        if (isOver)
            return;
        if (!wire->exchangeFrame(frame))
            wire->onMain([item = item] { item->showLatest(); });
        if (!frame.isValid())
            return;
        hasPicture = true;
        becomeReady();
        arrive();
        hold(false);
    }
    void becomeReady()                                  // sent elsewhere before its first picture, it would lose time
    {
        if (isLoaded && (hasPicture || !player->hasVideo()) && !std::exchange(isReady, true))
            say(&Listener::mediaDidLoad);
    }
    void arrive()
    {
        if (std::exchange(isSeeking, false))
            say(&Listener::mediaDidSeek);
    }

    // Ten times a second while it should play. The player itself never says that a stream has dried up.
    void look()
    {
        const double time = player->position() / 1000.;
        if (time != last) {
            last = time;
            moved.start();
            if (isSeeking && time > sought)
                arrive();
            if (std::exchange(isStalled, false))
                say(&Listener::mediaDidResume);
            say(&Listener::mediaDidMove);
        } else if (!isSeeking && moved.elapsed() > (isHeld ? 5000 : 1000)) {
            hold(!isHeld);                              // now and then it may try by itself
            if (!std::exchange(isStalled, true))
                say(&Listener::mediaDidStall);
        }
    }
    // Without anything to play its clock runs on, and the film would go on as much later. The next picture ends it.
    void hold(bool hold)
    {
        if (std::exchange(isHeld, hold) == hold)
            return;
        hold ? player->pause() : player->play();
        moved.start();
    }

    QtMediaItem *const item;                            // only for calls that go over the wire
    const std::shared_ptr<Wire> wire;
    QMediaPlayer *player = nullptr;
    QVideoSink *pictures = nullptr;
    QAudioOutput *sound = nullptr;
    QTimer *clock = nullptr;
    QElapsedTimer moved;
    float volume = 1;
    double last = -1, sought = 0;
    int seeks = 0;
    bool isLoaded = false, hasPicture = false, isReady = false, isSeeking = false, isStalled = false, hasFailed = false;
    bool isHeld = false;                                // paused for want of anything to play
    bool isOver = false;                                // the player is back at the beginning, the last picture stays
};

// Those that still run when the application ends.
QSet<QThread *> threads;

QThread *startThread()
{
    [[maybe_unused]] static const bool once = [] {
        qAddPostRoutine([] {
            for (QThread *thread : std::exchange(threads, {})) {
                thread->wait();
                delete thread;
            }
        });
        return true;
    }();
    auto *thread = new QThread;
    threads << thread;
    QObject::connect(thread, &QThread::finished, qApp, [thread] {
        if (threads.remove(thread)) {
            thread->wait();
            delete thread;
        }
    });
    thread->start();
    return thread;
}

template<class C>
void QtMediaItem::onThread(C call) { QMetaObject::invokeMethod(playback, std::move(call)); }

QtMediaItem::QtMediaItem(const QUrl &url, Listener *listener) : listener(listener), playback(new Playback(this, wire))
{
    // GStreamer reads the web with the version of libsoup that it finds loaded, else with version 3. With that one a film
    // left while it loads crashes now and then.
    [[maybe_unused]] static const bool isSoupLoaded = QLibrary(QStringLiteral("soup-2.4"), 1).load();
    // All players share the list of devices, and of those that watch it. It has no lock: main thread only.
    static const auto *devices = new QMediaDevices(qApp);
    connect(devices, &QMediaDevices::audioOutputsChanged, this, [this] {
        onThread([playback = playback, device = QMediaDevices::defaultAudioOutput()] { playback->useSound(device); });
    });
    playback->moveToThread(startThread());
    onThread([playback = playback, url, device = QMediaDevices::defaultAudioOutput()] { playback->open(url, device); });
}

QtMediaItem::~QtMediaItem()
{
    wire->cut();
    onThread([playback = playback] {
        playback->setVolume(0);                         // ending it may take a moment
        delete playback;
        QThread::currentThread()->quit();
    });
}

void QtMediaItem::play() { onThread([playback = playback] { playback->play(); }); }
void QtMediaItem::pause() { onThread([playback = playback] { playback->pause(); }); }
void QtMediaItem::setVolume(double volume) { onThread([playback = playback, volume] { playback->setVolume(volume); }); }

void QtMediaItem::seek(double seconds)
{
    status.currentTime = seconds;
    ++status.seeks;
    onThread([playback = playback, seconds] { playback->seek(seconds); });
}

void QtMediaItem::setVideoSink(QObject *sink)
{
    screen = qobject_cast<QVideoSink *>(sink);
    if (screen)
        screen->setVideoFrame(shown);
}

void QtMediaItem::showLatest()
{
    if (!isInPlace)
        return;
    shown = wire->exchangeFrame(std::nullopt).value_or(QVideoFrame());
    if (screen)
        screen->setVideoFrame(shown);
}

}

extern "C" Q_DECL_EXPORT MediaItem *makeMediaItem(const QUrl &url, Listener *listener)
{
    return new QtMediaItem(url, listener);
}
