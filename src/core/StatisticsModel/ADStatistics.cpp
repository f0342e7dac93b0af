#include "StatisticsModel/ADStatistics.h"
#include "BaseKit/Addresses.h"
#include "BaseKit/DeviceInfo.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "StatisticsModel/KXStatisticsGUID.h"
#include "StatisticsModel/ReportFields.h"
#include "platform/NotificationCenter.h"
#include "platform/Url.h"

void postADMonitorRecord(const std::shared_ptr<ReportRecord> &record)
{
    NotificationCenter::post(QStringLiteral("ADMonitorNotification"), objectOf(record));
}

// The values of "sp", in order; addresses without one are left out.
static QStringList adsIn(const QVariant &addresses)
{
    QStringList ads;
    for (const QVariant &address : addresses.toList())
        if (const QString sp = parameterForKey(urlFromText(address.toString()), QStringLiteral("sp")); !sp.isNull())
            ads << sp;
    return ads;
}

void ADMonitorStatisticsData::setAdListWithArray(const QVariant &addresses)
{
    for (const QString &ad : adsIn(addresses))
        l = isPresent(l) ? text(l) + u'|' + ad : ad;
}

void ADItemStatisticsData::setAdListWithArray(const QVariant &addresses)
{
    for (const QString &ad : adsIn(addresses)) {
        const QStringList parts = ad.split(u',');
        if (parts.size() <= 2)
            continue;
        s = parts[0];
        cp = parts[1];
        c = parts.last();
        return;
    }
}

ADEventStatisticsData::ADEventStatisticsData() { KXStatisticsGUID::sharedGUID(); }

ADPlayEventStatisticsData::ADPlayEventStatisticsData()
    : d(Device::installationId()), u(UserInfoAccesser::getUserInfo()->uuid), net(ReportFields::network()),
      version(QString::asprintf("%.2f", Device::systemVersionNumber())), mod(DeviceInfo::getDeviceModel())
{
}

void ADPlayEventStatisticsData::clearEvent() { start = cp0 = cp1 = cp2 = cp3 = error = 0; }

#include "moc_ADStatistics.cpp"
