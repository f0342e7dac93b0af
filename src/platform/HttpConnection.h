#pragma once
#include "platform/HttpReader.h"
#include "platform/HttpWatch.h"
#include <QTcpSocket>
#include <chrono>

// A connection to one server. It carries one request at a time and lies ready for the next between them.
// Qt finds the server, connects and encrypts; plain bytes then go to the system directly, which is several times
// as fast and tells a connection that was reset from one that ended.
class HttpConnection : public QObject, HttpWatch::Watcher
{
    Q_OBJECT
public:
    struct Server
    {
        QString host;
        quint16 port = 0;
        bool secure = false;
        bool operator==(const Server &) const = default;
    };

    // Whoever sends a request hears how it goes. After `replied` or `failed` it hears nothing more.
    struct User
    {
        virtual void sent(qint64 bytesOfBody) = 0;
        virtual void received() = 0;                    // more of the reply, which the reader has
        virtual void replied(HttpReader::State state) = 0;
        virtual void failed(const Error &error) = 0;
    protected:
        ~User() = default;
    };

    HttpConnection(const Server &server, HttpWatch &watch);
    ~HttpConnection() override { close(); }

    void send(User *user, HttpReader *reader, const QByteArray &head, const QByteArray &body);
    void close();                                       // no word to the user
    bool isReused() const { return m_requests > 1; }
    bool isConnected() const { return m_isConnected; }
    bool isOpen() const;                                // asks the system whether the server has closed it

    const Server server;
    std::chrono::steady_clock::time_point idleSince;

signals:
    void lostWhileIdle();

private:
    void connected();
    void ready(bool hasRoom) override;
    void write();
    void read();
    void socketFailed(QAbstractSocket::SocketError error);
    void lost(bool orderly);
    void fail(int code, const QString &text);

    HttpWatch &m_watch;
    QTcpSocket *m_socket = nullptr;                     // while connecting, and for good when secure
    int m_descriptor = -1;                              // when plain
    bool m_waitsForRoom = false;
    bool m_isConnected = false;
    int m_requests = 0;

    User *m_user = nullptr;
    HttpReader *m_reader = nullptr;
    QByteArray m_head, m_body;                          // a short body goes with the head
    qsizetype m_headSize = 0;
    qsizetype m_written = 0;                            // of all
};
