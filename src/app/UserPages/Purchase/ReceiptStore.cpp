#include "UserPages/Purchase/ReceiptStore.h"
#include "BaseKit/KeyChainUtils.h"

static const QString lastOrderItem = QStringLiteral("com.vudezir.iap.lastParams");
static const QString videoReceiptsItem = QStringLiteral("com.vudezir.iap.video");

static QVariantMap itemNamed(const QString &name) { return KeyChainUtils::load(name).toMap(); }

bool ReceiptStore::setPendingOrder(const QVariantMap &params) { return KeyChainUtils::save(lastOrderItem, params) == Keychain::ok; }

QVariantMap ReceiptStore::pendingOrder(const QString &orderId)
{
    const QVariantMap last = itemNamed(lastOrderItem);
    return last["orderId"] == orderId ? last : QVariantMap();
}

static ReceiptRecord recordOf(const PaymentTransaction &paid)
{
    const QVariantMap order = ReceiptStore::pendingOrder(paid.orderId);
    ReceiptRecord record{{}, {{"userId", order["userId"].toString()},
                              {"orderId", paid.orderId},
                              {"receipt", QString::fromLatin1(paid.receipt.toBase64())},
                              {"SourceType", order["SourceType"].toString()},
                              {"appleOrderId", paid.transactionIdentifier}}};
    const QString videoId = order["videoId"].toString();
    if (!videoId.isEmpty())
        record.fields["videoId"] = videoId;
    if (order["productType"] == "VIP")
        record.key = ReceiptStore::vipKey;
    else if (order["productType"] == "Single" && !videoId.isEmpty())
        record.key = ReceiptStore::videoKey(videoId.toLongLong());
    return record;
}

void ReceiptStore::add(const PaymentTransaction &paid)
{
    const ReceiptRecord record = recordOf(paid);
    QVariantMap videos = itemNamed(videoReceiptsItem);
    videos[record.key] = record.fields;
    if (!record.key.isEmpty()
        && (record.key == vipKey ? KeyChainUtils::save(vipKey, record.fields) : KeyChainUtils::save(videoReceiptsItem, videos)) == Keychain::ok)
        KeyChainUtils::remove(lastOrderItem);
}

QList<ReceiptRecord> ReceiptStore::records()
{
    QList<ReceiptRecord> all{{vipKey, itemNamed(vipKey)}};
    for (const auto &[key, fields] : itemNamed(videoReceiptsItem).asKeyValueRange())
        all.append({key, fields.toMap()});
    all.removeIf([](const ReceiptRecord &record) { return record.fields.isEmpty(); });
    for (const PaymentTransaction &paid : PaymentQueue::defaultQueue().unfinishedTransactions())
        if (std::ranges::none_of(all, [&](const ReceiptRecord &record) { return record.orderId() == paid.orderId; }))
            all.append(recordOf(paid));
    return all;
}

void ReceiptStore::remove(const ReceiptRecord &record)
{
    forgetWhatWasBought(record);
    PaymentQueue::defaultQueue().finishTransaction({PaymentTransaction::Purchased, record.orderId(), record.fields["appleOrderId"].toString(), {}});
}

void ReceiptStore::forgetWhatWasBought(const ReceiptRecord &record)
{
    if (itemNamed(vipKey) == record.fields)
        KeyChainUtils::remove(vipKey);
    if (QVariantMap videos = itemNamed(videoReceiptsItem); videos.value(record.key).toMap() == record.fields && videos.remove(record.key))
        KeyChainUtils::save(videoReceiptsItem, videos);
}
