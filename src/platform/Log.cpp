#include "platform/Log.h"
#include <cstdio>
void Log::console(const QString &line) { fprintf(stderr, "%s\n", qPrintable(line)); }
