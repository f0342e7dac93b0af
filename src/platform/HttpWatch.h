#pragma once
#include <QSocketNotifier>

// Tells connections when the system has bytes or room for them. The event loop sees one descriptor for all of them,
// since it asks about each of its own anew on every turn.
class HttpWatch : public QObject
{
public:
    struct Watcher
    {
        virtual void ready(bool hasRoom) = 0;           // also when only an error waits to be read
    protected:
        ~Watcher() = default;
    };

    HttpWatch();
    ~HttpWatch() override;
    // A watcher lives on until the turn of the loop in which it is removed has ended.
    bool add(int descriptor, Watcher *watcher);
    void change(int descriptor, Watcher *watcher, bool waitsForRoom);
    void remove(int descriptor);

private:
    void look();
    const int m_epoll;
    QSocketNotifier m_notifier;
};
