#pragma once
#include <QVariant>

// Values stay as they were delivered; readers take them as what they need.
// An absent value reads as "", 0 or false.
QString text(const QVariant &value);                    // a number in its shortest decimal form, true as "1"
inline QString oneLine(const QVariant &value) { return text(value).simplified(); }     // for a label of one line
double number(const QVariant &value);                   // a text by its leading digits
qint64 integer(const QVariant &value);
bool flag(const QVariant &value);                       // a text as "true", "yes" or a number that isn't 0
inline bool isPresent(const QVariant &value) { return value.isValid() && !value.isNull(); }
