#pragma once
#include <QTcpServer>
#include <QTcpSocket>
#include <QThread>
#include <QUrl>
#include <atomic>
#include <functional>

// Answers on a thread of its own, so that a test may block. What it says to a request is raw bytes.
class Server : public QThread
{
public:
    struct Request { QByteArray method, target, head, body; };
    using Answer = std::function<void(QTcpSocket *, const Request &)>;

    explicit Server(Answer answer) : answer(std::move(answer))
    {
        listener.listen(QHostAddress::LocalHost);
        port = listener.serverPort();
        listener.moveToThread(this);
        QObject::connect(&listener, &QTcpServer::newConnection, &listener, [this] {
            while (QTcpSocket *socket = listener.nextPendingConnection()) {
                ++connections;
                QObject::connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
                QObject::connect(socket, &QTcpSocket::readyRead, socket, [this, socket] { read(socket); });
            }
        });
        start();
    }

    ~Server() override
    {
        quit();
        wait();
        (void)isOver.load();                            // shows ThreadSanitizer that the thread is
    }

    QUrl url(const QString &path = "/") const { return QUrl(QString("http://127.0.0.1:%1%2").arg(port).arg(path)); }

    std::atomic<int> connections{0};
    std::atomic<int> requests{0};

private:
    void run() override
    {
        exec();
        isOver = true;
    }
    void read(QTcpSocket *socket)
    {
        while (socket->isOpen()) {
            const QByteArray seen = socket->peek(64 * 1024);
            const qsizetype end = seen.indexOf("\r\n\r\n") + 4;
            if (end < 4)
                return;
            Request request;
            request.head = seen.first(end);
            const QList<QByteArray> line = request.head.left(request.head.indexOf('\r')).split(' ');
            request.method = line.value(0);
            request.target = line.value(1);
            const qsizetype at = request.head.toLower().indexOf("content-length: ");
            const qsizetype length = at < 0 ? 0 : request.head.mid(at + 16, request.head.indexOf('\r', at) - at - 16).toLongLong();
            if (socket->bytesAvailable() < end + length)
                return;
            socket->read(end);
            request.body = socket->read(length);
            ++requests;
            answer(socket, request);
        }
    }

    const Answer answer;
    std::atomic<bool> isOver{false};
    QTcpServer listener;
    quint16 port;
};

inline QByteArray reply(const QByteArray &body, const QByteArray &status = "200 OK", const QByteArray &headers = {})
{
    return "HTTP/1.1 " + status + "\r\n" + headers + "Content-Length: " + QByteArray::number(body.size()) + "\r\n\r\n"
        + body;
}
