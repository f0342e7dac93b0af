/*
 * Turns notifications about shares, purchases, ads, downloads and audits into calls of
 * OrvoStatisticsConn, so whoever posts them needn't know the reports. addObservers() ties each
 * name to one handler, which reads the posted object, a map or a record, and passes its fields on.
 * The two audit handlers also draw on what the user defaults hold about the video and the page.
 */
#include "StatisticsModel/OrvoStatisticsNotification.h"
#include "StatisticsModel/ADStatistics.h"
#include "StatisticsModel/AuditBxrStatisticsData.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "platform/UserDefaults.h"

OrvoStatisticsNotification &OrvoStatisticsNotification::sharedInstance()
{
    // Never deleted, so the pointer held by the observers stays valid.
    static auto *const one = new OrvoStatisticsNotification;
    return *one;
}

void OrvoStatisticsNotification::addObservers()
{
    // Each closure keeps its own copy of the handler, since it outlives this method. Registering
    // them all under this lets removeObservers() drop them with one call.
    const auto observe = [this](const char *name, void (OrvoStatisticsNotification::*handler)(const Notification &)) {
        NotificationCenter::observe(this, QString::fromLatin1(name),
                                    [=, this](const Notification &posted) { (this->*handler)(posted); });
    };
    observe("ShareSuccessNotification", &OrvoStatisticsNotification::sendShareStatisticsData);
    observe("IAPPAYSuccessNotification", &OrvoStatisticsNotification::sendIAPPayStatisticsData);
    observe("ADMonitorNotification", &OrvoStatisticsNotification::sendADMonitorData);
    observe("DownloadStatisticsNotification", &OrvoStatisticsNotification::sendDownloadStatisticsData);
    observe("DownloadErrorNotification", &OrvoStatisticsNotification::sendDownloadErrorData);
    observe("AuditBxrOrderNotification", &OrvoStatisticsNotification::sendAuditOrderBxrData);
    observe("AuditBxrResultNotification", &OrvoStatisticsNotification::sendAuditResultBxrData);
}

void OrvoStatisticsNotification::removeObservers() { NotificationCenter::remove(this); }

void OrvoStatisticsNotification::sendShareStatisticsData(const Notification &notification)
{
    const QVariantMap share = notification.object.toMap();
    // Only a missing object stops the report; a map that lacks a key is still reported.
    if (isPresent(notification.object))
        OrvoStatisticsConn::postShareWithVideoId(text(share["videoid"]), text(share["url"]), text(share["type"]),
                                                 text(share["action"]));
}

void OrvoStatisticsNotification::sendIAPPayStatisticsData(const Notification &notification)
{
    const QVariantMap purchase = notification.object.toMap();
    if (isPresent(notification.object))
        OrvoStatisticsConn::postIAPWithVideoId(text(purchase["videoid"]), text(purchase["type"]));
}

// The type of the object decides. A request begins a new ad session, while events and errors stay
// in the current one; type 2 sends the errors to their own collector.
void OrvoStatisticsNotification::sendADMonitorData(const Notification &notification)
{
    const QVariant &object = notification.object;
    if (const auto request = record<ADMonitorStatisticsData>(object))
        return OrvoStatisticsConn::postADMonitorWithDic(request->getDictionaryParams(), 1, true);
    if (const auto event = record<ADEventStatisticsData>(object))
        return OrvoStatisticsConn::postADMonitorWithDic(event->getDictionaryParams(), 1, false);
    if (const auto error = record<ADExceptionStatisticsData>(object))
        return OrvoStatisticsConn::postADMonitorWithDic(error->getDictionaryParams(), 2, false);

    // Anything else is read as a map with a list under "ADEXCEPTION": code, address, message, ads
    // and a map of the video, in this order. An object that isn't a map gives an empty list and
    // ends at the check for five parts.
    const QVariantList parts = object.toMap()["ADEXCEPTION"].toList();
    if (parts.size() != 5)
        return;
    const QVariantMap video = parts[4].toMap();
    ADExceptionStatisticsData error;
    error.b = QStringLiteral("4580");
    error.code = parts[0];
    error.url = parts[1];
    error.errorMsg = parts[2];
    error.setAdListWithArray(parts[3]);
    error.v = video["v"];
    error.ci = video["ci"];
    error.o = video["o"];
    OrvoStatisticsConn::postADMonitorWithDic(error.getDictionaryParams(), 2, false);
}

void OrvoStatisticsNotification::sendDownloadStatisticsData(const Notification &notification)
{
    // Downloads share the reports of streams, so a "t" of "4" in the map sends them to the
    // collectors for resources.
    if (isPresent(notification.object))
        OrvoStatisticsConn::buildPlayQualityWithDic(notification.object.toMap());
}

void OrvoStatisticsNotification::sendDownloadErrorData(const Notification &notification)
{
    if (isPresent(notification.object))
        OrvoStatisticsConn::buildPlayCatonWithDic(notification.object.toMap());
}

static void copy(const QVariantMap &from, ReportRecord &to, std::initializer_list<const char *> names)
{
    // Each name is both the key in the map and the field of the record, so it has to be the same
    // in both. A value that isn't present is skipped and the field keeps what it had.
    for (const char *name : names)
        if (const QVariant value = from[name]; isPresent(value))
            to.setValue(QString::fromLatin1(name), value);
}

// What the players noted about the video when they showed the purchase entrance.
static QVariantMap entranceOf(const AuditBxrBase &audit)
{
    const QVariantMap entrance = UserDefaults::value(QStringLiteral("VOD_SOVID")).toMap();
    // A note about another video gives an empty map, from which copy() takes nothing. The ids are
    // compared as text, so 12 and "12" match.
    return text(audit.vid) == text(entrance["videoid"]) ? entrance : QVariantMap();
}

void OrvoStatisticsNotification::sendAuditOrderBxrData(const Notification &notification)
{
    const QVariantMap order = notification.object.toMap();
    AuditBxrOrderStatisticsData audit;
    // "vid" has to be in the record before entranceOf() compares it with the noted video.
    copy(order, audit, {"p", "o", "vid", "c", "pp"});
    audit.pagename = QStringLiteral("Q");
    copy(entranceOf(audit), audit, {"sovid", "cid", "plid", "isad", "lcid"});
    const QString page = text(UserDefaults::value(QStringLiteral("AUDIT_PAGENAME")));
    // The page noted in the user defaults goes before the order's own "source", which serves only
    // when none is noted.
    audit.source = page.isEmpty() ? order["source"] : page;
    OrvoStatisticsConn::buildAuditBxrWithDic(audit.getDictionaryParams());
}

void OrvoStatisticsNotification::sendAuditResultBxrData(const Notification &notification)
{
    AuditBxrResultStatisticsData audit;
    // As with the order, "vid" comes first because entranceOf() needs it. No source is looked up
    // for a result.
    copy(notification.object.toMap(), audit, {"r", "o", "vid"});
    audit.pagename = QStringLiteral("PP");
    copy(entranceOf(audit), audit, {"sovid", "cid", "plid"});
    OrvoStatisticsConn::buildAuditBxrWithDic(audit.getDictionaryParams());
}

#include "moc_OrvoStatisticsNotification.cpp"
