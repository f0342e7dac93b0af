#pragma once
#include <QtGlobal>

// Bytes that went over the Wi-Fi and the cellular interfaces; false when they can't be read or have no place to go.
bool getDataCounters(quint64 *wifiSent, quint64 *wifiReceived, quint64 *cellularSent, quint64 *cellularReceived);
