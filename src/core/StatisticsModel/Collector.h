#pragma once
#include <QObject>

// Who takes what is reported. The property list Collectors gives each its address under the name it has here.
class Collector
{
    Q_GADGET
public:
    enum Name {
        PlayLog,                                        // also queued and stored events
        EventLog,
        Quality,
        ResourceQuality,
        Stall,
        ResourceStall,
        ADTracking,
        ADError,
        ADPlayback,
        VODHeartbeat,
        VODBuffer,
        Search,
        Recommendation,
        Audit,
        PushClick,
        PageView,
        TabletPageView,
        APIDuration,
        FailureRecord,                                  // a base; the path is "data.cgi"
        DeviceIdentifier,
    };
    Q_ENUM(Name)
    static QString url(Name name);
};
