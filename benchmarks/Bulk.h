#pragma once
#include <QElapsedTimer>
#include <QFile>
#include <QProcess>
#include <QUrl>
#include <netinet/in.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

// What the benchmarks of large bodies share.
inline constexpr qint64 bulkSize = 1000 * 1000 * 1000;

// The address of a server that answers every request with `bulkSize` bytes, faster than anyone reads them.
inline QUrl bulkAddress()
{
    const int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
    socklen_t size = sizeof address;
    if (bind(listener, reinterpret_cast<sockaddr *>(&address), size) || listen(listener, 4)
        || getsockname(listener, reinterpret_cast<sockaddr *>(&address), &size))
        qFatal("no port");
    std::thread([listener] {
        const QByteArray head = "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " + QByteArray::number(bulkSize) + "\r\n\r\n";
        const QByteArray block(1000 * 1000, 'x');
        for (int peer; (peer = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC)) >= 0; close(peer)) {
            char request[4096];
            bool isOpen = read(peer, request, sizeof request) > 0 && send(peer, head, head.size(), MSG_NOSIGNAL) > 0;
            for (qint64 sent = 0; isOpen && sent < bulkSize; sent += block.size())
                isOpen = send(peer, block, block.size(), MSG_NOSIGNAL) == block.size();
        }
    }).detach();
    return QUrl(QString("http://127.0.0.1:%1/bulk.mp4").arg(ntohs(address.sin_port)));
}

template<typename Work> double secondsOf(Work work)
{
    QElapsedTimer clock;
    clock.start();
    work();
    return clock.nsecsElapsed() / 1e9;
}

inline void runPeer(const QString &program, const QStringList &arguments)
{
    QProcess peer;
    peer.setStandardOutputFile(QProcess::nullDevice());
    peer.start(program, arguments);
    if (!peer.waitForFinished(-1) || peer.exitCode() != 0)
        qFatal("%s failed", qPrintable(program));
}

inline double mostMegabytes()                           // that this process has had in memory so far
{
    QFile status("/proc/self/status");
    status.open(QIODevice::ReadOnly);
    const QByteArray text = status.readAll();
    return atof(text.constData() + text.indexOf("VmHWM:") + 6) / 1024;
}
