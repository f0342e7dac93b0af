#include "platform/Url.h"
#include <QRegularExpression>

QUrl urlFromText(const QString &text)
{
    static const QRegularExpression straySign(QStringLiteral("%(?![0-9A-Fa-f]{2})"));
    QString address = text.trimmed();
    if (address.contains(u'%'))
        address.replace(straySign, QStringLiteral("%25"));
    return QUrl(address, QUrl::TolerantMode);
}
