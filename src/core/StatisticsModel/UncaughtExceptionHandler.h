#pragma once
#include <QStringList>
#include <QUrl>
#include <QVariantMap>

// Reports the fatal end of the process, an uncaught exception or a fatal signal, and lets it end as it would have.
class UncaughtExceptionHandler
{
public:
    // Whom to tell and what every record says. Again: replaces both.
    static void install(const QUrl &collector, const QVariantMap &commonFields);
    static QStringList backtrace();                     // the five innermost calls around the caller
};
