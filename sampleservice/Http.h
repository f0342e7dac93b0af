#pragma once
#include <QByteArray>
#include <QHash>
#include <QString>
#include <functional>
#include <optional>

// One request as a call sees it.
struct Request
{
    QByteArray method, path, query; // the query as it was sent
    QList<QPair<QByteArray, QByteArray>> headers;
    QByteArray body;
    QByteArray node;                    // the address it came in on: 127.0.0.2 to 127.0.0.4 are the media nodes
    QHash<QString, QString> parameters; // of the query, then of a form in the body
    QHash<QString, QPair<QString, QByteArray>> files; // uploads of a form: field -> file name and content

    QByteArray header(const QByteArray &name) const;
    QString cookie(const QString &name) const;
    QString operator[](const QString &parameter) const { return parameters.value(parameter); }
    qint64 number(const QString &parameter) const { return parameters.value(parameter).toLongLong(); }
    void readParameters();
};

struct Response
{
    int status = 200;
    QByteArray type = "application/json; charset=utf-8";
    QByteArray body;
    QString file; // sent before the body; together they answer ranges
    QList<QPair<QByteArray, QByteArray>> headers;
    bool drop = false;           // close the connection without a word
    std::optional<qint64> stall; // fall silent after so many bytes
    qint64 rate = 0;             // bytes a second; 0: as fast as it goes
    std::optional<qint64> cut;   // close the connection after so many bytes
    std::optional<qint64> size;  // of a file: shortened or filled up to so many bytes
    bool isChanged = false;      // of a file: another version, with other bytes
    bool ignoresRanges = false;
    bool tellsLength = true;     // of a file; otherwise it comes in chunks
    bool tellsVersion = true;    // by an ETag
    QByteArray contentRange;     // of a file: sent in place of the true one, asked for or not
};

// Listens on the loopback addresses and answers every request, each connection on a thread of its own.
class HttpServer
{
public:
    using Handler = std::function<Response(Request &)>;
    explicit HttpServer(Handler handler)
        : m_handler(std::move(handler))
    {
    }
    // The port in use, or 0 when it is taken. With `port` 0 a free one is chosen.
    int listen(int port);
    void run(); // until the process ends
private:
    Handler m_handler;
    QList<QPair<int, QByteArray>> m_listeners;
};
