#include "UserPages/Purchase/ReceiptStore.h"
#include "BaseKit/KeyChainUtils.h"
#include "platform/Archive.h"
#include "platform/Keychain.h"
#include "platform/Log.h"

static const QString lastOrderItem = QStringLiteral("com.vudezir.iap.lastParams");
static const QString earlierOrdersItem = QStringLiteral("com.vudezir.iap.earlierParams");
static const QString videoReceiptsItem = QStringLiteral("com.vudezir.iap.video");
static const QString furtherReceiptsItem = QStringLiteral("com.vudezir.iap.further");

// None: it is damaged and still in its place, where nothing may be written.
static std::optional<QVariantMap> readPurchaseItem(const QString &item)
{
    const auto bytes = Keychain::get(item);
    const QVariant content = bytes ? KeyChainUtils::load(item) : QVariantMap();
    if (content.typeId() == QMetaType::QVariantMap)
        return content.toMap();
    QString aside;
    for (int number = 1; aside.isEmpty() || Keychain::get(aside); ++number)
        aside = item + ".damaged." + QString::number(number);
    if (Keychain::set(aside, *bytes) != Keychain::ok || Keychain::remove(item) != Keychain::ok)
        return std::nullopt;
    Log::console(QStringLiteral("%1 can't be read and is set aside as %2").arg(item, aside));
    return QVariantMap();
}

static QVariantMap purchaseItem(const QString &item) { return readPurchaseItem(item).value_or(QVariantMap()); }

static bool putIntoItem(const QString &item, const QString &key, const QVariantMap &entry)
{
    auto entries = readPurchaseItem(item);
    if (entries)
        entries->insert(key, entry);
    return entries && KeyChainUtils::save(item, *entries) == Keychain::ok;
}

static void takeFromItem(const QString &item, const QString &key)
{
    if (QVariantMap entries = purchaseItem(item); entries.remove(key))
        KeyChainUtils::save(item, entries);
}

bool ReceiptStore::addPendingOrder(const QVariantMap &params)
{
    const auto last = readPurchaseItem(lastOrderItem);
    if (!last || (!last->isEmpty() && !putIntoItem(earlierOrdersItem, last->value("orderId").toString(), *last)))
        return false;
    return KeyChainUtils::save(lastOrderItem, params) == Keychain::ok;
}

QVariantMap ReceiptStore::pendingOrder(const QString &orderId)
{
    const QVariantMap last = purchaseItem(lastOrderItem);
    return last["orderId"] == orderId ? last : purchaseItem(earlierOrdersItem).value(orderId).toMap();
}

void ReceiptStore::removePendingOrder(const QString &orderId)
{
    if (purchaseItem(lastOrderItem).value("orderId") == orderId)
        KeyChainUtils::remove(lastOrderItem);
    takeFromItem(earlierOrdersItem, orderId);
}

bool ReceiptStore::add(const ReceiptRecord &record)
{
    if (std::ranges::any_of(records(), [&](const ReceiptRecord &kept) { return kept.orderId() == record.orderId(); }))
        return true;
    if (record.key == vipKey) {
        if (const auto kept = readPurchaseItem(vipKey); kept && kept->isEmpty())
            return KeyChainUtils::save(vipKey, record.fields) == Keychain::ok;
    } else if (!record.key.isEmpty()) {
        if (const auto kept = readPurchaseItem(videoReceiptsItem); kept && !kept->contains(record.key))
            return putIntoItem(videoReceiptsItem, record.key, record.fields);
    }
    return putIntoItem(furtherReceiptsItem, record.orderId(), {{"key", record.key}, {"fields", record.fields}});
}

static QList<ReceiptRecord> recordsIn(const std::function<QVariantMap(const QString &)> &item)
{
    QList<ReceiptRecord> all{{ReceiptStore::vipKey, item(ReceiptStore::vipKey)}};
    for (const auto &[key, fields] : item(videoReceiptsItem).toStdMap())
        all.append({key, fields.toMap()});
    for (const QVariant &further : item(furtherReceiptsItem))
        all.append({further.toMap().value("key").toString(), further.toMap().value("fields").toMap()});
    all.removeIf([](const ReceiptRecord &record) { return record.fields.isEmpty(); });
    return all;
}

QList<ReceiptRecord> ReceiptStore::records() { return recordsIn(purchaseItem); }

// Receipts and orders of before and since lie beside one another. An item removed since held only what came since.
static void joinPurchases(QVariantMap &before, QVariantMap &since)
{
    const QStringList items{ReceiptStore::vipKey, videoReceiptsItem, furtherReceiptsItem, lastOrderItem, earlierOrdersItem};
    if (std::ranges::none_of(items, [&](const QString &item) { return since.contains(item); }))
        return;
    QVariantMap receipts, orders;
    for (QVariantMap *side : {&before, &since}) {
        const auto take = [&](const QString &item) {
            const auto entries = Archive::value(side->value(item).toByteArray());
            if (entries || !side->value(item).isValid())
                side->remove(item);
            return entries.value_or(QVariant()).toMap();
        };
        for (const ReceiptRecord &record : recordsIn(take))
            receipts[record.orderId()] = QVariantMap{{"key", record.key}, {"fields", record.fields}};
        orders.insert(take(earlierOrdersItem));
        if (const QVariantMap last = take(lastOrderItem); !last.isEmpty())
            orders[last["orderId"].toString()] = last;
    }
    before[furtherReceiptsItem] = *Archive::bytes(receipts);
    before[earlierOrdersItem] = *Archive::bytes(orders);
}
static const bool isFilled = (Keychain::joinItems = joinPurchases, true);

static bool takeFromOwnPlace(const ReceiptRecord &record)
{
    if (purchaseItem(ReceiptStore::vipKey) == record.fields)
        KeyChainUtils::remove(ReceiptStore::vipKey);
    else if (purchaseItem(videoReceiptsItem).value(record.key).toMap() == record.fields)
        takeFromItem(videoReceiptsItem, record.key);
    else
        return false;
    return true;
}

void ReceiptStore::remove(const ReceiptRecord &record)
{
    if (!takeFromOwnPlace(record))
        takeFromItem(furtherReceiptsItem, record.orderId());
}

void ReceiptStore::setAside(const ReceiptRecord &record)
{
    if (putIntoItem(furtherReceiptsItem, record.orderId(), {{"key", QString()}, {"fields", record.fields}}))
        takeFromOwnPlace(record);
}
