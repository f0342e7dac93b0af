#pragma once
#include "platform/RunLoop.h"
#include <QVariantMap>

// Topics anyone may publish and subscribe to. Subscribers are called on the bus's queue:
// before `publish` returns when the publisher is on it, else soon.
namespace Bus {
using Handler = std::function<void(const QVariantMap &data)>;
using Queue = std::function<void(Call)>;                // runs a call there, at once when already there

void publish(const QString &topic, const QVariantMap &data = {});
void subscribe(QObject *subscriber, const QString &topic, Handler handler);     // goes with its subscriber
void unsubscribe(QObject *subscriber, const QString &topic = {});
// Between the two, what is published on a topic that has never had a subscriber is kept; then it is published again.
void keepUnheard();
void publishKept();
void setQueue(Queue queue);                             // {}: the publishing thread
void mainQueue(Call call);                              // a Queue: the main thread
}
