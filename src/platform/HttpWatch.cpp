#include "platform/HttpWatch.h"
#include <sys/epoll.h>
#include <unistd.h>

HttpWatch::HttpWatch() : m_epoll(epoll_create1(EPOLL_CLOEXEC)), m_notifier(m_epoll, QSocketNotifier::Read)
{
    connect(&m_notifier, &QSocketNotifier::activated, this, &HttpWatch::look);
}

HttpWatch::~HttpWatch()
{
    m_notifier.setEnabled(false);
    close(m_epoll);
}

bool HttpWatch::add(int descriptor, Watcher *watcher)
{
    epoll_event event{EPOLLIN, {watcher}};
    return epoll_ctl(m_epoll, EPOLL_CTL_ADD, descriptor, &event) == 0;
}

void HttpWatch::change(int descriptor, Watcher *watcher, bool waitsForRoom)
{
    epoll_event event{waitsForRoom ? EPOLLIN | EPOLLOUT : EPOLLIN, {watcher}};
    epoll_ctl(m_epoll, EPOLL_CTL_MOD, descriptor, &event);
}

void HttpWatch::remove(int descriptor) { epoll_ctl(m_epoll, EPOLL_CTL_DEL, descriptor, nullptr); }

void HttpWatch::look()
{
    epoll_event events[64];
    const int count = epoll_wait(m_epoll, events, 64, 0);
    for (int i = 0; i < count; ++i)
        static_cast<Watcher *>(events[i].data.ptr)->ready(events[i].events & EPOLLOUT);
}
