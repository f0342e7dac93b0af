#include "Vast/DVTimeIntervalFormatter.h"
#include <QRegularExpression>
#include <cmath>

double DVTimeIntervalFormatter::timeIntervalWithString(const QString &text)
{
    static const QRegularExpression form(
        QStringLiteral(R"(^\s*(\d{1,9})\s*:+\s*(\d{1,9})\s*:+\s*(\d{1,9}+)(?!\d)(?:\s*\.+\s*(\d+))?)"));
    const QRegularExpressionMatch match = form.match(text);
    if (!match.hasMatch())
        return std::nan("");
    return match.captured(1).toDouble() * 3600 + match.captured(2).toDouble() * 60 + match.captured(3).toDouble()
        + (QStringLiteral("0.") + match.captured(4)).toDouble();
}

QString DVTimeIntervalFormatter::stringWithTimeInterval(double seconds)
{
    const long hours = long(seconds / 3600);
    const long minutes = long((seconds - hours * 3600.0) / 60);
    return QString::asprintf("%02li:%02li:%06.3f", hours, minutes, std::max(0.0, seconds - hours * 3600.0 - minutes * 60.0));
}
