#pragma once
#include <QVariantMap>

// The pictures of launch ads, fetched for the launches to come, and what the statistics hear of them. Main thread.
class LaunchADDataManager
{
public:
    static LaunchADDataManager &shareInstance();
    LaunchADDataManager();

    QVariantMap dataDictionary;                         // of this launch's reply; see AppLaunchAdData::cacheDictionary
    void saveLaucnADData(const QVariantMap &dictionary);
    void saveImageFile(const QString &url, const QVariant &impression);
    static bool isContainLocalURLString(const QString &url);
    static void clearAdData();

    static inline const QString position = QStringLiteral("4880");      // of launch ads, in reports
    static void postADEvent(const QString &event, const QVariant &impression);
    static void postADExceptionWithErrorCode(const QString &code, const QString &errorMessage, const QString &url,
                                             const QVariant &impression = {});
private:
    void remember(const QString &url);
    QVariantList m_launchArr;                           // the oldest first
};
