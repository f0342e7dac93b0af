#pragma once
#include "GLibTypes.h"

// Any device on the network may send anything, and GUPnP takes it all. This bounds the size and the time of what goes
// through one interface's client and event server, and keeps a first event back until its subscription is known.
void guardHttp(GUPnPContext *context, const QString &serverText);
void endHttp(GUPnPContext *context);                    // also whatever GUPnP still asks for afterwards
