#pragma once
#include "NetworkModel/NetworkConfig.h"
#include "NetworkModel/NetworkModel.h"
#include "StatisticsModel/StatisticsConfig.h"
#include "StatisticsModel/StatisticsLocalCache.h"
#include "platform/RunLoop.h"
#include <atomic>

// The statistics engine: turns what is published on the topics of reports into requests to the collectors.
// Topic handlers run on the main thread.
class StatisticsModel
{
public:
    static StatisticsModel *sharedModel();

    StatisticsModel() = default;
    void loadWithConfig(const RecordPtr &config);       // a StatisticsConfig, which must outlive the engine
    void unload();
    std::shared_ptr<StatisticsConfig> config() const { return m_config.lock(); }
    void setConfig(const std::shared_ptr<StatisticsConfig> &config) { m_config = config; }
    void registNotifications();                         // once, at start; what was published before is lost

    // Events of plays: sent at once or kept for a batch. True when the event was stored.
    static bool realTimeEvent(const QString &event, const QVariantMap &attributes);
    static bool event(const QString &event, const QVariantMap &attributes);

    static QString sessionId();                         // one for the life of the process
    void setP2PEnable(bool enable) { m_enableP2P = enable; }   // page views then mark the version

    static void postPageViewStatisticsNotification(const QString &pageNumber, const QString &pageId, const QString &cid,
                                                   const QString &plid, const QString &needback);
    static void postBackStatisticsNotification(const QString &pageNumber);
    static QVariantMap getFromPage();
    static void setupPageViewStatisticsWithSPOCs(const QVariantList &entries);
    static void setupPageViewStatisticsWithDefaultSPOCs();

    // The queue of stored events.
    static bool addEvent(const QString &event, const QVariantMap &attributes);
    static QList<StatisticsRecord> objectsForEvent(const QString &event);
    static QList<StatisticsRecord> objectsForEvent(const QString &event, qint64 limit);
    static void removeObjectsForEvent(const QString &event);

    // Times requests for video sources and sends the times in batches, while the configuration asks for both.
    void registNetworkingStatistics();
    void unregistNetworkingStatistics();
    bool recordsDurations() const;
    void startBatchReportTimer(double seconds);         // now and again after these, at least 90

private:
    Q_DISABLE_COPY(StatisticsModel)
    using Request = RIVORequestOperation::Ptr;
    void install(const QVariantMap &user);
    void sendRecord(const QVariantMap &record);
    void sendPlayer(const QVariantMap &report);
    void sendPlayerQuality(const QVariantMap &report);
    void sendSearch(const QVariantMap &parameters);
    void sendRelevant(const QVariantMap &parameters);
    void sendADMonitor(const QVariantMap &report);
    void sendLiveADMonitor(const QVariantMap &report);
    void sendPageView(const QVariantMap &view);
    void sendRealTime(const QVariantMap &report);
    void sendEvents(const QVariantMap &);
    void sendDurations(const QVariantMap &);

    void sendFlat(const QString &collector, const QVariantMap &parameters, const char *operation);
    void sendAD(const QString &method, const QVariantMap &report, const char *operation);
    static Request postOfJson(const QString &url, const QVariant &report, const char *operation);
    void send(const Request &request, const char *operation, const char *what);
    void sendTwice(const Request &request, const Call &succeeded, const std::function<void(const Error &)> &failed);
    static bool isReachable();
    bool usesLocalDB() const;

    std::weak_ptr<StatisticsConfig> m_config;
    std::shared_ptr<NetworkModel> m_networkModel;
    std::shared_ptr<NetworkConfig> m_networkConfig;
    QVariantMap m_defaultParams;                        // what every failure record says of phone and user
    std::atomic<bool> m_enableP2P = false;
    QObject m_subscriptions;
};
