/*
 * Picks the place each ad is played from and shares one local server among its users. The manager
 * refers to the server weakly and holds it strongly only while it is switched on, so it ends with
 * its last holder.
 */
#include "OrvoPlayer/ADPlayer/ADCacheManager.h"
#include "BaseKit/FilePathHelper.h"
#include "OrvoPlayer/ADPlayer/ADCacheServer.h"
#include "OrvoPlayer/ADPlayer/ADDownloadManager.h"

constexpr quint64 leastFreeSpace = 200 * 1024 * 1024;

ADCacheManager &ADCacheManager::shareInstance()
{
    static ADCacheManager shared;
    return shared;
}

void ADCacheManager::setLaunchADCache(bool launch)
{
    m_launched.reset();
    if (launch)
        m_launched = server();
}

std::shared_ptr<ADCacheServer> ADCacheManager::server()
{
    std::shared_ptr<ADCacheServer> running = m_server.lock();
    if (!running) {
        running = std::make_shared<ADCacheServer>();
        // A server that failed to start isn't remembered, so the next call tries again.
        if (!running->isRunning())
            return nullptr;
        m_server = running;
    }
    return running;
}

QList<Url> ADCacheManager::loadADCache(const QList<Url> &ads)
{
    // The new server must be held here, or it would end on return and its addresses would lead
    // nowhere.
    if (m_server.expired())
        m_launched = server();
    const auto running = m_server.lock();
    if (!running)
        return ads;
    QList<Url> playable;
    for (const Url &ad : ads) {
        if (ad.isLocalFile()) {
            playable << ad;
            continue;
        }
        const QString kept = ADDownloadManager::shareInstance().downloadFilePath(ADDownloadManager::fileNameOf(ad));
        // Free space matters only for an ad that isn't kept yet; a kept one plays from its file
        // even on a full disk.
        if (!kept.isEmpty())
            playable << QUrl::fromLocalFile(kept);
        else if (FilePathHelper::getFreeDiskspace() >= leastFreeSpace)
            playable << running->localAddress(ad);
        else
            playable << ad;
    }
    return playable;
}
