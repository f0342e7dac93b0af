#include "StatisticsModel/AuditBxrStatisticsData.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "platform/Device.h"
#include "platform/UserDefaults.h"

AuditBxrBase::AuditBxrBase()
    : pix(QString::asprintf("%.f*%.f", Device::screenSize().width(), Device::screenSize().height()))
{
}

void AuditBxrStatisticsData::postAsEntrance(const QVariantMap &differences) const
{
    OrvoStatisticsConn::buildAuditBxrWithDic(getDictionaryParams());
    QVariantMap entrance{{"sovid", sovid}, {"videoid", vid}, {"cid", cid}, {"plid", plid}, {"isad", isad}};
    entrance.insert(differences);
    UserDefaults::set("VOD_SOVID", entrance);
    UserDefaults::set("AUDIT_PAGENAME", pagename);
}

#include "moc_AuditBxrStatisticsData.cpp"
