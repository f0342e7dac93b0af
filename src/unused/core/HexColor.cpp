/*
 * Turns six hexadecimal digits, with or without a leading "#", into a colour.
 */
#include "unused/core/HexColor.h"

// Two digits, read up to the first that is none.
static int pair(QStringView digits)
{
    // "4G" gives 4, and "G4" gives 0 because a failed reading leaves 0.
    bool isFirstOne = false, areBoth = false;
    const int first = digits.first(1).toInt(&isFirstOne, 16), both = digits.toInt(&areBoth, 16);
    return isFirstOne && areBoth ? both : first;
}

QColor colorValue(const QString &hexadecimal)
{
    QString digits = hexadecimal.trimmed();
    if (digits.size() < 6)
        return {};
    if (digits.startsWith(u'#'))
        digits.remove(0, 1);
    // "#12345" passes the first length check and is turned away here.
    if (digits.size() != 6)
        return {};
    const QStringView all(digits);
    return QColor(pair(all.mid(0, 2)), pair(all.mid(2, 2)), pair(all.mid(4, 2)));
}
