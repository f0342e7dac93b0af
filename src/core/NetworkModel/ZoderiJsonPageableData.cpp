#include "NetworkModel/ZoderiJsonPageableData.h"
#include "BaseKit/Addresses.h"

static QVariantList listOf(const QVariant &items)
{
    const SafeArrayPtr array = record<YRSafeMutableArray>(items);
    return array ? array->copy() : items.toList();
}

static QString keyOf(const QVariant &item)
{
    const auto held = record<DynamicCodingJsonData>(item);
    return held ? held->key() : QString();
}

QVariantList ZoderiJsonPageableData::items() const { return listOf(datas()); }

qint64 ZoderiJsonPageableData::count() const { return items().size(); }

QVariant ZoderiJsonPageableData::objectAtIndex(qint32 index) const { return items().value(index); }

QSet<QString> ZoderiJsonPageableData::collectKeys() const
{
    QSet<QString> keys;
    for (const QVariant &item : items())
        if (const QString key = keyOf(item); !key.isEmpty())
            keys << key;
    return keys;
}

// Those of the page that aren't held yet. What it repeats itself stays.
QVariantList ZoderiJsonPageableData::newItems(const ZoderiJsonPageableData &page) const
{
    const QSet<QString> held = collectKeys();
    QVariantList found;
    for (const QVariant &item : page.items())
        if (!held.contains(keyOf(item)))
            found << item;
    return found;
}

static QVariant lockedList(const QVariantList &items) { return objectOf(std::make_shared<YRSafeMutableArray>(items)); }

void ZoderiJsonPageableData::pushBack(const ZoderiJsonPageableData &page)
{
    currentPage();
    if (page.count() == 0)
        isOver = true;
    else if (isPresent(datas()))
        setDatas(lockedList(items() + newItems(page)));
    else
        setDatas(page.datas());
}

void ZoderiJsonPageableData::pushFront(const ZoderiJsonPageableData &page)
{
    if (page.count() == 0)
        return;
    setDatas(isPresent(datas()) ? lockedList(newItems(page) + items()) : page.datas());
}

OperationPtr ZoderiJsonPageableData::buildPageAtIndexOperation(const std::shared_ptr<JsonHttpOperation> &previous, qint64 index) const
{
    if (!previous)
        return nullptr;
    const QString address = previous->request.url.toString(QUrl::FullyEncoded);
    QVariantMap query = parameters(address);
    query[QStringLiteral("pageCount")] = QString::number(index);
    query[QStringLiteral("pageSize")] = QString::number(pageSize);
    const HttpRequest request = ZoderiJsonHttpOperation::buildRequest(previous->method, address.section(u'?', 0, 0), query);
    return ZoderiJsonHttpOperation::buildOperationWithRequest(previous->method, request, previous->mapping, false);
}

OperationPtr ZoderiJsonPageableData::buildNextPageOperation(const std::shared_ptr<JsonHttpOperation> &previous) const
{
    return buildPageAtIndexOperation(previous, pageCount + 1);
}

QVariantMap ZoderiJsonPageableData::encoded() const
{
    QVariantMap fields = JsonData::encoded();
    fields[QStringLiteral("pageCount")] = pageCount;
    fields[QStringLiteral("pageSize")] = pageSize;
    return fields;
}

void ZoderiJsonPageableData::decode(const QVariantMap &fields)
{
    JsonData::decode(fields);
    pageCount = integer(fields.value(QStringLiteral("pageCount"), 1));
    pageSize = integer(fields.value(QStringLiteral("pageSize"), 30));
}
