#include "RunningCopy.h"
#include "platform/Folders.h"
#include <QCryptographicHash>
#include <QDir>
#include <QLocalSocket>
#include <QStandardPaths>

// In the user's own runtime folder, which nobody else can enter.
RunningCopy::RunningCopy()
    : name(QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + "/zoderi-"
           + QCryptographicHash::hash(QDir(Folders::home()).absolutePath().toUtf8(), QCryptographicHash::Sha1).toHex().left(16))
{
}

bool RunningCopy::handOver(const QString &link)
{
    QLocalSocket socket;
    socket.connectToServer(name);
    if (!socket.waitForConnected(1000))
        return false;
    socket.write(link.toUtf8() + '\n');
    socket.waitForBytesWritten(1000);
    socket.disconnectFromServer();
    return true;
}

void RunningCopy::listen(std::function<void(const QString &)> opened)
{
    QLocalServer::removeServer(name);                   // what a crash left
    server.setSocketOptions(QLocalServer::UserAccessOption);
    if (!server.listen(name))
        qWarning("Links from other programs won't open here: %s", qPrintable(server.errorString()));
    QObject::connect(&server, &QLocalServer::newConnection, &server, [this, opened = std::move(opened)] {
        while (QLocalSocket *socket = server.nextPendingConnection()) {
            const auto read = [socket, opened] {
                if (socket->canReadLine())
                    opened(QString::fromUtf8(socket->readLine(65536)).trimmed());
                else if (socket->bytesAvailable() > 65536)
                    socket->abort();
            };
            QObject::connect(socket, &QLocalSocket::readyRead, socket, read);
            QObject::connect(socket, &QLocalSocket::disconnected, socket, &QObject::deleteLater);
            read();
        }
    });
}
