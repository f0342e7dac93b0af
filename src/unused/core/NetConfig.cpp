/*
 * Holds the switch in memory with a copy in UserDefaults. The copy is read when the shared
 * instance is made, and after that each side changes by its own call.
 */
#include "unused/core/NetConfig.h"
#include "platform/UserDefaults.h"

static const QString switchKey = QStringLiteral("zoderi.iphone.p2pSwtich");

OperationPtr NetConfigOperation::GetNetConfig()
{
    return PhoneJsonHttpOperation::buildOperation(QStringLiteral("GET"), QStringLiteral("mobile/p2pSwitch"),
                                                  {{QStringLiteral("osType"), QStringLiteral("ios")}}, &restObjectMapping(), false);
}

NetConfig &NetConfig::shareInstance()
{
    static NetConfig config;
    return config;
}

void NetConfig::loadP2PSwitch() { m_switch = flag(UserDefaults::value(switchKey)); }

void NetConfig::writeP2PSwtich(bool on)
{
    UserDefaults::set(switchKey, on);
    UserDefaults::synchronize();
}

void NetConfig::loadNetConfig(const std::shared_ptr<const P2PDetailsModel> &details)
{
    // The value of the status isn't looked at here, and null details turn the switch off. Setting
    // both sides makes this run and the next one agree.
    const bool on = details && isPresent(details->status);
    shareInstance().setP2PSwitch(on);
    shareInstance().writeP2PSwtich(on);
}
