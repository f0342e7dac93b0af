#pragma once
#include <QByteArray>
#include <QString>

// Digests and encodings of texts and bytes.
QString md5StringFromString(const QString &text);       // 32 lower-case digits; empty for an empty text
QString MD5EncodedString(const QByteArray &bytes);      // 32 upper-case digits
QByteArray HMACSHA1EncodedDataWithKey(const QByteArray &bytes, const QString &key);
QString base64EncodedString(const QString &text);
QString URLEncodedString(const QString &text);
