#pragma once
#include <QVariantMap>

// Reports each page that the viewer arrives on, and remembers where they came from. Any thread.
class StatisticsDataSender
{
public:
    static QVariantMap getCommDictionary();             // what every page view says of time and phone
    // The same page twice in a row counts once. `needback` "0" keeps the page before for
    // `postBackStatisticsNotification`, "1" does when the page number changes.
    static void postPageViewStatisticsNotification(const QString &pageNumber, const QString &pageId, const QString &cid,
                                                   const QString &plid, const QString &needback);
    static void postBackStatisticsNotification(const QString &pageNumber);      // back from there
    static QVariantMap getFromPage();                   // "fromPageNumber" and "fromPageId" of the current page
};
