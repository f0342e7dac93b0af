#include "platform/HttpConnection.h"
#include "platform/Surroundings.h"
#include <QNetworkProxy>
#include <QSslSocket>
#include <fcntl.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

static constexpr qsizetype portion = 64 * 1024;

HttpConnection::HttpConnection(const Server &server, HttpWatch &watch) : server(server), m_watch(watch) {}

void HttpConnection::send(User *user, HttpReader *reader, const QByteArray &head, const QByteArray &body)
{
    ++m_requests;
    m_user = user;
    m_reader = reader;
    m_written = 0;
    const bool fitsInOne = body.size() <= portion;
    m_head = fitsInOne ? head + body : head;
    m_body = fitsInOne ? QByteArray() : body;
    m_headSize = head.size();
    if (m_isConnected)
        return write();
    m_socket = server.secure ? new QSslSocket(this) : new QTcpSocket(this);
    m_socket->setProxy(QNetworkProxy::NoProxy);
    connect(m_socket, &QTcpSocket::errorOccurred, this, &HttpConnection::socketFailed);
    if (const auto secured = qobject_cast<QSslSocket *>(m_socket)) {
        connect(secured, &QSslSocket::encrypted, this, &HttpConnection::connected);
        secured->connectToHostEncrypted(server.host, server.port);
    } else {
        connect(m_socket, &QTcpSocket::connected, this, &HttpConnection::connected);
        m_socket->connectToHost(server.host, server.port);
    }
}

void HttpConnection::connected()
{
    m_isConnected = true;
    m_socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    if (server.secure) {
        connect(m_socket, &QTcpSocket::readyRead, this, &HttpConnection::read);
        connect(m_socket, &QTcpSocket::bytesWritten, this, &HttpConnection::write);
    } else {
        m_descriptor = fcntl(int(m_socket->socketDescriptor()), F_DUPFD_CLOEXEC, 0);
        m_socket->disconnect(this);
        m_socket->abort();
        std::exchange(m_socket, nullptr)->deleteLater();
        if (m_descriptor < 0 || !m_watch.add(m_descriptor, this))
            return fail(UrlErrorCannotConnect, "too many open files");
    }
    write();
}

void HttpConnection::ready(bool hasRoom)
{
    if (m_descriptor >= 0 && hasRoom)
        write();
    if (m_descriptor >= 0)
        read();
}

void HttpConnection::write()
{
    const qsizetype total = m_head.size() + m_body.size();
    bool isFull = false;
    while (m_user && m_written < total && !isFull) {
        const bool ofHead = m_written < m_head.size();
        const QByteArray &from = ofHead ? m_head : m_body;
        const qsizetype at = ofHead ? m_written : m_written - m_head.size();
        const qsizetype size = std::min(portion, from.size() - at);
        qint64 taken = 0;
        if (m_socket)
            taken = m_socket->bytesToWrite() > portion ? 0 : m_socket->write(from.constData() + at, size);
        else
            taken = ::send(m_descriptor, from.constData() + at, size_t(size), MSG_NOSIGNAL);
        isFull = taken <= 0;
        if (taken < 0 && !m_socket && errno != EAGAIN && errno != EINTR) {
            isFull = false;                             // reading tells what the server had to say, and the end
            break;
        }
        if (taken > 0) {
            m_written += taken;
            if (m_written > m_headSize)
                m_user->sent(m_written - m_headSize);
        }
    }
    if (!m_socket && m_waitsForRoom != isFull)
        m_watch.change(m_descriptor, this, m_waitsForRoom = isFull);
}

void HttpConnection::read()
{
    static thread_local char buffer[portion];
    for (int turn = 0; m_socket || turn < 16; ++turn) { // the others have their turn, too
        const qint64 count = m_socket ? m_socket->read(buffer, sizeof buffer)
                                      : ::recv(m_descriptor, buffer, sizeof buffer, 0);
        if (count < 0 && !m_socket && (errno == EAGAIN || errno == EINTR))
            return;
        if (count <= 0 && m_socket)
            return;                                     // an end comes as an error
        if (count <= 0 || !m_user)
            return lost(count == 0);
        const HttpReader::State state = m_reader->read(buffer, count);
        if (state != HttpReader::Incomplete) {
            if (!m_reader->keepsOpen || m_written < m_head.size() + m_body.size())
                m_isConnected = false;
            m_head.clear();
            m_body.clear();
            return std::exchange(m_user, nullptr)->replied(state);
        }
        m_user->received();
        if (!m_socket && count < portion)
            return;
    }
}

static int codeOf(QAbstractSocket::SocketError error, bool isUntrusted)
{
    switch (error) {
    case QAbstractSocket::HostNotFoundError: return UrlErrorCannotFindHost;
    case QAbstractSocket::SocketTimeoutError: return UrlErrorTimedOut;
    case QAbstractSocket::SslHandshakeFailedError:
        return isUntrusted ? UrlErrorUntrustedCertificate : UrlErrorSecureConnectionFailed;
    case QAbstractSocket::SslInternalError:
    case QAbstractSocket::SslInvalidUserDataError: return UrlErrorSecureConnectionFailed;
    default: return UrlErrorCannotConnect;
    }
}

// Of a secure connection this is also the end.
void HttpConnection::socketFailed(QAbstractSocket::SocketError error)
{
    if (m_isConnected) {
        m_isConnected = false;
        read();
        if (m_socket)                                   // else what was left completed the reply
            lost(error == QAbstractSocket::RemoteHostClosedError);
        return;
    }
    const bool isUntrusted = server.secure && !static_cast<QSslSocket *>(m_socket)->sslHandshakeErrors().isEmpty();
    int code = codeOf(error, isUntrusted);
    if (code != UrlErrorTimedOut && Surroundings::phone().network() == Surroundings::NoNetwork)
        code = UrlErrorNotConnected;
    fail(code, m_socket->errorString());
}

void HttpConnection::lost(bool orderly)
{
    m_isConnected = false;
    if (!m_user) {
        emit lostWhileIdle();
        return;
    }
    const HttpReader::State state = orderly ? m_reader->closed() : HttpReader::Incomplete;
    if (state == HttpReader::Incomplete)
        fail(UrlErrorConnectionLost, "the connection was lost");
    else
        std::exchange(m_user, nullptr)->replied(state);
}

void HttpConnection::fail(int code, const QString &text)
{
    m_isConnected = false;
    if (m_user)
        std::exchange(m_user, nullptr)->failed({urlErrorDomain, code, text, {}});
}

bool HttpConnection::isOpen() const
{
    if (!m_isConnected || m_socket)
        return m_isConnected;
    char byte;
    return ::recv(m_descriptor, &byte, 1, MSG_PEEK | MSG_DONTWAIT) < 0 && errno == EAGAIN;
}

void HttpConnection::close()
{
    m_user = nullptr;
    m_isConnected = false;
    if (m_descriptor >= 0) {
        m_watch.remove(m_descriptor);
        ::close(std::exchange(m_descriptor, -1));
    }
    if (m_socket) {
        m_socket->disconnect(this);
        m_socket->abort();
        std::exchange(m_socket, nullptr)->deleteLater();
    }
}
