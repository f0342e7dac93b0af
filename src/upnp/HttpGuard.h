#pragma once
#include "GLibTypes.h"

// Any device on the network may send anything, and GUPnP takes it all. This bounds what one interface's client and event
// server read, and sets up both.
void guardHttp(GUPnPContext *context, const QString &serverText);
void endHttp(GUPnPContext *context);                    // also whatever GUPnP still asks for afterwards
