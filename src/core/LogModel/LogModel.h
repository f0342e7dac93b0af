#pragma once
#include "LogModel/FailedRetryManager.h"
#include "LogModel/LogConfig.h"
#include "LogModel/LogNetworkManager.h"
#include "LogModel/SimplePlayRecordManager.h"
#include "platform/Log.h"
#include "platform/RunLoop.h"

class FeedBackConfig;

// The log facility: writes log files, sends them with the viewer's feedback, and sends again what failed. Nothing is
// written before it is loaded, which the service's configuration decides. Main thread.
class LogModel : public QObject
{
public:
    static LogModel *sharedModel();

    void loadWithServerConfig(const FeedBackConfig &feedback);         // does nothing while the service's switch is off
    void loadWithConfig(const RecordPtr &config);       // a LogConfig, which must outlive the facility
    void unload();
    std::shared_ptr<LogConfig> config() const { return m_config.lock(); }
    void setConfig(const std::shared_ptr<LogConfig> &config) { m_config = config; }

    // Sends the fields with all that was logged. `completion` always comes, once, and tells whether they arrived.
    void submit(const QVariantMap &fields, std::function<void(bool delivered)> completion);

    void startFailedRetryProcess();                     // sends again what failed, once soon and whenever a Wi-Fi is reached
    void stopFailedRetryProcess();

    void clear();                                       // log files beyond 100 MiB and what an earlier run left
    static void clearTmpFiles();
    static QString defaultDirectory();
    static void safeRemoveFileAtPath(const QString &path);     // files only

    static void addPlayRecord(const QString &videoInfo) { SimplePlayRecordManager::addPlayRecord(videoInfo); }
    static QVariantList allPlayRecords() { return SimplePlayRecordManager::allPlayRecords(); }

private:
    void attachLoggers(const LogConfig &config);
    void willEnterForeground();
    using Upload = LogSubmitOperation::Ptr;
    enum Attempt { First, Again };
    void settle(const Upload &upload, const LogSubmit *reply, Attempt attempt);
    void retryLater();
    void retryProcess();
    void retrySubmit();

    std::weak_ptr<LogConfig> m_config;
    std::shared_ptr<LogNetworkManager> m_manager;
    std::shared_ptr<FailedRetryManager> m_failedRetryManager;
    QList<std::shared_ptr<Log::Logger>> m_loggers;
    double m_lastRetryTimestamp = 0;                    // of the last upload or resend activity
    SerialQueue m_processing{QStringLiteral("com.vudezir.zoderi.log.processing")};
};
