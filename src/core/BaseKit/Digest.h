#pragma once
#include <QByteArray>
#include <QString>

// Digests and encodings of texts and bytes.
QString md5StringFromString(const QString &text);       // 32 lower-case digits; empty for an empty text
QString MD5EncodedString(const QByteArray &bytes);      // 32 upper-case digits
inline QString MD5EncodedString(const QString &text) { return MD5EncodedString(text.toUtf8()); }
QByteArray HMACSHA1EncodedDataWithKey(const QByteArray &bytes, const QString &key);
inline QByteArray HMACSHA1EncodedDataWithKey(const QString &text, const QString &key)
{
    return HMACSHA1EncodedDataWithKey(text.toUtf8(), key);
}
QString base64EncodedString(const QString &text);
QString URLEncodedString(const QString &text);          // only letters, digits and "-._~" stay
