#pragma once
#include "platform/Log.h"

// "[03-14 10:22:33:123: I(00)MainViewController] APPStart|ok"
namespace RIVOLogFormatter {
QString formatLogMessage(const Log::Message &message);  // any thread
}
