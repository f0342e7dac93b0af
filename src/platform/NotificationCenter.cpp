#include "platform/NotificationCenter.h"
#include <QHash>
#include <QSet>
#include <atomic>
#include <mutex>

namespace {
struct Registration
{
    QObject *observer;
    QVariant fromObject;
    NotificationCenter::Handler handler;
    std::atomic<bool> removed{false};
};
using Registrations = QList<std::shared_ptr<Registration>>;

std::mutex observationsLock;
QHash<QString, Registrations> &registrations()
{
    static auto *const all = new QHash<QString, Registrations>;
    return *all;
}
QSet<QObject *> &observers()
{
    static auto *const all = new QSet<QObject *>;
    return *all;
}

bool same(const QVariant &a, const QVariant &b)
{
    QObject *const object = a.value<QObject *>();       // whatever type of pointer each was given as
    return object ? object == b.value<QObject *>() : a == b;
}

// What the removed handlers hold is let go after the lock.
Registrations take(Registrations &from, QObject *observer)
{
    Registrations taken;
    from.removeIf([&](const std::shared_ptr<Registration> &one) {
        if (one->observer != observer)
            return false;
        one->removed = true;
        taken << one;
        return true;
    });
    return taken;
}

void forget(QObject *observer)
{
    NotificationCenter::remove(observer);
    std::lock_guard guard(observationsLock);
    observers().remove(observer);
}
}

void NotificationCenter::observe(QObject *observer, const QString &name, Handler handler, const QVariant &fromObject)
{
    const auto one = std::make_shared<Registration>(observer, fromObject, std::move(handler));
    bool first = false;
    {
        std::lock_guard guard(observationsLock);
        registrations()[name] << one;
        first = !observers().contains(observer);
        observers() << observer;
    }
    if (first)
        QObject::connect(observer, &QObject::destroyed, &forget);
}

void NotificationCenter::remove(QObject *observer, const QString &name)
{
    Registrations removed;
    std::lock_guard guard(observationsLock);
    if (!observers().contains(observer))
        return;
    if (!name.isEmpty()) {
        if (const auto found = registrations().find(name); found != registrations().end())
            removed = take(*found, observer);
        return;
    }
    for (Registrations &ofOneName : registrations())
        removed << take(ofOneName, observer);
}

void NotificationCenter::post(const QString &name, const QVariant &object, const QVariantMap &userInfo)
{
    Registrations called;
    {
        std::lock_guard guard(observationsLock);
        called = registrations().value(name);
    }
    const Notification notification{name, object, userInfo};
    for (const std::shared_ptr<Registration> &one : std::as_const(called))
        if (!one->removed && (!one->fromObject.isValid() || same(one->fromObject, object)))
            one->handler(notification);
}
