/*
 * Reads an address along two paths, once as QUrl usually does and once with each "%" masked as
 * "%25" so that its escapes survive in `spelled`; `addressToSend` picks between the two.
 */
#include "platform/Url.h"
#include <QRegularExpression>

static QString withStraySignsEscaped(const QString &text)
{
    static const QRegularExpression straySign(QStringLiteral("%(?![0-9A-Fa-f]{2})"));
    QString address = text.trimmed();
    return address.contains(u'%') ? address.replace(straySign, QStringLiteral("%25")) : address;
}

// QUrl respells all escapes but those of a "%".
static QUrl withEscapesEscaped(QString address) { return QUrl(address.replace(u'%', QStringLiteral("%25"))); }

Url urlFromText(const QString &text, const Url &base)
{
    const QString address = withStraySignsEscaped(text);
    Url url = QUrl(address, QUrl::TolerantMode);
    QUrl unread = withEscapesEscaped(address);
    if (!base.isEmpty() && (url.isValid() || address.isEmpty())) {  // of a broken one, `resolved` would keep what it could read
        url = base.resolved(url);
        unread = withEscapesEscaped(QString::fromLatin1(addressToSend(base))).resolved(unread);
    }
    // "%7E" went through QUrl as "%257E" and becomes "%7E" again here.
    url.spelled = unread.toEncoded().replace("%25", "%");
    return url;
}

QByteArray addressToSend(const Url &url)
{
    const QByteArray usual = url.toEncoded();
    // A Url changed since by a QUrl setter, or made from a plain QUrl, doesn't match `spelled` and
    // goes out in the usual spelling.
    return QUrl::fromEncoded(url.spelled).toEncoded() == usual ? url.spelled : usual;
}
