#include "NetworkModel/Reachability.h"
#include "platform/Surroundings.h"

bool getDataCounters(quint64 *wifiSent, quint64 *wifiReceived, quint64 *cellularSent, quint64 *cellularReceived)
{
    const auto counters = Surroundings::phone().counters();
    if (!counters || !wifiSent || !wifiReceived || !cellularSent || !cellularReceived)
        return false;
    *wifiSent = counters->wifiSent;
    *wifiReceived = counters->wifiReceived;
    *cellularSent = counters->cellularSent;
    *cellularReceived = counters->cellularReceived;
    return true;
}
