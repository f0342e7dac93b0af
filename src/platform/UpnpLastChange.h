#pragma once
#include "platform/UpnpKit.h"

namespace Upnp {
// The variables of instance 0 in a "LastChange" text, in its order; of a damaged one, those before the damage.
Values readLastChange(const QString &text);
}
