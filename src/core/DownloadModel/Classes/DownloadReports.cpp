/*
 * Builds the two statistics reports on downloads and posts them as notifications. Both start from
 * the host and path of an address and then add their own fields. The record may be null, in which
 * case its fields go out as "0", as empty text or not at all.
 */
#include "DownloadModel/Classes/BaseFilesDownManage.h"
#include "BaseKit/Addresses.h"
#include "platform/NotificationCenter.h"
#include "platform/Url.h"

static QVariantMap downloadReportOn(const QString &address)
{
    const QUrl url = urlFromText(address);
    return {{"t", "6"}, {"h", url.host()}, {"l", pathAndQuery(url)}};
}

void BaseFilesDownManage::postDownloadWithEvent(const Quality &quality, const FileModelPtr &record)
{
    QVariantMap report = downloadReportOn(quality.url);
    // An empty event or status goes out as "0", but "z" looks at the status as given: only a
    // literal "0" makes it "1", while an empty one still sends the level.
    report.insert({
        {"s", quality.event.isEmpty() ? "0" : quality.event},
        {"f", quality.status.isEmpty() ? "0" : quality.status},
        {"e", quality.errorCode},
        {"a", QString::number(record ? record->cdnType : 0)},
        {"ex", quality.ex},
        {"n", quality.reciveCount},
        {"pt", ""},
        {"z", quality.status == u'0' ? "1" : quality.level},
        {"si", record ? parameterForKey(urlFromText(text(record->fileURL)), "gsid") : ""},
    });
    if (record)
        report.insert("b", QString::number(integer(record->fileDefine)));
    NotificationCenter::post(QStringLiteral("DownloadStatisticsNotification"), report);
}

void BaseFilesDownManage::postDownloadErrorWithFileModel(const FileModelPtr &record, const QString &url, const QString &error,
                                                         const QString &type, const QString &ex)
{
    const QString speed = record ? text(record->downLoadSpeed) : QString();
    QVariantMap report = downloadReportOn(url);
    // A speed of "850K/s" goes out as "spd=850". The cut is made at "K/s", the suffix that
    // didWriteData writes, so the two must stay alike.
    report.insert({
        {"b", record ? QString::number(integer(record->fileDefine)) : ""},
        {"ex", QStringLiteral("spd=%1&spdl=0&%2").arg(speed.contains("K/s") ? speed.section("K/s", 0, 0) : "", ex)},
        {"r", type},
        {"o", record ? text(record->fileReceivedSize) : ""},
        {"e", error},
        {"f", type == u'2' ? "1" : "0"},
    });
    NotificationCenter::post(QStringLiteral("DownloadErrorNotification"), report);
}
