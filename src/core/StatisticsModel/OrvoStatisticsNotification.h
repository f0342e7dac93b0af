#pragma once
#include "platform/NotificationCenter.h"

// Turns the notifications of pages, ads, downloads and purchases into reports, on the thread that posts them.
class OrvoStatisticsNotification : public QObject
{
    Q_OBJECT
public:
    static OrvoStatisticsNotification &sharedInstance();    // observes from its first use
    void addObservers();
    void removeObservers();

    void sendShareStatisticsData(const Notification &notification);
    void sendIAPPayStatisticsData(const Notification &notification);
    void sendADMonitorData(const Notification &notification);
    void sendDownloadStatisticsData(const Notification &notification);
    void sendDownloadErrorData(const Notification &notification);
    void sendAuditOrderBxrData(const Notification &notification);
    void sendAuditResultBxrData(const Notification &notification);

private:
    OrvoStatisticsNotification() { addObservers(); }
};
