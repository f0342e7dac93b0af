#pragma once
#include <QString>

// Any text that leaves the program for a log, a report or a record: the values of "ticket" in the addresses it holds
// are blanked, also where an address is percent-encoded inside another or stands in JSON. The rest stays as it is.
QString withoutTicket(const QString &text);
