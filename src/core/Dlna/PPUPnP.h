#pragma once
#include "platform/Upnp.h"

// A media server to host. None is hosted.
struct PPMediaServerDevice
{
    QString deviceName, sharePath;
};

// The UPnP engine. Discovery ends with it.
class PPUPnP
{
public:
    explicit PPUPnP(const PPMediaServerDevice & = {}) { shared = this; }
    ~PPUPnP()
    {
        if (shared == this)
            shared = nullptr;
    }
    static PPUPnP *sharedUPnP() { return shared; }      // the one made last, while it lives
    Upnp::Engine &PLTUPnP() { return upnp; }

    bool start() { return upnp.start(); }
    bool stop() { return upnp.stop(); }
    bool isRunning() const { return upnp.isRunning(); }
    bool startRenderSearch() { return upnp.startControlPoints(), true; }
    bool stopRenderSearch() { return upnp.stopControlPoints(), true; }

private:
    static inline PPUPnP *shared = nullptr;
    Upnp::Engine upnp{QStringLiteral("Windows NT/5.0 UPnP/1.0, DLNADOC/1.50 Platinum/0.6.4.0")};
};
