// Stored events, many in one request.
#include "BaseKit/Value.h"
#include "StatisticsModel/Collector.h"
#include "StatisticsModel/ReportText.h"
#include "StatisticsModel/StatisticsModel.h"
#include "StatisticsModel/TimeConsumingStatistics.h"
#include "platform/Bus.h"
#include "platform/Log.h"

// Both kinds of batch are read and deleted here one after another, so sendEvents and sendDurations
// don't wait for the database.
static SerialQueue &batchQueue()
{
    static SerialQueue queue(QStringLiteral("vaz.oruvaru.roride.didedidozo.zorav.iderur"));
    return queue;
}

// One batch of each event is on its way at a time: the next may start when nobody holds this one's turn any more.
using Turn = std::shared_ptr<std::atomic<bool>>;
// Gives null while a batch is under way. Otherwise the pointer's deleter, which frees nothing,
// clears the flag once the last copy is gone. Copies sit in the queued job, in the request's
// callbacks and in the pending delete, so an early return ends the turn as well.
static Turn takeTurn(std::atomic<bool> &isTaken)
{
    return isTaken.exchange(true) ? nullptr : Turn(&isTaken, [](std::atomic<bool> *taken) { *taken = false; });
}

struct Batch
{
    QList<qint64> keys;
    RIVORequestOperation::Ptr request;                  // none when nothing is to be sent
};

static Batch readBatch(const QString &event, qint64 limit, const QString &collector)
{
    Batch batch;
    QVariantList events;
    QList<qint64> unreadable;
    for (const StatisticsRecord &record : StatisticsLocalCache::objectsForEvent(event, limit)) {
        if (record.attributesObject.isEmpty()) {
            unreadable << record.primaryKey;
        } else {
            batch.keys << record.primaryKey;
            events << record.attributesObject;
        }
    }
    // Rows without readable attributes are deleted at once, or they would use up the limit of
    // later batches. With a limit of 3 and rows 5, 6 and 7, of which 6 is unreadable, 6 goes now
    // and the batch carries 5 and 7.
    StatisticsLocalCache::removeObjects(unreadable);
    if (events.isEmpty())
        return batch;
    batch.request = std::make_shared<RIVORequestOperation>();
    batch.request->method = QStringLiteral("POST");
    batch.request->URLString = collector;
    batch.request->customHttpBody = reportJson(events);
    batch.request->timeoutInterval = 60;
    return batch;
}

// The rows go off the main thread, and before the turn ends.
static Call removing(const QList<qint64> &keys, const Turn &turn)
{
    // `held` is not read; it keeps the turn taken until the delete has run, so the next batch
    // can't pick up rows that were sent but are still stored.
    return [=] { batchQueue().async([=, held = turn] { StatisticsLocalCache::removeObjects(keys); }); };
}

void StatisticsModel::sendEvents(const QVariantMap &)
{
    static std::atomic<bool> isTaken = false;
    if (!isReachable() || !usesLocalDB())
        return;
    const Turn turn = takeTurn(isTaken);
    if (!turn)
        return;
    // The limit is read before the job is queued; usesLocalDB has already shown that there is a
    // config.
    batchQueue().async([this, turn, limit = integer(config()->maxRecordCount)] {
        const Batch batch = readBatch(QStringLiteral("APLAY"), limit, Collector::url(Collector::PlayLog));
        if (!batch.request)
            return;
        batch.request->customRequestHeaders = {{QStringLiteral("Content-Type"), QStringLiteral("text/plain")},
                                               {QStringLiteral("special"), QStringLiteral("true")}};
        // A failure is logged and deletes nothing, so the rows stay for a later batch.
        sendTwice(batch.request, removing(batch.keys, turn), [turn, url = batch.request->URLString](const Error &error) {
            LogDebug("Statistics|", QStringLiteral("%1, upload record failed. error = %2").arg(url, error.description));
        });
    });
}

bool StatisticsModel::recordsDurations() const { return usesLocalDB() && flag(config()->enableApiDurationRecord); }

void StatisticsModel::sendDurations(const QVariantMap &)
{
    static std::atomic<bool> isTaken = false;
    if (!isReachable() || !recordsDurations())
        return;
    const Turn turn = takeTurn(isTaken);
    if (!turn)
        return;
    // The job holds its own pointer to the network model, so an unload in the meantime can't take
    // it away.
    batchQueue().async([model = m_networkModel, turn, limit = integer(config()->maxRecordCount)] {
        const Batch batch = readBatch(QStringLiteral("HRC"), limit, Collector::url(Collector::APIDuration));
        if (!batch.request || !model)
            return;
        const Call remove = removing(batch.keys, turn);
        batch.request->setCompletionBlock([remove](const auto &exchange, const QVariant &) {
            // A web page in place of the collector's answer doesn't count as delivery, so the rows
            // stay.
            if (!exchange->response().isWebPage())
                remove();
        }, {});
        model->requestWithOperation(batch.request);
    });
}

void StatisticsModel::registNetworkingStatistics()
{
    if (!usesLocalDB())
        return;
    static const auto times = std::make_shared<TimeConsumingStatistics>();     // once, however often the settings arrive
    NetworkingMonitor::addObserver(times);
    NetworkingMonitor::startMonitor();
    startBatchReportTimer(300);
}

void StatisticsModel::unregistNetworkingStatistics() { NetworkingMonitor::stopMonitor(); }

void StatisticsModel::startBatchReportTimer(double seconds)
{
    // Drops the round still pending, so that starting again replaces the timer instead of running
    // a second one beside it.
    DelayedCalls::cancel(&m_subscriptions);
    Bus::publish(QStringLiteral("StatisticsModelHttpRequestConsumingBatchReportNotification"));
    // Asking for 10 seconds gives 90, while 300 stays 300.
    const double delay = std::max(seconds, 90.0);
    // The setting is asked anew in each round: once it is off, the rounds end until somebody
    // starts them again.
    if (usesLocalDB())
        DelayedCalls::after(delay, &m_subscriptions, __func__, [=, this] { startBatchReportTimer(delay); });
}
