#pragma once
#include "platform/LocalServer.h"
#include "platform/Url.h"
#include <QHash>
#include <mutex>

// Fetches the films of ads, hands them out through the local server while they arrive, and keeps them.
class ADCacheServer
{
public:
    ADCacheServer();
    ~ADCacheServer();                                   // films that are not complete are thrown away
    bool isRunning() const { return bool(m_folder); }
    Url localAddress(const Url &ad);                    // "http://127.0.0.1:PORT/Cache/NAME", the only names it knows
private:
    const std::shared_ptr<struct ADCacheFilms> m_films;
    const std::shared_ptr<const LocalServer::Folder> m_folder;
};
