#pragma once
#include <QVariantMap>
#include <optional>

// What proves a purchase that the service hasn't confirmed yet.
struct ReceiptRecord
{
    QString key;                                        // what was bought: `vipKey`, a `videoKey`, or none of them
    QVariantMap fields;                                 // "userId", "orderId", "receipt", "SourceType", "appleOrderId", "videoId"
    QString orderId() const { return fields["orderId"].toString(); }
};

// Orders that wait for their payment, and receipts that wait for their proof, in the keychain. The last order, one
// membership and one purchase of each video have places of their own; what would displace them lies beside them, by its
// order. An item that can't be read is set aside.
namespace ReceiptStore {
inline const QString vipKey = QStringLiteral("com.vudezir.iap.vip");
inline QString videoKey(qint64 videoId) { return QStringLiteral("com.vudezir.iap.%1").arg(videoId); }

bool addPendingOrder(const QVariantMap &params);        // false: it isn't stored
QVariantMap pendingOrder(const QString &orderId);
void removePendingOrder(const QString &orderId);

bool add(const ReceiptRecord &record);                  // false: it isn't stored. An order has one record
QList<ReceiptRecord> records();                         // the membership, the videos by their keys, then the others
void remove(const ReceiptRecord &record);
void setAside(const ReceiptRecord &record);             // it is kept, but no longer says what was bought
}
