/*
 * Keeps a short history of opened videos in the user defaults, where each addition reads the
 * stored list, shortens it and writes it back whole.
 */
#include "LogModel/SimplePlayRecordManager.h"
#include "platform/Clock.h"
#include "platform/UserDefaults.h"

static const QString key = QStringLiteral("com.vudezir.zoderi.log.playrecord");

void SimplePlayRecordManager::addPlayRecord(const QString &videoInfo)
{
    if (videoInfo.isEmpty())
        return;
    // Four old entries and the new one make five. The same video opened twice is listed twice.
    QVariantList records = allPlayRecords().mid(0, 4);
    records.prepend(QVariantMap{{"videoInfo", videoInfo},
                                {"timeStamp", Clock::dateTime().toString(QStringLiteral("MM-dd HH:mm:ss.zzz"))}});
    UserDefaults::set(key, records);
    UserDefaults::synchronize();
}

QVariantList SimplePlayRecordManager::allPlayRecords() { return UserDefaults::value(key).toList(); }
