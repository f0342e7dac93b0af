#pragma once
#include "platform/Url.h"
#include <QList>
#include <memory>

class ADCacheServer;

// Lets ads be played while they are being kept: through a server on this machine, which runs as long as it is switched
// on here or someone plays through it. Main thread.
class ADCacheManager
{
public:
    static ADCacheManager &shareInstance();

    void setLaunchADCache(bool launch);
    // For each ad where to play it from: its file, the local server, or its own address when the disk is nearly full.
    QList<Url> loadADCache(const QList<Url> &ads);

    std::shared_ptr<ADCacheServer> server();            // running for as long as it is held; none when it can't

private:
    std::weak_ptr<ADCacheServer> m_server;
    std::shared_ptr<ADCacheServer> m_launched;
};
