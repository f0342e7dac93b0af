#pragma once
#include <QFile>
#include <QLocalServer>
#include <functional>

// One program runs on each data folder. A second start gives its link to the first and ends.
class RunningCopy
{
public:
    RunningCopy();
    bool handOver(const QString &link);                 // false: this is the first, from now until the process has ended
    void listen(std::function<void(const QString &link)> opened);     // an empty link only asks for the window
private:
    QFile &m_lock;
    QLocalServer m_server;
};
