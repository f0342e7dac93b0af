#pragma once
#include "platform/PaymentQueue.h"
#include <QVariantMap>

// What proves a purchase that the service hasn't confirmed yet.
struct ReceiptRecord
{
    QString key;                                        // what was bought: `vipKey` or a `videoKey`; none: it isn't known any more
    QVariantMap fields;                                 // "userId", "orderId", "receipt", "SourceType", "appleOrderId", "videoId"
    QString orderId() const { return fields["orderId"].toString(); }
};

// The store keeps what is paid until the service has confirmed it. The keychain says who bought what: the last order, the
// last membership and the last purchase of each video.
namespace ReceiptStore {
inline const QString vipKey = QStringLiteral("com.vudezir.iap.vip");
inline QString videoKey(qint64 videoId) { return QStringLiteral("com.vudezir.iap.%1").arg(videoId); }

bool setPendingOrder(const QVariantMap &params);        // false: it isn't stored
QVariantMap pendingOrder(const QString &orderId);

void add(const PaymentTransaction &paid);
QList<ReceiptRecord> records();                         // the membership, the videos by their keys, then the others
void remove(const ReceiptRecord &record);               // the service has confirmed it
void forgetWhatWasBought(const ReceiptRecord &record);  // it may be bought again; the receipt stays
}
