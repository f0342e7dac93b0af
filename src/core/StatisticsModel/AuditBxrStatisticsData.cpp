#include "StatisticsModel/AuditBxrStatisticsData.h"
#include "platform/Device.h"

AuditBxrBase::AuditBxrBase()
    : pix(QString::asprintf("%.f*%.f", Device::screenSize().width(), Device::screenSize().height()))
{
}

#include "moc_AuditBxrStatisticsData.cpp"
