/*
 * Builds the parameters of a search report and renames `cid` where the record declares that field;
 * records without it pass unchanged.
 */
#include "StatisticsModel/SearchReportData.h"

QVariantMap SearchReportData::reportDataToDictionary() const
{
    QVariantMap report = getDictionaryParams();
    if (report.contains(QStringLiteral("cid")))
        report[QStringLiteral("id")] = report.take(QStringLiteral("cid"));
    return report;
}

#include "moc_SearchReportData.cpp"
