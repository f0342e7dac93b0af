#pragma once
#include "BaseKit/Database.h"
#include <QVariantMap>

// An event that waits for its batch.
struct StatisticsRecord
{
    qint64 primaryKey = 0;
    QString event;
    QString attributes;                                 // JSON
    QVariantMap attributesObject;                       // the same, read; empty when it can't be
    qint64 timestamp = 0;                               // of storing, seconds since 1970
};

// The queue of events, kept in a file across launches. Any thread.
class StatisticsLocalCache
{
public:
    static void open();                                 // ahead of its first use, which then needn't wait for the disk
    // True when the event is stored: from then on no end of the process loses it.
    static bool event(const QString &event, const QVariantMap &attributes);
    static QList<StatisticsRecord> objectsForEvent(const QString &event);
    static QList<StatisticsRecord> objectsForEvent(const QString &event, qint64 limit);     // the oldest
    static void removeObjectsForEvent(const QString &event);
    static void removeObjects(const QList<qint64> &primaryKeys);
};
