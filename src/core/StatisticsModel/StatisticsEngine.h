#pragma once
#include <QObject>
#include <QVariantMap>

// Page views of pages that don't report themselves. StatisticsPageViewSPOC.json names methods of page classes; a page says
// at the end of such a method that it has run. Main thread.
//
//     {"class": "RankListViewController", "selector": "viewDidAppear:", "pageNumber": "1.3", "pageId": "self/channelId"}
class StatisticsEngine
{
public:
    static void setupPageViewStatisticsSPOC(const QVariantList &entries);       // beside those there are
    static void methodHasRun(QObject *page, const QString &selector);

    static void pageViewStatisticsAction(const QVariantMap &entry, const QObject *page);
    static QString getValueWithStatements(const QString &statement, const QObject *page);      // "self/vid": that property
    static QString getKeyPathFromStatements(const QString &statement);          // null when there is none
};
