#include "BaseKit/Digest.h"
#include <QCryptographicHash>
#include <QMessageAuthenticationCode>
#include <QUrl>

static QByteArray md5(const QByteArray &bytes) { return QCryptographicHash::hash(bytes, QCryptographicHash::Md5).toHex(); }

QString md5StringFromString(const QString &text)
{
    if (text.isEmpty())
        return {};
    const QByteArray bytes = text.toUtf8();
    return QString::fromLatin1(md5(bytes.left(qsizetype(qstrlen(bytes.constData())))));     // a zero byte ends it
}

QString MD5EncodedString(const QByteArray &bytes) { return QString::fromLatin1(md5(bytes).toUpper()); }

QByteArray HMACSHA1EncodedDataWithKey(const QByteArray &bytes, const QString &key)
{
    return QMessageAuthenticationCode::hash(bytes, key.toUtf8(), QCryptographicHash::Sha1);
}

QString base64EncodedString(const QString &text) { return QString::fromLatin1(text.toUtf8().toBase64()); }

QString URLEncodedString(const QString &text) { return QString::fromLatin1(QUrl::toPercentEncoding(text)); }
