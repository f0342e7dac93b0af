#include "BaseKit/HexColor.h"

// Two digits, read up to the first that is none.
static int pair(QStringView digits)
{
    bool ok = false;
    const int both = digits.toInt(&ok, 16);
    if (ok && digits[0] != u'+' && digits[0] != u'-')
        return both;
    const int first = digits.first(1).toInt(&ok, 16);
    return ok ? first : 0;
}

QColor colorValue(const QString &hexadecimal)
{
    QString digits = hexadecimal.trimmed();
    if (digits.size() < 6)
        return {};
    if (digits.startsWith(u'#'))
        digits.remove(0, 1);
    if (digits.size() != 6)
        return {};
    const QStringView all(digits);
    return QColor(pair(all.mid(0, 2)), pair(all.mid(2, 2)), pair(all.mid(4, 2)));
}
