#pragma once
#include <QUrl>
#include <QVariantMap>

// What the collector of failures is sent.
namespace FailureReport {
QUrl collector(const QString &base = {});               // the usual one unless another server is given
QVariantMap commonFields();                             // what every record says of the phone
// With "error_code" and "error_detail" of the failure, the time and the network.
QVariantMap fields(const QVariantMap &common, const QVariantMap &failure);
}
