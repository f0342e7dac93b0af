#include "platform/Bus.h"
#include "platform/NotificationCenter.h"
#include <QSet>
#include <mutex>
#include <optional>

namespace {
std::mutex topicsLock;
Bus::Queue queue;
QSet<QString> topics;                                   // all that were ever subscribed to
using Publications = QList<std::pair<QString, QVariantMap>>;
std::optional<Publications> unheard;

QString nameOf(const QString &topic) { return QStringLiteral("Bus.") + topic; }
}

void Bus::publish(const QString &topic, const QVariantMap &data)
{
    Queue there;
    {
        std::lock_guard guard(topicsLock);
        if (unheard && !topics.contains(topic)) {
            unheard->emplaceBack(topic, data);
            return;
        }
        there = queue;
    }
    const auto post = [=] { NotificationCenter::post(nameOf(topic), {}, data); };
    there ? there(post) : post();
}

void Bus::subscribe(QObject *subscriber, const QString &topic, Handler handler)
{
    {
        std::lock_guard guard(topicsLock);
        topics << topic;
    }
    NotificationCenter::observe(subscriber, nameOf(topic), [handler = std::move(handler)](const Notification &posted) {
        handler(posted.userInfo);
    });
}

void Bus::unsubscribe(QObject *subscriber, const QString &topic)
{
    QSet<QString> left{topic};
    if (topic.isEmpty()) {
        std::lock_guard guard(topicsLock);
        left = topics;
    }
    for (const QString &one : std::as_const(left))
        NotificationCenter::remove(subscriber, nameOf(one));
}

void Bus::keepUnheard()
{
    std::lock_guard guard(topicsLock);
    unheard.emplace();
}

void Bus::publishKept()
{
    Publications kept;
    {
        std::lock_guard guard(topicsLock);
        kept = std::exchange(unheard, std::nullopt).value_or(Publications());
    }
    for (const auto &[topic, data] : std::as_const(kept))
        publish(topic, data);
}

void Bus::setQueue(Queue other)
{
    std::lock_guard guard(topicsLock);
    std::swap(queue, other);
}

void Bus::mainQueue(Call call) { isMainThread() ? call() : onMainThread(std::move(call)); }
