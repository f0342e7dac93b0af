/*
 * Walks a record's property names and passes each value through ReportFields::given, so a field
 * without a value still has its key in the map.
 */
#include "StatisticsModel/ReportRecord.h"
#include "StatisticsModel/ReportFields.h"

QVariantMap propertyToDic(const DynamicCodingJsonData &record)
{
    QVariantMap all;
    for (const QString &name : record.properties())
        all.insert(name, ReportFields::given(record.value(name)));
    return all;
}

#include "moc_ReportRecord.cpp"
