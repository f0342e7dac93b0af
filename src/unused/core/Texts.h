#pragma once
#include <QStringDecoder>

QString GUID();                                         // a random number from 123400 to 9999998

// The text between two markers, looked for from `position`, which then moves behind the closing one. Null when there is none.
QString stringBetween(const QString &text, qsizetype *position, const QString &opening, const QString &closing);

// "414243" spells "ABC". Null when the bytes mean nothing in that encoding.
QString stringFromHexDataString(const QString &hex, QStringDecoder::Encoding encoding);
