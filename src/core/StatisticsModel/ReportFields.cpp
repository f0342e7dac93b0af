/*
 * Gives reports their shared values for time, system and network, and a substitute for values that
 * are absent.
 */
#include "StatisticsModel/ReportFields.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "platform/Clock.h"
#include "platform/Device.h"

QString ReportFields::time() { return Clock::dateTime().toString(QStringLiteral("yyyyMMddHHmmss")); }

QString ReportFields::system() { return QString::asprintf("iphone-%.2f", Device::systemVersionNumber()); }

int ReportFields::network() { return RIVONetworkManager::currentReachabilityStatus() == u"WIFI" ? 1 : 5; }

QVariant ReportFields::given(const QVariant &value, const char *otherwise)
{
    // In Qt 6 a QVariant that holds a null QString isn't null itself, so the text is asked too; an
    // empty but non-null text stays as it is.
    const bool absent = !value.isValid() || value.isNull() || (value.typeId() == QMetaType::QString && value.toString().isNull());
    return absent ? QVariant(QString::fromLatin1(otherwise)) : value;
}
