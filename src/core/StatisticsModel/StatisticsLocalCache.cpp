/*
 * Keeps events as rows of one SQLite table, their attributes as JSON text, until they are sent or
 * removed. Storing passes through reportJson, so tickets are blanked before they reach the disk.
 * Reading turns each row back into a record whose primary key the batch sender later hands to
 * removeObjects; reading alone deletes nothing.
 */
#include "StatisticsModel/StatisticsLocalCache.h"
#include "BaseKit/FailureRecord.h"
#include "StatisticsModel/ReportText.h"
#include "platform/Clock.h"
#include "platform/Folders.h"
#include "platform/RunLoop.h"
#include <QJsonDocument>

static Database &queue()
{
    // Made on the first call and never destroyed, so a thread that still stores while the program
    // exits finds it.
    static Database *const made = [] {
        // The main thread stores events and must not wait for the disk: what is stored survives any end of the process,
        // while a power cut may cost the latest.
        auto *const database = new Database(Folders::library() + QStringLiteral("/statistics.database.sqlite"),
                                            {QStringLiteral("PRAGMA synchronous=OFF"),
                                             QStringLiteral("CREATE TABLE IF NOT EXISTS `statistics.events` "
                                                            "(primaryKey INTEGER PRIMARY KEY AUTOINCREMENT NOT NULL, "
                                                            "event TEXT, attributes TEXT, timestamp INTEGER)")});
        database->onDamage = [] {
            const QString reason = QStringLiteral("reason:the queue of events was damaged and is set aside");
            onMainThread([=] { publishFailureRecord(QStringLiteral("03."), reason); });
        };
        return database;
    }();
    return *made;
}

void StatisticsLocalCache::open() { queue().open(); }

bool StatisticsLocalCache::event(const QString &event, const QVariantMap &attributes)
{
    if (event.isEmpty() || attributes.isEmpty())
        return false;
    const QByteArray json = reportJson(attributes);
    // Attributes that JSON can't hold come back as empty bytes; the event is then refused and not
    // stored in part.
    return !json.isEmpty()
        && queue().insert(QStringLiteral("INSERT INTO `statistics.events` (event, attributes, timestamp) VALUES (?, ?, ?)"),
                          {event, QString::fromUtf8(json), qint64(Clock::now())}) > 0;
}

static QList<StatisticsRecord> records(const QString &condition, const QVariantList &values)
{
    QList<StatisticsRecord> found;
    const auto rows = queue().rows(QStringLiteral("SELECT * FROM `statistics.events` WHERE ") + condition, values);
    // A query without a result reads as no rows, so callers can't tell a failure from an empty
    // queue.
    for (const Database::Row &row : rows.value_or(QList<Database::Row>())) {
        StatisticsRecord record;
        record.primaryKey = row[QStringLiteral("primaryKey")].toLongLong();
        record.event = row[QStringLiteral("event")].toString();
        record.attributes = row[QStringLiteral("attributes")].toString();
        // Text that isn't a JSON object gives an empty map, by which the batch reader knows a row
        // to drop.
        record.attributesObject = QJsonDocument::fromJson(record.attributes.toUtf8()).toVariant().toMap();
        record.timestamp = row[QStringLiteral("timestamp")].toLongLong();
        found << record;
    }
    return found;
}

QList<StatisticsRecord> StatisticsLocalCache::objectsForEvent(const QString &event)
{
    return event.isEmpty() ? QList<StatisticsRecord>() : records(QStringLiteral("event = ?"), {event});
}

QList<StatisticsRecord> StatisticsLocalCache::objectsForEvent(const QString &event, qint64 limit)
{
    // SQLite takes a negative LIMIT as no limit, so -1 would read all rows of the event; zero or
    // less gives nothing here instead.
    return event.isEmpty() || limit <= 0 ? QList<StatisticsRecord>() : records(QStringLiteral("event = ? LIMIT ?"), {event, limit});
}

void StatisticsLocalCache::removeObjectsForEvent(const QString &event)
{
    if (!event.isEmpty())
        queue().execute(QStringLiteral("DELETE FROM `statistics.events` WHERE event = ?"), {event});
}

void StatisticsLocalCache::removeObjects(const QList<qint64> &primaryKeys)
{
    const QVariantList keys(primaryKeys.begin(), primaryKeys.end());
    // The keys travel as one JSON text: 5 and 7 become "[5,7]", which json_each splits again. A
    // single placeholder does for a list of any length, so SQLite's limit on bound variables isn't
    // met.
    if (!keys.isEmpty())
        queue().execute(QStringLiteral("DELETE FROM `statistics.events` WHERE primaryKey IN (SELECT value FROM json_each(?))"),
                        {QString::fromUtf8(reportJson(keys))});
}
