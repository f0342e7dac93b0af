#pragma once
#include "NetworkModel/NetworkingMonitor.h"

// Stores how long requests for video sources take.
class TimeConsumingStatistics : public NetworkingMonitorObserver
{
public:
    TimeConsumingStatistics();
};
