#pragma once
#include <QByteArray>
#include <QObject>
#include <QVariant>
#include <functional>
#include <memory>

using Call = std::function<void()>;

bool isMainThread();
void onNextTurn(QObject *owner, Call call);             // main thread, after what runs now; dies with its owner
void onMainThread(Call call);                           // queued; never waits. Lost when the application has ended
bool onMainThreadAndWait(Call call);                    // at once when already there; false: the application ended first
void onGlobalQueue(Call call);                          // some background thread

// Calls that wait for their time on the main thread, by a clock that tests can move. They go with their target.
namespace DelayedCalls {
void after(double seconds, QObject *target, Call call); // nothing calls it off: for what must follow a movement
void after(double seconds, QObject *target, const QByteArray &action, Call call);      // can be called off
void cancel(QObject *target);
void cancel(QObject *target, const QByteArray &action);
void elapse(double seconds);                            // for tests: runs what falls due, as if the time had passed
}

// One background thread at a time, in order.
class SerialQueue
{
public:
    explicit SerialQueue(const QString &name);
    ~SerialQueue();                                     // when all that is queued has run
    void async(Call call);
    void sync(Call call);                               // at once when already on the queue
    bool isCurrent() const;
private:
    struct Private;
    std::shared_ptr<Private> d;
};
