#pragma once
#include <QVariantMap>
#include <optional>

// Items in one encrypted file that only its owner can open.
namespace SecretFile {
QByteArray madeKey();
bool isKey(const QByteArray &key);
std::optional<QVariantMap> read(const QString &path, const QByteArray &key);    // none: it can't be opened now; a damaged one is set aside
bool write(const QString &path, const QByteArray &key, const QVariantMap &items);
}
