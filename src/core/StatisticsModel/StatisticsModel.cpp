/*
 * Decides which way a report takes: into the queue on disk, or as a published topic that one of
 * the model's own handlers picks up. Making the shared model runs loadWithConfig, which sets up
 * the config and the network model; registNotifications then connects the topics, and install adds
 * the user's fields. The choice between storing and publishing is made at each event from the
 * settings and, for real-time events, the network. Page views and access to stored events are
 * passed on to the classes that do that work.
 */
#include "StatisticsModel/StatisticsModel.h"
#include "BaseKit/Value.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "StatisticsModel/Collector.h"
#include "StatisticsModel/FailureReport.h"
#include "StatisticsModel/StatisticsDataSender.h"
#include "StatisticsModel/StatisticsEngine.h"
#include "StatisticsModel/UncaughtExceptionHandler.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include <QUuid>

StatisticsModel *StatisticsModel::sharedModel()
{
    // Loading is part of the initializer, so no caller gets the model before loadWithConfig has
    // run.
    static StatisticsModel *const shared = [] {
        auto *const model = new StatisticsModel;
        model->loadWithConfig(StatisticsConfig::sharedConfig());
        return model;
    }();
    return shared;
}

void StatisticsModel::loadWithConfig(const RecordPtr &given)
{
    const std::shared_ptr<StatisticsConfig> config = configFor<StatisticsConfig>(given, __func__);
    m_config = config;
    QString base;
    // Without a config the base stays empty, and the collector for failure records takes its place
    // below.
    if (config)
        base = text(flag(config->developmentEnvironment) ? config->developmentBaseUrl : config->baseUrl);

    m_networkConfig = std::make_shared<NetworkConfig>();
    m_networkConfig->version = QStringLiteral("1.0");
    m_networkConfig->baseUrl = base.isEmpty() ? Collector::url(Collector::FailureRecord) : base;
    // If the development address was asked for, it is already in baseUrl.
    m_networkConfig->developmentEnvironment = false;
    m_networkConfig->logEnabled = config && flag(config->logEnabled);
    m_networkConfig->logLevel = 8;
    m_networkConfig->requestTiemout = 5;
    m_networkConfig->canStatistics = false;             // a report that fails must not lead to another
    m_networkModel = std::make_shared<NetworkModel>();
    m_networkModel->loadWithConfig(m_networkConfig);
}

void StatisticsModel::unload()
{
    m_networkModel.reset();
    m_networkConfig.reset();
    // No topic should reach the handlers from here on: install, for one, reads m_networkConfig,
    // which is null now.
    Bus::unsubscribe(&m_subscriptions);
}

void StatisticsModel::registNotifications()
{
    NetworkModel::sharedModel();                        // has topics delivered on the main thread
    onGlobalQueue([] { StatisticsLocalCache::open(); });
    // Each handler is a member function that takes the topic's data; m_subscriptions is the owner
    // by which unload drops them all at once.
    const auto subscribe = [this](const char *topic, auto handler) {
        Bus::subscribe(&m_subscriptions, QString::fromLatin1(topic),
                       [this, handler](const QVariantMap &data) { (this->*handler)(data); });
    };
    subscribe("StatisticsModelInstallNotification", &StatisticsModel::install);
    subscribe("StatisticsModelRecordNotification", &StatisticsModel::sendRecord);
    subscribe("StatisticsModelPlayerNotification", &StatisticsModel::sendPlayer);
    subscribe("StatisticsModelPlayerQualityNotification", &StatisticsModel::sendPlayerQuality);
    subscribe("StatisticsModelSearchNotifification", &StatisticsModel::sendSearch);
    subscribe("RelevantModelNotification", &StatisticsModel::sendRelevant);
    subscribe("StatisticsModelADMonitorNotification", &StatisticsModel::sendADMonitor);
    subscribe("StatisticsModelLiveADMonitorNotification", &StatisticsModel::sendLiveADMonitor);
    // StatisticsDataSender publishes this one for each new page, after it has stored the page as
    // the current one.
    subscribe("StatisticsModelPageViewNotification", &StatisticsModel::sendPageView);
    subscribe("StatisticsModelBatchReportNotification", &StatisticsModel::sendEvents);
    subscribe("StatisticsModelRealTimeReportNotification", &StatisticsModel::sendRealTime);
    // Published by startBatchReportTimer, at its start and then in each round.
    subscribe("StatisticsModelHttpRequestConsumingBatchReportNotification", &StatisticsModel::sendDurations);
}

void StatisticsModel::install(const QVariantMap &user)
{
    // Starting from the common fields drops what an earlier user left. A user map with just "uid"
    // then adds `user_id` but no `user_account`.
    m_defaultParams = FailureReport::commonFields();
    for (const auto &[key, given] : {std::pair("user_account", "nickname"), {"user_id", "uid"}, {"uuid", "uuid"}})
        if (const QVariant value = user.value(QLatin1String(given)); value.isValid())
            m_defaultParams.insert(QLatin1String(key), value);
    // This comes after the user's fields are filled in, because the handler is given them here.
    // loadWithConfig must have run before, as m_networkConfig is read.
    if (const auto config = this->config(); config && flag(config->enableCatchException))
        UncaughtExceptionHandler::install(FailureReport::collector(text(m_networkConfig->baseUrl)), m_defaultParams);
}

bool StatisticsModel::usesLocalDB() const
{
    const auto config = this->config();
    return config && flag(config->useLocalDB);
}

bool StatisticsModel::isReachable() { return RIVONetworkManager::shareInstance()->isReachable(); }

bool StatisticsModel::realTimeEvent(const QString &event, const QVariantMap &attributes)
{
    // Without a network the event is stored if the local queue is in use; if it isn't, the event
    // is published even so.
    if (!isReachable() && sharedModel()->usesLocalDB())
        return addEvent(event, attributes);
    if (!attributes.isEmpty())
        Bus::publish(QStringLiteral("StatisticsModelRealTimeReportNotification"),
                     {{QStringLiteral("params"), attributes},
                      {QStringLiteral("event"), event},
                      {QStringLiteral("log_url"), Collector::url(Collector::PlayLog)}});
    // False says that nothing was stored, not that nothing was published.
    return false;
}

bool StatisticsModel::event(const QString &event, const QVariantMap &attributes)
{
    // With the queue in use the event waits for a batch, even when there is a network.
    if (sharedModel()->usesLocalDB())
        return addEvent(event, attributes);
    // The name is only checked here and not passed on; the message carries the attributes and the
    // collector's address.
    if (!attributes.isEmpty() && !event.isEmpty())
        Bus::publish(QStringLiteral("StatisticsModelPlayerNotification"),
                     {{QStringLiteral("params"), attributes}, {QStringLiteral("log_url"), Collector::url(Collector::PlayLog)}});
    return false;
}

QString StatisticsModel::sessionId()
{
    // Made at the first call and the same for the rest of the process, so reports of one run can
    // be told from those of another.
    static const QString session = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
    return session;
}

bool StatisticsModel::addEvent(const QString &event, const QVariantMap &attributes)
{
    // Stores without asking usesLocalDB; realTimeEvent and event have done so before they call
    // this.
    return StatisticsLocalCache::event(event, attributes);
}

QList<StatisticsRecord> StatisticsModel::objectsForEvent(const QString &event)
{
    return StatisticsLocalCache::objectsForEvent(event);
}

QList<StatisticsRecord> StatisticsModel::objectsForEvent(const QString &event, qint64 limit)
{
    // A limit of zero or less gives an empty list, not all events.
    return StatisticsLocalCache::objectsForEvent(event, limit);
}

void StatisticsModel::removeObjectsForEvent(const QString &event) { StatisticsLocalCache::removeObjectsForEvent(event); }

void StatisticsModel::postPageViewStatisticsNotification(const QString &pageNumber, const QString &pageId, const QString &cid,
                                                         const QString &plid, const QString &needback)
{
    StatisticsDataSender::postPageViewStatisticsNotification(pageNumber, pageId, cid, plid, needback);
}

void StatisticsModel::postBackStatisticsNotification(const QString &pageNumber)
{
    StatisticsDataSender::postBackStatisticsNotification(pageNumber);
}

QVariantMap StatisticsModel::getFromPage() { return StatisticsDataSender::getFromPage(); }

void StatisticsModel::setupPageViewStatisticsWithSPOCs(const QVariantList &entries)
{
    StatisticsEngine::setupPageViewStatisticsSPOC(entries);
}

void StatisticsModel::setupPageViewStatisticsWithDefaultSPOCs()
{
    // JSON that isn't a list gives no entries. A second call registers the same entries again,
    // since the engine keeps those it has.
    const QVariantList entries = Bundle::json(QStringLiteral("StatisticsPageViewSPOC")).toList();
    if (!entries.isEmpty())
        setupPageViewStatisticsWithSPOCs(entries);
}
