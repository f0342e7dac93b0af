/*
 * Runs mpv players that draw in software, each with a painting thread of its own. mpv's update
 * callback wakes that thread, which draws the picture and queues it for the owner's onPicture();
 * events take another way, from the wakeup callback to a queued readEvents(). end() only cuts the
 * ties and clears the painter's owner; the painting thread then frees the render context and the
 * player. The sets of players and threads have no lock, so making and ending players belongs on
 * the main thread.
 */
#include "Mpv.h"
#include "platform/SignalStack.h"
#include <QCoreApplication>
#include <QPointer>
#include <QSet>
#include <QThread>
#include <condition_variable>
#include <mpv/render.h>
#include <mutex>

// The thread that draws a player's pictures, each at its time, and takes the player down in the end.
struct Mpv::Painter
{
    // The call runs with the lock held, so it must not call change() again. One waiter is all
    // there is: the painting thread.
    template<class C> void change(C call)
    {
        const std::lock_guard guard(lock);
        call();
        changed.notify_one();
    }
    void run(mpv_handle *handle);
    QImage draw(const QSize &pixels);
    void handOver(QImage picture);

    mpv_render_context *context = nullptr;
    std::mutex lock;                                    // of all below
    std::condition_variable changed;
    Mpv *owner = nullptr;                               // none: it is over
    QSize size;
    bool hasNews = false;
    QImage latest;                                      // not yet shown; a busy main thread gets only the last one
};

void Mpv::Painter::run(mpv_handle *handle)
{
    QSize drawn;
    for (;;) {
        std::unique_lock guard(lock);
        // `drawn` and `size` both start as the same invalid size, so nothing is drawn before there
        // is news or a size is set.
        changed.wait(guard, [&] { return !owner || hasNews || size != drawn; });
        if (!owner)
            break;
        hasNews = false;
        const bool isResized = std::exchange(drawn, size) != size;
        // Drawing happens without the lock, so neither mpv's callback nor a change of size has to
        // wait for a picture.
        guard.unlock();
        // The update call stands first so that it is made even after a resize. A resize alone
        // draws too, which gives a paused film its picture in the new size.
        if ((mpv_render_context_update(context) & MPV_RENDER_UPDATE_FRAME) || isResized)
            handOver(draw(drawn));
    }
    // The render context must go before the player it belongs to.
    mpv_render_context_free(context);
    mpv_terminate_destroy(handle);
}

// The player waits for each picture to be taken, also for one that nobody wants to see.
QImage Mpv::Painter::draw(const QSize &pixels)
{
    constexpr size_t alignment = 64;                    // of the rows, for the scaler's fast way
    int sides[] = {pixels.width(), pixels.height()};
    // A width of 100 needs 400 bytes, rounded up to 448. aligned_alloc() also wants a total that
    // is a multiple of the alignment, which whole rows of this length give.
    size_t stride = (size_t(sides[0]) * 4 + alignment - 1) / alignment * alignment;
    void *memory = pixels.isEmpty() ? nullptr : std::aligned_alloc(alignment, stride * size_t(sides[1]));
    int isSkipped = !memory;
    mpv_render_param parameters[] = {{MPV_RENDER_PARAM_SKIP_RENDERING, &isSkipped},
                                     {MPV_RENDER_PARAM_SW_SIZE, sides},
                                     {MPV_RENDER_PARAM_SW_FORMAT, const_cast<char *>("bgr0")},
                                     {MPV_RENDER_PARAM_SW_STRIDE, &stride},
                                     {MPV_RENDER_PARAM_SW_POINTER, memory},
                                     {}};
    if (mpv_render_context_render(context, parameters) < 0 || isSkipped) {
        std::free(memory);
        return {};
    }
    // The image takes over the memory and frees it with its last copy.
    return {static_cast<uchar *>(memory), sides[0], sides[1], qsizetype(stride), QImage::Format_RGB32, std::free, memory};
}

void Mpv::Painter::handOver(QImage picture)
{
    const std::lock_guard guard(lock);
    // If an earlier picture was still waiting, its call is already queued and will fetch this
    // newer one, so at most one call is on its way.
    if (picture.isNull() || !owner || !std::exchange(latest, std::move(picture)).isNull())
        return;
    QMetaObject::invokeMethod(owner, [this, mpv = owner] {
        QImage shown;
        // Taking the picture empties `latest`, which lets the next one queue a call again. It is
        // shown after the lock is released, so the painter isn't held up.
        change([&] { shown.swap(latest); });
        mpv->onPicture(shown);
    }, Qt::QueuedConnection);
}

// The application ends only when all players have.
static QSet<Mpv *> runningPlayers;
static QSet<QThread *> paintingThreads;

static void joinPaintingThread(QThread *thread)
{
    // Both the finished signal and the end of the application come here; only the first to remove
    // the thread may wait for it and delete it.
    if (paintingThreads.remove(thread)) {
        thread->wait();
        delete thread;
    }
}

static void applyOptions(mpv_handle *handle, const Mpv::Options &options)
{
    for (const auto &[name, value] : options)
        if (const int error = mpv_set_option_string(handle, name, value.constData()); error < 0)
            qWarning("the media player's option %s: %s", name, mpv_error_string(error));
}

std::unique_ptr<Mpv> Mpv::make(const Options &options)
{
    [[maybe_unused]] static const bool once = (qAddPostRoutine([] {
        // Both loops go over copies, as their calls remove entries from the sets. The players must
        // end first: a painting thread returns only once its owner is gone, and waiting earlier
        // would hang.
        for (Mpv *mpv : runningPlayers.values())
            mpv->end();
        for (QThread *thread : paintingThreads.values())
            joinPaintingThread(thread);
    }), true);

    mpv_handle *handle = mpv_create();
    if (!handle)
        return nullptr;
    // Before mpv_initialize(), because some options have an effect only then.
    applyOptions(handle, options);
    const auto painter = std::make_shared<Painter>();
    mpv_render_param parameters[] = {{MPV_RENDER_PARAM_API_TYPE, const_cast<char *>(MPV_RENDER_API_TYPE_SW)}, {}};
    if (mpv_initialize(handle) < 0 || mpv_render_context_create(&painter->context, handle, parameters) < 0) {
        mpv_terminate_destroy(handle);
        return nullptr;
    }

    std::unique_ptr<Mpv> mpv(new Mpv(handle));
    mpv->m_painter = painter;
    // Must be set before the thread starts, which would otherwise find no owner and take the
    // player down at once.
    painter->owner = mpv.get();
    // mpv calls this on threads of its own and allows no calls back into it here, so it only
    // leaves a note for the painter.
    mpv_render_context_set_update_callback(painter->context, [](void *data) {
        auto *painter = static_cast<Painter *>(data);
        painter->change([painter] { painter->hasNews = true; });
    }, painter.get());
    mpv_set_wakeup_callback(handle, [](void *data) {
        QMetaObject::invokeMethod(static_cast<Mpv *>(data), &Mpv::readEvents, Qt::QueuedConnection);
    }, mpv.get());

    QThread *thread = QThread::create([painter, handle] {
        provideSignalStack();
        painter->run(handle);
    });
    // With the application as context the join runs on its thread, not on the one that is
    // finishing.
    connect(thread, &QThread::finished, qApp, [thread] { joinPaintingThread(thread); });
    runningPlayers << mpv.get();
    paintingThreads << thread;
    thread->start();
    return mpv;
}

Mpv::~Mpv() { end(); }

void Mpv::end()
{
    // Makes a second call harmless, such as the destructor's after an explicit end().
    if (!runningPlayers.remove(this))
        return;
    set("pause", "yes");                                // silent now; ending it may take a moment
    // From here on the methods that check the handle do nothing. The player itself lives until the
    // painting thread destroys it, so the pause above is still sent.
    mpv_set_wakeup_callback(std::exchange(m_handle, nullptr), nullptr, nullptr);
    m_painter->change([this] { m_painter->owner = nullptr; });
}

void Mpv::readEvents()
{
    const QPointer alive(this);
    const auto hear = onEvent;                          // a copy, which outlives us
    // The handler may end or delete this player, so both are checked before each event. One wakeup
    // can stand for several events, hence reading on until none is left.
    while (alive && m_handle) {
        const mpv_event *event = mpv_wait_event(m_handle, 0);
        if (event->event_id == MPV_EVENT_NONE)
            return;
        if (hear)
            hear(*event);
    }
}

void Mpv::setOptions(const Options &options)
{
    if (m_handle)
        applyOptions(m_handle, options);
}

void Mpv::load(const QByteArray &address, quint64 tag)
{
    // The call returns at once; the tag comes back with mpv's reply, so the caller can tell which
    // request it answers.
    const char *command[] = {"loadfile", address.constData(), nullptr};
    if (m_handle)
        mpv_command_async(m_handle, tag, command);
}

void Mpv::openSoundAnew()
{
    const char *command[] = {"ao-reload", nullptr};
    if (m_handle)
        mpv_command_async(m_handle, 0, command);
}

void Mpv::set(const char *property, const QByteArray &value, quint64 tag)
{
    // For a string mpv wants the address of the pointer, not the pointer itself. It copies the
    // text, so `value` may go after the call.
    const char *text = value.constData();
    if (m_handle)
        mpv_set_property_async(m_handle, tag, property, MPV_FORMAT_STRING, &text);
}

void Mpv::ask(const char *property, quint64 tag)
{
    if (m_handle)
        mpv_get_property_async(m_handle, tag, property, MPV_FORMAT_STRING);
}

void Mpv::observe(const char *property)
{
    if (m_handle)
        mpv_observe_property(m_handle, 0, property, MPV_FORMAT_STRING);
}

void Mpv::setPictureSize(const QSize &pixels)
{
    // Wakes the painter, which draws anew if the size differs. It needs no check of the handle, as
    // the painter stays with this object after end().
    m_painter->change([&] { m_painter->size = pixels; });
}
