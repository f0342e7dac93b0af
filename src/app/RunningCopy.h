#pragma once
#include <QLocalServer>
#include <functional>

// One program runs for each user and data folder. A second start gives its link to the first and ends.
class RunningCopy
{
public:
    RunningCopy();
    bool handOver(const QString &link);                 // false: none runs
    void listen(std::function<void(const QString &link)> opened);     // an empty link only asks for the window
private:
    const QString name;
    QLocalServer server;
};
