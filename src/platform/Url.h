#pragma once
#include <QUrl>

// A QUrl that keeps the text it came from. By itself it makes "~" of "%7E" and "%2B" of "%2b": the same address, but not to
// a server that checks a signature over its text. What is sent is carried as this type, from the reply that named it on.
struct Url : QUrl
{
    Url() = default;
    Url(const QUrl &url) : QUrl(url) {}                 // in the usual spelling
    QByteArray spelled;
};

// An address as a server, a page or a link gave it, without the blanks around it. What may not stand in one is
// escaped, a stray "%" too, and escapes that are there stay. `QUrl(text)` doubles them all for one stray sign.
Url urlFromText(const QString &text, const Url &base = {});     // which a relative one starts from

// The whole address as it was spelled, unless it has been changed since. Who hands an address on as text takes this one.
QByteArray addressToSend(const Url &url);
