/*
 * Matches a method that has just run against the configured entries and posts page views for those
 * that fit. setupPageViewStatisticsSPOC fills a table keyed by class and method, methodHasRun
 * searches it, and pageViewStatisticsAction reads the ids from the page's properties and hands
 * them to StatisticsDataSender. Entries have to be there before the methods run, since earlier
 * runs aren't made up for.
 */
#include "StatisticsModel/StatisticsEngine.h"
#include "BaseKit/Value.h"
#include "StatisticsModel/StatisticsDataSender.h"
#include <QMetaProperty>

using Method = std::pair<QString, QString>;             // class and selector
static QMultiHash<Method, QVariantMap> &hooks()
{
    static QMultiHash<Method, QVariantMap> hooked;
    return hooked;
}

void StatisticsEngine::setupPageViewStatisticsSPOC(const QVariantList &entries)
{
    for (const QVariant &one : entries) {
        const QVariantMap entry = one.toMap();
        const Method method(text(entry.value(QStringLiteral("class"))), text(entry.value(QStringLiteral("selector"))));
        if (!method.first.isEmpty() && !method.second.isEmpty())
            hooks().insert(method, entry);
    }
}

void StatisticsEngine::methodHasRun(QObject *page, const QString &selector)
{
    // An entry for a base class counts for its subclasses too; those of the page's own class come
    // first.
    for (const QMetaObject *type = page && !hooks().isEmpty() ? page->metaObject() : nullptr; type; type = type->superClass()) {
        const QList<QVariantMap> entries = hooks().values({QString::fromLatin1(type->className()), selector});
        // QMultiHash gives the value inserted last first, hence the walk from the end.
        for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry)   // as they were given
            pageViewStatisticsAction(*entry, page);
    }
}

void StatisticsEngine::pageViewStatisticsAction(const QVariantMap &entry, const QObject *page)
{
    const auto given = [&](const char *key) { return text(entry.value(QLatin1String(key))); };
    const QString pageNumber = given("pageNumber");
    if (pageNumber.isEmpty() || !page)
        return;
    StatisticsDataSender::postPageViewStatisticsNotification(pageNumber, getValueWithStatements(given("pageId"), page),
                                                             getValueWithStatements(given("cid"), page),
                                                             getValueWithStatements(given("plid"), page), given("needBack"));
}

QString StatisticsEngine::getValueWithStatements(const QString &statement, const QObject *page)
{
    // A statement that doesn't start with "self/", a literal "12" for example, gives an empty
    // text.
    const QString key = statement.startsWith(QLatin1String("self/")) ? getKeyPathFromStatements(statement) : QString();
    const QVariant value = key.isEmpty() || !page ? QVariant() : page->property(key.toLatin1());
    // A value that is neither a text nor convertible to a number, such as a map, counts as absent.
    const bool isNumber = QMetaType::canConvert(value.metaType(), QMetaType::fromType<double>());
    return isNumber || value.typeId() == QMetaType::QString ? text(value) : QStringLiteral("");
}

QString StatisticsEngine::getKeyPathFromStatements(const QString &statement)
{
    const QString key = statement.section(u'/', -1, -1, QString::SectionSkipEmpty);
    // "self/video/vid" gives "vid", so only the last part is looked up, on the page itself.
    // Without a slash the section equals the statement, and the result is null.
    return key.isEmpty() || key == statement ? QString() : key;
}
