/*
 * Ties logging, feedback uploads and their resending together. Loading attaches the loggers and
 * makes the network manager and the retry store; it has to come first, because settle() and
 * retryLater() rely on the store. submit() packs the logs on the serial queue m_processing and
 * sends them, and each answer ends in settle(), which keeps the upload or lets it go. Kept ones
 * return through retryProcess(), called by a timer or a network change and held back by
 * m_lastRetryTimestamp, and then pass through settle() again.
 */
#include "LogModel/LogModel.h"
#include "BaseKit/DataDiskCache.h"
#include "LogModel/LogFilePackage.h"
#include "LogModel/RIVOLogFormatter.h"
#include "ServiceApi/ModuleConfig.h"
#include "platform/Clock.h"
#include "platform/NotificationCenter.h"
#include "platform/Surroundings.h"
#include <QDir>
#include <QJsonDocument>
#include <QRandomGenerator>

static constexpr qint64 mostBytes = 100 * 1024 * 1024;  // of log files, and of archived uploads

LogModel *LogModel::sharedModel()
{
    static auto *const shared = new LogModel;
    return shared;
}

QString LogModel::defaultDirectory() { return DataDiskCache::cachePathForKeyPath(QStringLiteral("LogModel")); }

void LogModel::attachLoggers(const LogConfig &config)
{
    const auto files = std::make_shared<Log::FileLogger>();
    if (const qint64 size = integer(config.maxLogFileSize); size >= 1)
        files->maximumFileSize = size;
    // Bounded before the cast, so that a huge configured number can't overflow an int.
    if (const qint64 count = integer(config.maxLogFileCount); count >= 1)
        files->maximumFiles = int(std::min<qint64>(count, 1000));
    // Without this a second load would write every line twice.
    for (const auto &logger : m_loggers)                // of an earlier load
        Log::remove(logger);
    m_loggers = {std::make_shared<Log::ConsoleLogger>(), files};
    for (const auto &logger : m_loggers) {
        logger->formatter = &RIVOLogFormatter::formatLogMessage;
        logger->levels = int(integer(config.logLevel));
        Log::add(logger);
    }
}

void LogModel::loadWithServerConfig(const FeedBackConfig &feedback)
{
    if (!flag(feedback.switcher))
        return;
    const auto &shared = LogConfig::sharedConfig();
    shared->logEnabled = true;
    shared->logLevel = Log::Error | Log::Warning | Log::Info;
    // The service counts in minutes: 5 becomes 300 seconds. 0 stays 0 here and is raised to 60 by
    // the getter on loading.
    shared->retryInterval = double(integer(feedback.minFeedbackRetryInteval)) * 60;
    shared->maxLogFileCount = 2;
    shared->maxLogFileSize = feedback.maxLogFileSize;
    shared->maxRetryTimes = feedback.maxFeedbackRetryTimes;
    loadWithConfig(shared);
    // After loading, since the delay is taken from the store's policy.
    startFailedRetryProcess();
}

void LogModel::loadWithConfig(const RecordPtr &given)
{
    auto config = std::dynamic_pointer_cast<LogConfig>(given);
    m_config = config;
    if (config && flag(config->logEnabled))
        attachLoggers(*config);
    warnUnlessConfig(given, LogConfig::staticRecordClass(), __func__);
    // With no usable configuration the facility still gets a manager and a store, made from
    // default values. m_config stays empty then, as it doesn't own what it points to.
    if (!config)
        config = std::make_shared<LogConfig>();

    m_manager = std::make_shared<LogNetworkManager>(config->currentBaseUrl());
    QDir().mkpath(defaultDirectory());
    const FailedRetryPolicy policy{number(config->getRetryInterval()), integer(config->getMaxRetryTimes())};
    m_failedRetryManager = std::make_shared<FailedRetryManager>(defaultDirectory() + QStringLiteral("/RetryCache"), mostBytes, policy);
    // Half the interval, so an upload normally ends before the next round: 600 seconds give a
    // timeout of 300.
    m_manager->uploadTimeout = policy.retryInterval / 2;
    clear();
    // Loading again must not leave two observers for one notification.
    NotificationCenter::remove(this);
    NotificationCenter::observe(this, willEnterForegroundNotification, [this](const Notification &) { willEnterForeground(); });
    NotificationCenter::observe(this, didEnterBackgroundNotification, [this](const Notification &) { stopFailedRetryProcess(); });
    m_lastRetryTimestamp = Clock::now();
}

void LogModel::unload()
{
    // The retry store stays, because answers still on their way go through settle(). A delayed
    // retryProcess() finds no manager and returns.
    NotificationCenter::remove(this);
    stopFailedRetryProcess();
    m_config.reset();
    m_manager.reset();
}

void LogModel::clear()
{
    // On the queue that also packs, so this can't delete a package while submit() is still making
    // it.
    m_processing.async([] {
        LogFilePackage::clearFileLogsIfExceedMaxSize(mostBytes);
        clearTmpFiles();
    });
}

void LogModel::clearTmpFiles()
{
    const QStringList leftovers{QStringLiteral("*.log"), QStringLiteral("*.zip")};
    // Looks at this folder only; the kept packages lie in RetryCache below it and aren't touched.
    for (const QFileInfo &file : QDir(defaultDirectory()).entryInfoList(leftovers, QDir::Files))
        QFile::remove(file.filePath());
}

void LogModel::safeRemoveFileAtPath(const QString &path)
{
    if (QFileInfo(path).isFile())
        QFile::remove(path);
}

static QString newPackagePath()
{
    // The random part, 0 to 999, tells apart packages made within the same second.
    return QStringLiteral("%1/log-%2-%3.zip")
        .arg(LogModel::defaultDirectory(), Clock::dateTime().toString(QStringLiteral("yyyy-MM-dd-HH-mm-ss")))
        .arg(QRandomGenerator::global()->bounded(1000));
}

void LogModel::submit(const QVariantMap &fields, std::function<void(bool)> completion)
{
    const auto manager = m_manager;
    // Even without a manager the answer comes through the main thread's queue, like the others.
    if (!manager)
        return onMainThread([completion] { completion(false); });

    const auto succeeded = [this, completion](const Upload &upload, const std::shared_ptr<LogSubmit> &reply) {
        if (reply)
            LogVerbose("", QStringLiteral("upload retrun %1").arg(QString::fromUtf8(
                               QJsonDocument::fromVariant(dictionaryFromRecord(*reply)).toJson(QJsonDocument::Compact))));
        const bool delivered = reply && reply->validate();
        if (delivered)
            LogVerbose("", QStringLiteral("upload log success.%1").arg(text(reply->data->appLog)));
        // Settled before the caller hears of it, so by then a failed upload has been put away for
        // later.
        settle(upload, reply.get(), First);
        completion(delivered);
    };
    const auto failed = [this, completion](const Upload &upload, const Error &) {
        settle(upload, nullptr, First);
        completion(false);
    };
    // Puts off resending, so that it doesn't start right beside a fresh upload.
    m_lastRetryTimestamp = Clock::now();
    // The job holds its own reference to the manager, so unload() can't take it away in between.
    m_processing.async([=, path = newPackagePath()] {
        LogFilePackage::createLogPackageFile(path);     // without one, the fields travel alone
        manager->submit(fields, path, succeeded, failed);
    });
}

// Keeps an upload for later, if that may help and its turns aren't used up; what doesn't reach the collector takes none.
// Its package goes with it or goes.
void LogModel::settle(const Upload &upload, const LogSubmit *reply, Attempt attempt)
{
    // Noted before push(), which points zipFilePath at the kept package. Read afterwards, it would
    // make the removal below delete the very file that was just saved.
    const QString package = text(upload->zipFilePath);
    const bool isDone = reply && (reply->validate() || reply->isRefusal());
    const qint64 retryTimes = integer(upload->retryTimes);
    const auto exchange = upload->requestOperation.lock();
    const int status = exchange ? exchange->response().status : 0;
    // A failure with status 200 and a web page is the login page of some network in between, not
    // the collector's answer.
    const bool isHotelsPage = !reply && status == 200 && exchange->response().isWebPage();
    // isSent isn't archived, so an upload read from disk starts as unsent and a resend that gets
    // nowhere costs no turn.
    const bool isUnheard = attempt == Again && (isHotelsPage || !upload->isSent);
    if (!isDone && (isUnheard || m_failedRetryManager->failedRetryPolicy.matchMaxRetryTimesCondition(retryTimes))) {
        // With a limit of 2 an upload is kept with count 0, then 1, then 2; the next failure that
        // counts lets it go.
        upload->retryTimes = attempt == First || isUnheard ? retryTimes : retryTimes + 1;
        m_failedRetryManager->push(upload);
    }
    // Once push() has moved the package nothing is left here, so this removes those of uploads
    // that were delivered or given up.
    safeRemoveFileAtPath(package);
    // The collector wasn't reached or had trouble, so a timer is set. After a proper 2xx answer
    // the next network change or return to the foreground has to do.
    if (isHotelsPage || status < 200 || status > 299)
        retryLater();
}

void LogModel::startFailedRetryProcess()
{
    // Disconnects first, so that repeated starts leave a single connection.
    stopFailedRetryProcess();
    connect(&Surroundings::phone(), &Surroundings::networkChanged, this, &LogModel::retryProcess);
    retryLater();                                       // what an earlier run has left: a desktop's network may never change
}

void LogModel::stopFailedRetryProcess() { Surroundings::phone().disconnect(this); }

void LogModel::willEnterForeground()
{
    // Counts the interval from the return, so a network change right after it doesn't send at
    // once.
    m_lastRetryTimestamp = Clock::now();
    startFailedRetryProcess();
}

void LogModel::retryLater()
{
    // One call at most is pending; a later request replaces it.
    DelayedCalls::cancel(this, "retryProcess");
    // Five seconds more than the interval, so the condition holds when the call comes: with 60 it
    // comes after 65. Activity in the meantime makes retryProcess() put it off again.
    DelayedCalls::after(m_failedRetryManager->failedRetryPolicy.retryInterval + 5, this, "retryProcess", [this] { retryProcess(); });
}

void LogModel::retryProcess()
{
    // Sets no new timer without Wi-Fi; the next network change calls this again.
    if (!m_manager || Surroundings::phone().network() != Surroundings::WiFi)
        return;
    if (!m_failedRetryManager->failedRetryPolicy.matchRetryIntervalCondition(m_lastRetryTimestamp))
        return retryLater();
    // Set before anything is sent, so a second trigger within the interval doesn't send the same
    // archives twice.
    m_lastRetryTimestamp = Clock::now();
    retrySubmit();
}

void LogModel::retrySubmit()
{
    // Reading the archives takes time, so it happens off the main thread. The captured pointers
    // keep both objects alive through an unload() or another load.
    m_processing.async([this, manager = m_manager, archive = m_failedRetryManager] {
        for (const FailedRetryObject &kept : archive->allOperations()) {
            const auto ended = [this, path = kept.filePath](const Upload &upload, const LogSubmit *reply) {
                m_lastRetryTimestamp = Clock::now();
                // A failed upload is written to a new archive here, under a new name and with its
                // package moved along. The old archive, known by its path, can then be removed
                // without harm to the new one.
                settle(upload, reply, Again);
                safeRemoveFileAtPath(path);             // last: better sent twice than lost
            };
            manager->retrySubmit(kept.operation,
                                 [ended](const Upload &upload, const auto &reply) { ended(upload, reply.get()); },
                                 [ended](const Upload &upload, const Error &) { ended(upload, nullptr); });
        }
    });
}
