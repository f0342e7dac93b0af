#pragma once
#include <QUrl>

// An address as a server, a page or a link gave it, without the blanks around it. What may not stand in one is
// escaped, a stray "%" too, and escapes that are there stay. `QUrl(text)` doubles them all for one stray sign.
QUrl urlFromText(const QString &text);
