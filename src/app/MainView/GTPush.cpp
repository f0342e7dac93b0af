#include "MainView/GTPush.h"
#include "BaseKit/Value.h"
#include "ServiceApi/Push.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "StatisticsModel/KXStatisticsGUID.h"
#include "platform/Bundle.h"
#include "platform/Clock.h"
#include "platform/Device.h"
#include "platform/PushPermission.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include "platform/UserDefaults.h"

static const QString switchKey = QStringLiteral("AutoSetPushGTTag");

void registerForRemoteNotifications()
{
    PushPermission::registeredTypes = PushPermission::Badge | PushPermission::Sound | PushPermission::Alert;
}

void postIndividualityPushWithAction(const QString &action)
{
    const QString uuid = text(UserInfoAccesser::getUserInfo()->uuid);
    PostPushOperation::buildOperationWithParams(
        {{"uuid", uuid.isEmpty() ? QStringLiteral("0") : uuid},
         {"cid", QString()},                            // only a push provider issues one
         {"switchapp", isUserPushSwitchAllowed() ? "1" : "0"},
         {"switchglobal", PushPermission::isAllowed ? "1" : "0"},
         {"action", action},
         {"token", text(UserDefaults::value(QStringLiteral("DeviceToken")))},
         {"os", QString::asprintf("iphone-%0.2f", Device::systemVersionNumber())},
         {"app", Bundle::shortVersion()},
         {"type", "iphone"},
         {"seqid", KXStatisticsGUID::ret32bitString()},
         {"mf", "Apple"},
         {"mod", Device::model()},
         {"ch", "appstore"},
         {"time", qint64(Clock::now())},
         {"guid", text(KXStatisticsGUID::sharedGUID()->guid())}},
        [](const auto &...) {}, [](const auto &...) {});
}

void setPushSwitch(bool on, std::function<void(bool, bool)> block)
{
    if (Surroundings::phone().network() == Surroundings::NoNetwork)
        return onMainThread([=, block = std::move(block)] { block(false, !on); });
    UserDefaults::set(switchKey, on ? QStringLiteral("Y") : QStringLiteral("N"));
    const bool isStored = UserDefaults::synchronize();
    onMainThread([=, block = std::move(block)] { block(isStored, on); });
}

bool isPushSwitchedOff() { return text(UserDefaults::value(switchKey)) == u'N'; }

bool isUserPushSwitchAllowed() { return text(UserDefaults::value(switchKey)) == u'Y'; }
