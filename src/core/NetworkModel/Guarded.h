#pragma once
#include "platform/Log.h"
#include <exception>

// Reply models are other people's code: what they throw ends their step, not the program.
template<class Step>
bool guarded(const char *operation, const char *step, Step run)
{
    try {
        run();
        return true;
    } catch (const std::exception &exception) {
        LogDebug("NetworkModel|", QStringLiteral("%1 %2 exception = %3")
                                      .arg(QLatin1String(operation), QLatin1String(step), QString::fromUtf8(exception.what())));
        return false;
    }
}
