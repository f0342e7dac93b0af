#include "OrvoPlayer/ADPlayer/ADCacheServer.h"
#include "OrvoPlayer/ADPlayer/ADDownloadManager.h"
#include "platform/Http.h"
#include "platform/Log.h"
#include "platform/SignalStack.h"
#include <QFile>
#include <QHash>
#include <QRegularExpression>
#include <QTcpServer>
#include <QTcpSocket>
#include <optional>

constexpr qint64 mostBytes = 200 * 1024 * 1024;         // of one film

// A film on its way here.
class ADCacheFile : public QObject
{
    Q_OBJECT
public:
    ADCacheFile(const QString &name, const QUrl &url, QObject *parent) : QObject(parent), name(name), url(url) {}
    ~ADCacheFile() override
    {
        stream.reset();
        if (isStarted && !isFinished)
            QFile::remove(path);
    }
    void start()
    {
        if (std::exchange(isStarted, true))
            return;
        path = ADDownloadManager::shareInstance().partialFilePath(name);
        file.setFileName(path);
        if (!file.open(QIODevice::WriteOnly | QIODevice::Unbuffered))
            return fail(file.errorString());
        HttpRequest request;
        request.url = url;
        stream.emplace(request, HttpStream::Sink{
            [this](const HttpResponse &response) { return accept(response); },
            [this](QByteArrayView bytes) { return keep(bytes); },
            [this](const Error &error) { QMetaObject::invokeMethod(this, [=, this] { finish(error); }, Qt::QueuedConnection); }});
    }

    const QString name;
    const QUrl url;
    QString path;
    qint64 received = 0;
    qint64 total = -1;                                  // unknown until the first bytes are here, or for good
    bool isStarted = false, isFinished = false, hasFailed = false;
signals:
    void changed();

private:
    // These two run on the transfer thread, which has the file and `refusal` to itself until the end is told.
    bool accept(const HttpResponse &response)
    {
        bool hasLength = false;
        const qint64 length = response.header("Content-Length").toLongLong(&hasLength);
        if (response.status != 200)                     // a message, not a film
            refusal = QStringLiteral("status %1").arg(response.status);
        else if (hasLength)
            QMetaObject::invokeMethod(this, [=, this] { total = length; });
        return refusal.isEmpty();
    }
    bool keep(QByteArrayView bytes)
    {
        if (file.pos() + bytes.size() > mostBytes)
            refusal = QStringLiteral("too long");
        else if (file.write(bytes.data(), bytes.size()) != bytes.size())
            refusal = file.errorString();
        else
            QMetaObject::invokeMethod(this, [this, written = file.pos()] {
                received = written;
                emit changed();
            });
        return refusal.isEmpty();
    }
    void finish(const Error &error)
    {
        if (error || received == 0)
            return fail(refusal.isEmpty() ? error.description : refusal);
        file.close();
        total = received;
        if (!ADDownloadManager::shareInstance().finishFile(name))
            return fail(QStringLiteral("its file is gone"));        // the viewer has cleared the cache meanwhile
        isFinished = true;
        path = ADDownloadManager::shareInstance().filePath(name);
        emit changed();
    }
    void fail(const QString &why)
    {
        hasFailed = true;
        LogWarn("ADPlayer|", QStringLiteral("%1 can't be kept: %2").arg(name, why));
        emit changed();
    }
    QFile file;
    QString refusal;
    std::optional<HttpStream> stream;
};

// Someone who reads a part of a film, as fast as both it and he allow.
class ADCacheReader : public QObject
{
public:
    ADCacheReader(QTcpSocket *socket, ADCacheFile *film, const QByteArray &range, bool isHead)
        : QObject(socket), socket(socket), film(film), range(range), isHead(isHead)
    {
        connect(socket, &QTcpSocket::bytesWritten, this, &ADCacheReader::go);
        connect(film, &ADCacheFile::changed, this, &ADCacheReader::go);
    }
    void go()
    {
        if (!isAnswered && !answer())
            return;
        while (position < end && socket->bytesToWrite() < 256 * 1024) {
            const qint64 there = std::min({end, film->received, position + 64 * 1024}) - position;
            if (there <= 0)
                break;
            QFile file(film->path);                     // its name changes when it is complete
            if (!file.open(QIODevice::ReadOnly) || !file.seek(position))
                return socket->abort();
            const QByteArray data = file.read(there);
            if (data.isEmpty())
                return socket->abort();
            position += data.size();
            socket->write(data);
        }
        if (position >= end || (film->isFinished && position >= film->total))
            socket->disconnectFromHost();
        else if (film->hasFailed && position >= film->received)
            socket->abort();                            // shorter than promised: the player sees that it broke
    }

private:
    bool answer()
    {
        if (film->hasFailed && film->received == 0) {
            isAnswered = true;
            end = 0;
            socket->write("HTTP/1.1 502 Bad Gateway\r\nContent-Length: 0\r\nConnection: close\r\n\r\n");
            return true;
        }
        if (film->received == 0)
            return false;
        isAnswered = true;
        QByteArray head = "HTTP/1.1 200 OK\r\n";
        if (film->total >= 0) {
            end = film->total;
            static const QRegularExpression form("^bytes=(\\d*)-(\\d*)$");
            const auto asked = form.match(QString::fromLatin1(range));
            const bool isFromEnd = asked.captured(1).isEmpty();
            if (asked.hasMatch() && !(isFromEnd && asked.captured(2).isEmpty())) {
                const qint64 last = asked.captured(2).toLongLong();
                position = isFromEnd ? std::max<qint64>(0, end - last) : asked.captured(1).toLongLong();
                if (!isFromEnd && !asked.captured(2).isEmpty())
                    end = std::min(end, last + 1);
                if (position >= end) {
                    position = end = 0;
                    socket->write("HTTP/1.1 416 Range Not Satisfiable\r\nContent-Range: bytes */"
                                  + QByteArray::number(film->total) + "\r\nContent-Length: 0\r\nConnection: close\r\n\r\n");
                    return true;
                }
                head = "HTTP/1.1 206 Partial Content\r\nContent-Range: bytes " + QByteArray::number(position) + '-'
                    + QByteArray::number(end - 1) + '/' + QByteArray::number(film->total) + "\r\n";
            }
            head += "Accept-Ranges: bytes\r\nContent-Length: " + QByteArray::number(end - position) + "\r\n";
        }
        socket->write(head + "Content-Type: video/mp4\r\nConnection: close\r\n\r\n");
        if (isHead)
            position = end;
        return true;
    }

    QTcpSocket *const socket;
    ADCacheFile *const film;
    const QByteArray range;
    const bool isHead;
    bool isAnswered = false;
    qint64 position = 0;
    qint64 end = std::numeric_limits<qint64>::max();    // an unknown length ends with the connection
};

class ADCacheFiles : public QObject
{
public:
    quint16 start()
    {
        server = new QTcpServer(this);
        connect(server, &QTcpServer::newConnection, this, [this] {
            while (QTcpSocket *socket = server->nextPendingConnection()) {
                connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
                connect(socket, &QTcpSocket::readyRead, this, [this, socket] { read(socket); });
            }
        });
        return server->listen(QHostAddress::LocalHost) ? server->serverPort() : 0;
    }
    void add(const QString &name, const QUrl &url)
    {
        ADCacheFile *&film = films[name];
        if (!film || film->hasFailed || film->isFinished)       // asked for again, its file must be gone
            film = new ADCacheFile(name, url, this);
    }

private:
    void read(QTcpSocket *socket)
    {
        const QByteArray head = socket->peek(16 * 1024);
        const qsizetype end = head.indexOf("\r\n\r\n");
        if (end < 0) {
            if (head.size() == 16 * 1024)
                socket->abort();
            return;
        }
        socket->disconnect(this);                       // one request a connection
        const QList<QByteArray> lines = head.first(end).split('\n');
        const QList<QByteArray> request = lines.first().trimmed().split(' ');
        QByteArray range;
        for (const QByteArray &line : lines)
            if (line.toLower().startsWith("range:"))
                range = line.sliced(6).trimmed();
        const bool isHead = request.value(0) == "HEAD";
        const QString path = QString::fromLatin1(request.value(1));
        ADCacheFile *film = path.startsWith(QLatin1String("/Cache/")) ? films.value(path.sliced(7)) : nullptr;
        if (!film || !(isHead || request.value(0) == "GET")) {
            socket->write("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\nConnection: close\r\n\r\n");
            return socket->disconnectFromHost();
        }
        film->start();
        (new ADCacheReader(socket, film, range, isHead))->go();
    }

    QTcpServer *server = nullptr;
    QHash<QString, ADCacheFile *> films;
};

ADCacheServer::ADCacheServer() : m_files(new ADCacheFiles)
{
    m_files->moveToThread(&m_thread);
    QObject::connect(&m_thread, &QThread::finished, m_files, &QObject::deleteLater);
    QObject::connect(&m_thread, &QThread::started, provideSignalStack);
    m_thread.start();
    QMetaObject::invokeMethod(m_files, [this] { m_port = m_files->start(); }, Qt::BlockingQueuedConnection);
}

ADCacheServer::~ADCacheServer()
{
    m_thread.quit();
    m_thread.wait();
}

QUrl ADCacheServer::localAddress(const QUrl &ad)
{
    const QString name = ADDownloadManager::fileNameOf(ad);
    QMetaObject::invokeMethod(m_files, [files = m_files, name, ad] { files->add(name, ad); });
    return QUrl(QStringLiteral("http://127.0.0.1:%1/Cache/%2").arg(m_port).arg(name));
}

#include "ADCacheServer.moc"
