#include "unused/core/Texts.h"
#include <QRandomGenerator>
#include <cstdlib>

QString GUID() { return QString::number(QRandomGenerator::global()->generate() % 9876599u + 123400u); }

QString stringBetween(const QString &text, qsizetype *position, const QString &opening, const QString &closing)
{
    const qsizetype from = position ? *position : 0;
    if (from < 0 || from > text.size() || opening.isEmpty() || closing.isEmpty())
        return {};
    const qsizetype begin = text.indexOf(opening, from);
    const qsizetype end = begin < 0 ? -1 : text.indexOf(closing, begin + 1);
    const qsizetype inner = begin + opening.size();
    if (end < inner)
        return {};
    if (position)
        *position = end + closing.size();
    return text.sliced(inner, end - inner);
}

QString stringFromHexDataString(const QString &hex, QStringDecoder::Encoding encoding)
{
    const QByteArray digits = hex.toLatin1();
    QByteArray bytes;
    for (qsizetype i = 0; i + 1 < digits.size(); i += 2)
        bytes += char(std::strtol(digits.mid(i, 2).constData(), nullptr, 16));
    if (bytes.isEmpty())
        return QStringLiteral("");
    QStringDecoder decoder(encoding, QStringDecoder::Flag::Stateless);
    const QString text = decoder(bytes);
    return decoder.hasError() ? QString() : text;
}
