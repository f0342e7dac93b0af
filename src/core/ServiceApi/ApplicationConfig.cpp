#include "ServiceApi/ApplicationConfig.h"
#include "BaseKit/Value.h"
#include "ServiceApi/ModuleConfig.h"
#include "platform/Bundle.h"
#include "platform/UserDefaults.h"

static QString type;

ApplicationConfig::ApplicationConfig() : m_moduleConfig(std::make_shared<ModuleConfigData>()) {}

ApplicationConfig &ApplicationConfig::singleton()
{
    static ApplicationConfig config;
    return config;
}

void ApplicationConfig::configApplicationType(const QString &name) { type = name; }
QString ApplicationConfig::applicationType() { return type; }

static void save(const QString &key, const QVariant &value)
{
    UserDefaults::set(key, value);
    UserDefaults::synchronize();
}

static void saveSwitch(const char *suffix, bool on)
{
    save(ApplicationConfig::applicationKey(QString::fromLatin1(suffix)), on ? QStringLiteral("1") : QStringLiteral("0"));
}

static QString savedSwitch(const char *suffix)
{
    return text(UserDefaults::value(ApplicationConfig::applicationKey(QString::fromLatin1(suffix))));
}

void ApplicationConfig::saveNonWifiAlter(bool ask) { saveSwitch("nonwifi", ask); }
bool ApplicationConfig::getNonWifiAlter() { return savedSwitch("nonwifi") != u'0'; }
void ApplicationConfig::saveNonWifiDownload(bool allowed) { saveSwitch("nonwifidownload", allowed); }
bool ApplicationConfig::getNonWifiDownload() { return savedSwitch("nonwifidownload") == u'1'; }

bool ApplicationConfig::isFirstUpdateAndStart() { return integer(UserDefaults::value(QStringLiteral("FirstUpdateAndStart"))) != 1; }
void ApplicationConfig::saveFirstUpdateAndStartStaus(const QVariant &status) { save(QStringLiteral("FirstUpdateAndStart"), status); }

int ApplicationConfig::getDownDefine()
{
    const QVariant row = UserDefaults::value(QStringLiteral("downDefineType"));
    return isPresent(row) ? int(integer(row)) : 1;
}

void ApplicationConfig::saveDownDefine(const QVariant &row) { save(QStringLiteral("downDefineType"), row); }

std::shared_ptr<const ModuleConfigData> ApplicationConfig::moduleConfig() const
{
    std::lock_guard guard(m_lock);
    return m_moduleConfig;
}

void ApplicationConfig::setModuleConfig(std::shared_ptr<const ModuleConfigData> config)
{
    if (!config)
        config = std::make_shared<ModuleConfigData>();
    std::lock_guard guard(m_lock);
    m_moduleConfig.swap(config);
}
