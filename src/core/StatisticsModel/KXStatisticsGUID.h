#pragma once
#include <QString>
#include <mutex>

// The device identifier that the service issues. Making the shared one starts all statistics; main thread.
class KXStatisticsGUID
{
public:
    static KXStatisticsGUID *sharedGUID();

    QString guid() const;                               // null until the service has answered
    QString getUUID() const;                            // a new one for each play; empty without a device id
    QString getAdSessionIdWithChange(bool change);
    static QString ret32bitString();                    // an upper-case UUID

private:
    KXStatisticsGUID();
    void getGuid();
    void startStatistics();

    mutable std::mutex m_lock;
    QString m_guid;
    QString m_deviceId;
    QString m_adSessionId;
};
