#pragma once
#include <QFile>
#include <QLocalServer>
#include <functional>

// One program runs on each data folder. A second start gives its link to the first and ends, and with it the desktop's
// token, without which no window may come before the one that the viewer is using.
class RunningCopy
{
public:
    RunningCopy();
    bool handOver(const QString &link, const QByteArray &token);    // false: this is the first, from now until the process has ended
    void listen(std::function<void(const QString &link, const QByteArray &token)> opened);   // an empty link only asks for the window
private:
    QFile &m_lock;
    QLocalServer m_server;
};
