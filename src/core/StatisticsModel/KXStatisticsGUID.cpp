/*
 * Obtains the device's identifier from the service, keeps it in the user defaults and sets the
 * statistics going. The first sharedGUID() does both from the constructor: a stored identifier is
 * taken over, otherwise a request goes out and its callback fills m_guid later. m_lock guards
 * m_guid and m_adSessionId, while m_deviceId is set once and needs no lock.
 */
#include "StatisticsModel/KXStatisticsGUID.h"
#include "BaseKit/Digest.h"
#include "BaseKit/FailureRecord.h"
#include "BaseKit/Value.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "StatisticsModel/Collector.h"
#include "StatisticsModel/OrvoStatisticsNotification.h"
#include "StatisticsModel/StatisticsModel.h"
#include "platform/Clock.h"
#include "platform/Device.h"
#include "platform/Log.h"
#include "platform/UserDefaults.h"
#include <QJsonDocument>
#include <QJsonObject>
#include <QUuid>

static const QString storedGuid = QStringLiteral("GUID");

KXStatisticsGUID *KXStatisticsGUID::sharedGUID()
{
    // Never deleted, because the callback of the request holds this.
    static KXStatisticsGUID *const shared = new KXStatisticsGUID;
    return shared;
}

KXStatisticsGUID::KXStatisticsGUID() : m_deviceId(Device::installationId())
{
    getGuid();
    startStatistics();
}

void KXStatisticsGUID::getGuid()
{
    m_guid = text(UserDefaults::value(storedGuid));
    if (!m_guid.isEmpty())
        return;
    static HttpManager *const manager = new HttpManager;        // this exchange is no concern of the request layer
    const QUrl service(Collector::url(Collector::DeviceIdentifier));
    HttpRequest request = manager->request("GET", service, {{QStringLiteral("deviceid"), m_deviceId}}, HttpManager::Form);
    request.maximumBody = 4096;                         // it is kept for good and goes with every report
    const auto operation = std::make_shared<HttpOperation>(request);
    operation->success = [this](const auto &, const QByteArray &body) {
        // Text that isn't JSON gives an empty object here, so it ends like an answer without
        // "data": nothing is stored and the next launch asks again.
        const QString issued = text(QJsonDocument::fromJson(body).object().value(QLatin1String("data")).toVariant());
        if (issued.isEmpty())
            return;
        {
            // The lock ends before the user defaults are written, so guid() doesn't wait for the
            // storage.
            const std::lock_guard guard(m_lock);
            m_guid = issued;
        }
        UserDefaults::set(storedGuid, issued);
        UserDefaults::synchronize();
    };
    operation->failure = [](const auto &, const Error &error) { Log::console(error.description); };
    manager->queue.add(operation);
}

void KXStatisticsGUID::startStatistics()
{
    StatisticsModel *const engine = StatisticsModel::sharedModel();
    // The engine has to listen before the install notification below is published.
    engine->registNotifications();
    const std::shared_ptr<UserInfoData> user = UserInfoAccesser::getUserInfo();
    publishInstallNotification(text(user->uuid), text(user->uid), text(user->nickname));
    OrvoStatisticsNotification::sharedInstance();
    engine->setupPageViewStatisticsWithDefaultSPOCs();
}

QString KXStatisticsGUID::guid() const
{
    const std::lock_guard guard(m_lock);
    return m_guid;
}

QString KXStatisticsGUID::getUUID() const
{
    if (m_deviceId.isEmpty())
        return QStringLiteral("");
    // The time makes the hash differ from play to play: a clock at 12.5 appends "12500.000000" to
    // the device id.
    return md5StringFromString(m_deviceId + QString::number(Clock::now() * 1000, 'f', 6));
}

QString KXStatisticsGUID::getAdSessionIdWithChange(bool change)
{
    const std::lock_guard guard(m_lock);
    if (change || m_adSessionId.isEmpty())
        m_adSessionId = ret32bitString();
    return m_adSessionId;
}

// The text has 36 characters: 32 hexadecimal digits and four hyphens.
QString KXStatisticsGUID::ret32bitString() { return QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper(); }
