#pragma once
#include <QVariant>
#include <atomic>
#include <memory>
#include <mutex>

class ModuleConfigData;

// The run-time settings: what the viewer chose, and what holds for this run only.
class ApplicationConfig
{
public:
    static ApplicationConfig &singleton();

    // The application type begins the names of stored settings; set once at launch.
    static void configApplicationType(const QString &type);
    static QString applicationType();
    static QString applicationKey(const QString &suffix) { return applicationType() + u'.' + suffix; }

    static void saveNonWifiAlter(bool ask);             // before playing over cellular
    static bool getNonWifiAlter();
    static void saveNonWifiDownload(bool allowed);
    static bool getNonWifiDownload();

    static bool isFirstUpdateAndStart();
    static void saveFirstUpdateAndStartStaus(const QVariant &status);
    static int getDownDefine();                         // the row of the chosen download definition
    static void saveDownDefine(const QVariant &row);

    // For this run.
    std::atomic<int> playStatus = 0;
    std::atomic<bool> isEnterGround = false;            // in the background
    std::atomic<bool> isLock = false;                   // the player's screen lock
    std::atomic<bool> isNonWifiDownload = false;
    std::shared_ptr<const ModuleConfigData> moduleConfig() const;      // an empty one until the service has answered
    void setModuleConfig(std::shared_ptr<const ModuleConfigData> config);

private:
    ApplicationConfig();
    mutable std::mutex m_lock;
    std::shared_ptr<const ModuleConfigData> m_moduleConfig;
};
