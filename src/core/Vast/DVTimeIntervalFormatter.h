#pragma once
#include <QString>

// Durations as ad documents write them.
class DVTimeIntervalFormatter
{
public:
    static double timeIntervalWithString(const QString &text);         // "00:01:05.5" is 65.5; not a number when it isn't one
    static QString stringWithTimeInterval(double seconds);             // "00:01:05.500"
};
