#pragma once
#include <QDateTime>

enum IntervalUnit { Second = 1, Minute, Hour, Day, Week, Month, Year };

// How long ago: "3分钟前", or "刚刚" up to `threshold` seconds. Empty when no second has passed.
// `unit` and `relative` receive the unit and the amount that the text names, or 0.
QString humanIntervalSinceNow(const QDateTime &date, qint64 threshold = 15, int *unit = nullptr, int *relative = nullptr);
QString standardDatetime(const QDateTime &date);        // "2024-12-30 08:05:00", local time
QString stringFromTimeInterval(double seconds);         // "01:02:05"
QString timeformatFromSeconds(qint64 seconds);          // of a player: "01:05", "100:00"; there are no hours
