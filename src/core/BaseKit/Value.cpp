#include "BaseKit/Value.h"
#include <QLocale>
#include <cmath>
#include <limits>

QString text(const QVariant &value)
{
    switch (value.typeId()) {
    case QMetaType::QString: return value.toString();
    case QMetaType::Bool: return value.toBool() ? QStringLiteral("1") : QStringLiteral("0");
    case QMetaType::Double:
    case QMetaType::Float: {
        const double n = value.toDouble();
        if (std::trunc(n) == n && std::abs(n) < 1e15)
            return QString::number(qint64(n));
        return QString::number(n, 'g', QLocale::FloatingPointShortest);
    }
    default: return value.toString();
    }
}

// The number a text begins with, white space before it allowed.
static QStringView leadingNumber(QStringView text, bool fraction)
{
    qsizetype start = 0;
    while (start < text.size() && text[start].isSpace())
        ++start;
    qsizetype end = start;
    if (end < text.size() && (text[end] == u'-' || text[end] == u'+'))
        ++end;
    const auto digits = [&] { while (end < text.size() && text[end] >= u'0' && text[end] <= u'9') ++end; };
    digits();
    if (fraction && end < text.size() && text[end] == u'.') {
        ++end;
        digits();
    }
    if (fraction && end + 1 < text.size() && (text[end] == u'e' || text[end] == u'E')) {
        const qsizetype mantissa = end++;
        if (text[end] == u'-' || text[end] == u'+')
            ++end;
        const qsizetype exponent = end;
        digits();
        if (end == exponent)
            end = mantissa;
    }
    return text.mid(start, end - start);
}

double number(const QVariant &value)
{
    if (value.typeId() == QMetaType::QString) {
        const QString whole = value.toString();
        return leadingNumber(whole, true).toDouble();
    }
    return value.toDouble();
}

qint64 integer(const QVariant &value)
{
    if (value.typeId() == QMetaType::QString) {
        const QString whole = value.toString();
        return leadingNumber(whole, false).toLongLong();
    }
    if (value.typeId() == QMetaType::Double || value.typeId() == QMetaType::Float) {
        const double n = value.toDouble();
        if (std::isnan(n))
            return 0;
        if (n >= 9.2233720368547758e18)
            return std::numeric_limits<qint64>::max();
        return n <= -9.2233720368547758e18 ? std::numeric_limits<qint64>::min() : qint64(n);
    }
    return value.toLongLong();
}

bool flag(const QVariant &value)
{
    if (value.typeId() != QMetaType::QString)
        return number(value) != 0;
    const QString word = value.toString().trimmed();
    if (word.isEmpty())
        return false;
    const QChar first = word[0].toLower();
    return first == u'y' || first == u't' || number(word) != 0;
}
