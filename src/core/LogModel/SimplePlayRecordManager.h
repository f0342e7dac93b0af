#pragma once
#include <QVariantList>

// The last five videos that were opened, for feedback: {"videoInfo", "timeStamp"}, newest first. Main thread.
class SimplePlayRecordManager
{
public:
    static void addPlayRecord(const QString &videoInfo);
    static QVariantList allPlayRecords();
};
