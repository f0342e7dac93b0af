#pragma once
#include <QUrl>

// An address as a server, a page or a link gave it, without the blanks around it. What may not stand in one is
// escaped, a stray "%" too, and escapes that are there stay. `QUrl(text)` doubles them all for one stray sign.
QUrl urlFromText(const QString &text);
QUrl urlFromText(const QString &text, const QUrl &base);        // which a relative one starts from

// The whole address with its escapes spelled as `urlFromText` got them. A `QUrl` makes "~" of "%7E" and "%2B" of "%2b":
// the same address, but not to a server that checks a signature over its text. It holds for copies of the `QUrl`
// until they are changed; who hands an address on as text takes this one. Any thread.
QByteArray addressToSend(const QUrl &url);
