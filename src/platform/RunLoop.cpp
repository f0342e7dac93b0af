#include "platform/RunLoop.h"
#include "platform/HeldTime.h"
#include "platform/SignalStack.h"
#include <QCoreApplication>
#include <QPointer>
#include <QThreadPool>
#include <chrono>
#include <cmath>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <thread>

using Clocks = std::chrono::steady_clock;

namespace {
const std::thread::id mainThread = std::this_thread::get_id();

// A call someone waits for. Whoever sets `taken` under the lock runs it or gives it up.
struct Awaited { Call call; bool taken = false, done = false; };

// What background threads and the main thread know of each other. Never destroyed: threads may outlast `main`.
struct Meeting
{
    std::mutex lock;
    std::condition_variable changed;
    std::deque<std::shared_ptr<Awaited>> awaited;
    QObject *receiver = nullptr;                        // lives on the main thread while there is an application
};
Meeting &meeting()
{
    static Meeting *const one = new Meeting;
    return *one;
}

void run(Awaited &awaited, std::unique_lock<std::mutex> &held)
{
    awaited.taken = true;
    held.unlock();
    awaited.call();
    held.lock();
    awaited.done = true;
    meeting().changed.notify_all();
}

// Waits on any thread. The main thread meanwhile runs what others wait for, so neither blocks the other for good.
template<class Condition> void waitUntil(std::unique_lock<std::mutex> &held, Condition condition)
{
    Meeting &m = meeting();
    while (!condition()) {
        if (isMainThread() && !m.awaited.empty()) {
            const auto next = m.awaited.front();
            m.awaited.pop_front();
            if (!next->taken)
                run(*next, held);
        } else {
            m.changed.wait(held);
        }
    }
}

// Background threads, as many as there are calls at a time, within reason: calls may block. They outlast `main`, too.
QThreadPool &workers()
{
    static QThreadPool *const one = [] {
        auto *pool = new QThreadPool;
        pool->setMaxThreadCount(64);
        return pool;
    }();
    return *one;
}

// The application ends: nobody waits for the main thread any longer, and background calls get a moment to finish.
void close()
{
    QObject *receiver = nullptr;
    {
        std::lock_guard guard(meeting().lock);
        receiver = std::exchange(meeting().receiver, nullptr);
        meeting().awaited.clear();
        meeting().changed.notify_all();
    }
    delete receiver;                                    // and what waits to run there, outside the lock
    workers().waitForDone(5000);
}

void open()
{
    std::lock_guard guard(meeting().lock);
    meeting().receiver = new QObject;
    qAddPostRoutine(close);
}
Q_COREAPP_STARTUP_FUNCTION(open)
}

bool isMainThread() { return std::this_thread::get_id() == mainThread; }

void onNextTurn(QObject *owner, Call call) { QMetaObject::invokeMethod(owner, std::move(call), Qt::QueuedConnection); }

// What a call holds goes on the main thread, too: Qt lets go of it wherever it is done last, here under the lock.
void onMainThread(Call call)
{
    std::lock_guard guard(meeting().lock);
    if (meeting().receiver)
        QMetaObject::invokeMethod(meeting().receiver, [call = std::move(call)]() mutable { std::exchange(call, {})(); },
                                  Qt::QueuedConnection);
}

bool onMainThreadAndWait(Call call)
{
    if (isMainThread()) {
        call();
        return true;
    }
    Meeting &m = meeting();
    const auto mine = std::make_shared<Awaited>(Awaited{std::move(call)});
    std::unique_lock held(m.lock);
    if (!m.receiver)
        return false;
    m.awaited.push_back(mine);
    QMetaObject::invokeMethod(m.receiver, [mine] {
        std::unique_lock held(meeting().lock);
        std::erase(meeting().awaited, mine);
        if (!mine->taken)
            run(*mine, held);
    }, Qt::QueuedConnection);
    m.changed.notify_all();
    m.changed.wait(held, [&] { return mine->done || (!mine->taken && !m.receiver); });
    mine->taken = true;
    return mine->done;
}

void onGlobalQueue(Call call)
{
    workers().start([call = std::move(call)] {
        provideSignalStack();
        call();
    });
}

namespace {
struct Delayed { Clocks::time_point due; QPointer<QObject> target; QByteArray action; Call call; };

// Main thread only.
class Waiting : public QObject
{
public:
    static Waiting &list()
    {
        static Waiting *const one = new Waiting;
        return *one;
    }
    Clocks::time_point now() const { return still.value_or(clock() + ahead); }
    void hold() { held = Clocks::now(); }
    bool has(const QObject *target) const
    {
        return std::any_of(calls.begin(), calls.end(), [=](const Delayed &delayed) { return delayed.target == target; });
    }
    void add(Delayed delayed)
    {
        const auto later = std::upper_bound(calls.begin(), calls.end(), delayed.due,
                                            [](auto due, const Delayed &other) { return due < other.due; });
        calls.insert(later, std::move(delayed));
        schedule();
    }
    template<class Match> void remove(Match match)
    {
        std::deque<Delayed> removed;                    // what they held may call back here as it goes
        for (auto it = calls.begin(); it != calls.end();) {
            if (!it->target || match(*it)) {
                removed.push_back(std::move(*it));
                it = calls.erase(it);
            } else {
                ++it;
            }
        }
        schedule();
    }
    // The clock stands still during each call, so that what the call asks for next is due at the right time.
    void elapse(Clocks::duration time)
    {
        still = now();
        const auto end = *still + time;
        runUntil(end);
        still.reset();
        ahead = end - clock();
        schedule();
    }

private:
    Clocks::time_point clock() const { return held.value_or(Clocks::now()); }
    void timerEvent(QTimerEvent *) override
    {
        runUntil(now());
        schedule();
    }
    void runUntil(Clocks::time_point end)
    {
        while (!calls.empty() && calls.front().due <= end) {
            const Delayed next = std::move(calls.front());
            calls.pop_front();
            if (still)
                still = std::max(*still, next.due);
            if (next.target)
                next.call();
        }
    }
    void schedule()
    {
        if (timer)
            killTimer(timer);
        timer = 0;
        if (!calls.empty() && QCoreApplication::instance()) {
            const auto left = std::chrono::ceil<std::chrono::milliseconds>(calls.front().due - now());
            timer = startTimer(std::clamp<qint64>(left.count(), 0, 86400000), Qt::PreciseTimer);
        }
    }
    std::deque<Delayed> calls;                          // the earliest first
    std::optional<Clocks::time_point> held, still;
    Clocks::duration ahead{0};
    int timer = 0;
};

// Runs now on the main thread, else there soon, in the order asked for.
void onMainThreadNow(Call call) { isMainThread() ? call() : onMainThread(std::move(call)); }
}

void DelayedCalls::after(double seconds, QObject *target, Call call) { after(seconds, target, {}, std::move(call)); }

void DelayedCalls::after(double seconds, QObject *target, const QByteArray &action, Call call)
{
    const auto wait = std::chrono::duration_cast<Clocks::duration>(
        std::chrono::duration<double>(seconds > 0 ? std::min(seconds, 1e9) : 0));
    onMainThreadNow([=, target = QPointer(target), call = std::move(call)]() mutable {
        auto &list = Waiting::list();
        list.add({list.now() + wait, target, action, std::move(call)});
    });
}

void DelayedCalls::cancel(QObject *target)
{
    onMainThreadNow([=] { Waiting::list().remove([=](const Delayed &d) { return d.target == target && !d.action.isEmpty(); }); });
}

void DelayedCalls::cancel(QObject *target, const QByteArray &action)
{
    onMainThreadNow([=] {
        Waiting::list().remove([=](const Delayed &d) { return d.target == target && d.action == action; });
    });
}

bool DelayedCalls::isWaiting(const QObject *target) { return Waiting::list().has(target); }

static double secondsAsleep()
{
    static double known = 0;
    timespec awake{}, all{};
    clock_gettime(CLOCK_MONOTONIC, &awake);
    clock_gettime(CLOCK_BOOTTIME, &all);
    const double asleep = double(all.tv_sec - awake.tv_sec) + double(all.tv_nsec - awake.tv_nsec) / 1e9;
    if (std::abs(asleep - known) > 0.5)                 // less may be the time between the two readings
        known = asleep;
    return known;
}

double DelayedCalls::now()
{
    return std::chrono::duration<double>(Waiting::list().now().time_since_epoch()).count() + secondsAsleep();
}

void DelayedCalls::hold() { Waiting::list().hold(); }

void DelayedCalls::elapse(double seconds)
{
    Waiting::list().elapse(std::chrono::duration_cast<Clocks::duration>(std::chrono::duration<double>(seconds)));
}

// Runs its calls on the workers, one after the other. `busy` stays true until none is left.
struct SerialQueue::Private : std::enable_shared_from_this<Private>
{
    QByteArray name;                                    // as the system shows the thread while it works
    std::deque<Call> calls;
    bool busy = false;

    void add(Call call)
    {
        std::lock_guard guard(meeting().lock);
        calls.push_back(std::move(call));
        if (!std::exchange(busy, true))
            onGlobalQueue([self = shared_from_this()] { self->work(); });
    }
    void work()
    {
        current = this;
        pthread_setname_np(pthread_self(), name);
        std::unique_lock held(meeting().lock);
        while (!calls.empty()) {
            Call call = std::move(calls.front());
            calls.pop_front();
            held.unlock();
            call();
            call = {};
            held.lock();
        }
        busy = false;
        meeting().changed.notify_all();
        current = nullptr;
    }
    static thread_local Private *current;
};
thread_local SerialQueue::Private *SerialQueue::Private::current = nullptr;

SerialQueue::SerialQueue(const QString &name) : d(std::make_shared<Private>()) 
{
    d->name = name.toUtf8().right(15);
}

SerialQueue::~SerialQueue()
{
    if (isCurrent())                                    // the last call destroys its own queue
        return;
    std::unique_lock held(meeting().lock);
    waitUntil(held, [this] { return !d->busy; });
}

void SerialQueue::async(Call call) { d->add(std::move(call)); }

void SerialQueue::sync(Call call)
{
    if (isCurrent())
        return call();
    bool done = false;
    d->add([&] {
        call();
        std::lock_guard guard(meeting().lock);
        done = true;
        meeting().changed.notify_all();
    });
    std::unique_lock held(meeting().lock);
    waitUntil(held, [&] { return done; });
}

bool SerialQueue::isCurrent() const { return Private::current == d.get(); }
