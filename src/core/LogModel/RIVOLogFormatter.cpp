#include "LogModel/RIVOLogFormatter.h"
#include "BaseKit/Addresses.h"

static QString letter(Log::Level level)
{
    switch (level) {
    case Log::Error: return QStringLiteral("E");
    case Log::Warning: return QStringLiteral("W");
    case Log::Info: return QStringLiteral("I");
    case Log::Debug: return QStringLiteral("D");
    case Log::Verbose: return QStringLiteral("V");
    }
    return {};
}

QString RIVOLogFormatter::formatLogMessage(const Log::Message &message)
{
    // The files are sent away with feedback, so no address in them may carry the viewer's ticket.
    return QStringLiteral("[%1: %2(%3)%4] %5%6")
        .arg(message.time.toString(QStringLiteral("MM-dd HH:mm:ss:zzz")), letter(message.level),
             QString::asprintf("%.2d", message.context), message.file, message.tag, withoutTicket(message.text));
}
