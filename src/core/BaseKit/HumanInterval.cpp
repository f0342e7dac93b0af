#include "BaseKit/HumanInterval.h"
#include "BaseKit/Value.h"
#include "platform/Clock.h"

// As many whole steps as fit between two dates; `date` moves along. Counting from the first date keeps the 31st.
static int steps(QDateTime &date, const QDateTime &end, QDateTime (*add)(const QDateTime &, int), int estimate)
{
    const bool past = date <= end;
    int count = estimate;
    while (count != 0 && (past ? add(date, count) > end : add(date, count) < end))
        count += past ? -1 : 1;
    date = add(date, count);
    return count;
}

QString humanIntervalSinceNow(const QDateTime &since, qint64 threshold, int *unit, int *relative)
{
    if (!since.isValid())
        return {};
    const QDateTime now = Clock::dateTime();
    QDateTime date = since.toLocalTime();
    int amounts[Year + 1] = {};
    amounts[Year] = steps(date, now, [](const QDateTime &from, int n) { return from.addYears(n); },
                          now.date().year() - date.date().year());
    amounts[Month] = steps(date, now, [](const QDateTime &from, int n) { return from.addMonths(n); },
                           (now.date().year() - date.date().year()) * 12 + now.date().month() - date.date().month());
    const int days = steps(date, now, [](const QDateTime &from, int n) { return from.addDays(n); }, int(date.daysTo(now)));
    amounts[Week] = days / 7;
    amounts[Day] = days % 7;
    const int seconds = int(date.secsTo(now));
    amounts[Hour] = seconds / 3600;
    amounts[Minute] = seconds / 60 % 60;
    amounts[Second] = seconds % 60;

    static const QString names[] = {{}, QStringLiteral("秒"), QStringLiteral("分钟"), QStringLiteral("小时"), QStringLiteral("天"),
                                    QStringLiteral("周"), QStringLiteral("月"), QStringLiteral("年")};
    for (int largest = Year; largest >= Second; --largest) {
        const int amount = amounts[largest];
        if (amount == 0)
            continue;
        const bool named = largest >= Hour || amount * (largest == Minute ? 60 : 1) > threshold;
        if (unit)
            *unit = named ? largest : 0;
        if (relative)
            *relative = named ? amount : 0;
        return named ? QStringLiteral("%1%2前").arg(amount).arg(names[largest]) : QStringLiteral("刚刚");
    }
    return {};
}

QString standardDatetime(const QDateTime &date) { return date.toLocalTime().toString(QStringLiteral("yyyy-MM-dd HH:mm:ss")); }

QString stringFromTimeInterval(double seconds)
{
    const qint64 whole = integer(seconds);
    return QString::asprintf("%02lld:%02lld:%02lld", whole / 3600, whole / 60 - 60 * (whole / 3600), whole % 60);
}

QString timeformatFromSeconds(qint64 seconds) { return QString::asprintf("%02lld:%02lld", seconds / 60, seconds % 60); }
