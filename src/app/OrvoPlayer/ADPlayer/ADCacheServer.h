#pragma once
#include <QThread>
#include <QUrl>

// A web server for this machine alone that fetches the films of ads, hands them out while they arrive and keeps them.
// It has a thread of its own, for a player may wait for it while the main thread waits for the player.
class ADCacheServer
{
public:
    ADCacheServer();
    ~ADCacheServer();                                   // films that are not complete are thrown away
    quint16 port() const { return m_port; }             // 0: it could not start
    QUrl localAddress(const QUrl &ad);                  // "http://127.0.0.1:PORT/Cache/NAME", the only names it knows
private:
    QThread m_thread;
    class ADCacheFiles *const m_files;
    quint16 m_port = 0;
};
