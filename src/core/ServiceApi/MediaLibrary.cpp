/*
 * Provides the filters of the media library and the request for its videos. The filter in use is
 * one shared object, taken from memory, then from disk, then from the reply that ships with the
 * program. A received filter replaces it in memory and on disk together. The chosen filter ids end
 * up as parameters of the library request.
 */
#include "ServiceApi/MediaLibrary.h"
#include "NetworkModel/JsonDataCache.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/BuiltInReply.h"

void FilterSection::map(RestObjectMapping &table)
{
    table.renameKey(QStringLiteral("filterType"), QStringLiteral("filtertype"));
    table.renameKey(QStringLiteral("filterName"), QStringLiteral("filtername"));
    table.renameKey(QStringLiteral("filterItems"), QStringLiteral("filters"));
}

OperationPtr Filter::buildOperation()
{
    return serviceCall<Filter>(QStringLiteral("filter"), {}, ReplyCache::On);
}

// Guards currentFilter, and is held during disk access too, so memory and disk change together and
// two first callers don't both load.
static std::mutex currentLock;
static std::shared_ptr<Filter> currentFilter;

static QString filterKey() { return ApplicationConfig::applicationKey(QStringLiteral("filters.json")); }

static bool hasCategories(const std::shared_ptr<Filter> &filter) { return filter && !filter->dataRecords().isEmpty(); }

std::shared_ptr<Filter> Filter::defaultFilter()
{
    std::lock_guard guard(currentLock);
    if (!currentFilter)
        currentFilter = record<Filter>(JsonDataCache::singleton().loadFromDiskWithKey(filterKey()));
    // Covers both a missing file and a stored filter without categories. The built-in one is saved
    // as well, so the next start finds it on disk.
    if (!hasCategories(currentFilter)) {
        currentFilter = builtInReply<Filter>(QStringLiteral("DefaultFilter"));
        JsonDataCache::singleton().saveData(objectOf(currentFilter), filterKey());
    }
    return currentFilter;
}

void Filter::saveDefaultFilter(const std::shared_ptr<Filter> &received)
{
    if (!hasCategories(received))
        return;
    std::lock_guard guard(currentLock);
    currentFilter = received;
    JsonDataCache::singleton().saveData(objectOf(currentFilter), filterKey());
}

std::shared_ptr<CategoryFilter> Filter::getCategoryFilterByName(const QString &name) const
{
    // The first fit in list order wins, so a nameless category hides those after it: with a
    // nameless one first and "A" second, asking for "A" returns the nameless one.
    for (const auto &category : dataRecords())
        if (!isPresent(category->typeName) || text(category->typeName) == name)
            return category;
    return nullptr;
}

OperationPtr MediaLibrary::buildOperation(const QString &type, qint64 order, const QVariantMap &filters)
{
    // The type and order are inserted after the filters, so they replace a filter that happens to
    // use the same parameter name.
    QVariantMap params = filters;
    params.insert(QStringLiteral("typeId"), type);
    params.insert(QStringLiteral("order"), QString::number(order));
    return serviceCall<MediaLibrary>(QStringLiteral("media"), params, ReplyCache::On);
}
