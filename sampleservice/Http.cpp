/*
 * Serves HTTP on four loopback addresses through libmicrohttpd. listen() binds one port on them
 * and run() starts a daemon for each socket. The daemon's callbacks build a Request from the head
 * and the body's pieces, then answer() hands it to the handler and turns the Response into what is
 * sent. A plain answer is copied into a buffer at once; one with a file, a stall, a cut or a rate
 * goes through a Transfer, which reads piece by piece and plays the troubles on the way.
 */
#include "Http.h"
#include <QDateTime>
#include <QFile>
#include <QRegularExpression>
#include <QUrlQuery>
#include <arpa/inet.h>
#include <microhttpd.h>
#include <mutex>
#include <poll.h>
#include <sys/socket.h>
#include <thread>
#include <utility>

static const char *const nodes[] = {"127.0.0.1", "127.0.0.2", "127.0.0.3", "127.0.0.4"};

QByteArray Request::header(const QByteArray &name) const
{
    for (const auto &[key, value] : headers) {
        if (key.compare(name, Qt::CaseInsensitive) == 0)
            return value;
    }
    return {};
}

QString Request::cookie(const QString &name) const
{
    for (const QByteArray &part : header("Cookie").split(';')) {
        // The first "=" divides name and value, so a value may hold more of them; a part without a
        // name is passed over.
        if (const qsizetype at = part.indexOf('='); at > 0 && part.first(at).trimmed() == name.toUtf8())
            return QString::fromUtf8(part.sliced(at + 1).trimmed());
    }
    return {};
}

static void readForm(const QByteArray &form, QHash<QString, QString> &parameters)
{
    for (const QByteArray &part : form.split('&')) {
        const qsizetype at = part.indexOf('=');
        // The plus signs go first, as an encoded one must survive: "a%2Bb+c" becomes "a+b c".
        const auto decoded = [](QByteArray text) {
            return QString::fromUtf8(QByteArray::fromPercentEncoding(text.replace('+', ' ')));
        };
        if (at > 0)
            parameters.insert(decoded(part.first(at)), decoded(part.sliced(at + 1)));
    }
}

static QByteArray quoted(const QByteArray &headers, const QByteArray &name)
{
    // The space in front keeps a search for name= from ending up inside filename=. The 3 counts
    // that space, the equals sign and the opening quote.
    const qsizetype at = headers.indexOf(' ' + name + "=\"");
    const qsizetype from = at + name.size() + 3;
    return at < 0 ? QByteArray() : headers.mid(from, headers.indexOf('"', from) - from);
}

void Request::readParameters()
{
    // The query is read first, and insert() replaces, so a form field of the same name wins over
    // it.
    readForm(query, parameters);
    const QByteArray type = header("Content-Type");
    if (type.startsWith("application/x-www-form-urlencoded"))
        readForm(body, parameters);
    const qsizetype at = type.indexOf("boundary=");
    if (!type.startsWith("multipart/") || at < 0)
        return;
    const QByteArray boundary = "--" + type.sliced(at + 9).split(';').first().trimmed().replace('"', "");
    // Each round handles what lies between one boundary and the next. After the closing boundary
    // no other follows, so `to` is -1 and the loop ends.
    for (qsizetype from = body.indexOf(boundary), to; from >= 0; from = to) {
        from += boundary.size();
        to = body.indexOf("\r\n" + boundary, from);
        const qsizetype text = body.indexOf("\r\n\r\n", from);
        if (to < 0 || text < 0 || text > to)
            continue;
        // In a part without content the blank line may run straight into the next boundary, which
        // would make the length -2; hence the lower limit of 0.
        const QByteArray headers = body.sliced(from, text - from),
                         content = body.sliced(text + 4, std::max<qsizetype>(0, to - text - 4));
        const QString name = QString::fromUtf8(quoted(headers, "name"));
        if (headers.contains("filename="))
            files.insert(name, {QString::fromUtf8(quoted(headers, "filename")), content});
        else
            parameters.insert(name, QString::fromUtf8(content));
        // Steps over the line break, so that the next round starts on the boundary itself.
        to += 2;
    }
}

namespace {

// All slowed answers go over one link, so that a second connection gains nothing.
void waitForSlowLink(size_t bytes, qint64 rate)
{
    // `free` is the moment when the link has sent all that was booked so far. At 20000 bytes a
    // second, 1000 bytes book 50 ms; a second caller with as many is put behind them and sleeps
    // 100 ms. An idle link starts from now, so unused time isn't saved up.
    static std::mutex lock;
    static std::chrono::steady_clock::time_point free;
    std::unique_lock guard(lock);
    free = std::max(free, std::chrono::steady_clock::now()) + std::chrono::microseconds(qint64(bytes) * 1'000'000 / rate);
    const auto sent = free;
    // The lock is given back before sleeping, so that others can book their place meanwhile.
    guard.unlock();
    std::this_thread::sleep_until(sent);
}

// The bytes of an answer: those of its file, if it has one, then its body.
class Content
{
public:
    const Response response;
    Content(const Response &response)
        : response(response)
        , m_file(response.file)
    {
        if (!response.file.isEmpty() && m_file.open(QIODevice::ReadOnly))
            m_fileSize = m_file.size();
    }
    bool isFile() const { return m_file.isOpen(); }
    qint64 size() const { return response.size.value_or(m_fileSize + response.body.size()); }
    QByteArray tag() const
    {
        const qint64 made = m_file.fileTime(QFile::FileModificationTime).toMSecsSinceEpoch();
        // The fixed seed lets separate requests for the same file get the same tag, and isChanged
        // goes into the hash so that the "other version" has another one.
        return '"' + QByteArray::number(quint64(qHashMulti(0, made, response.body, response.isChanged)), 16) + '"';
    }
    QByteArray read(qint64 offset, qint64 most)
    {
        // One call reads from the file or from the body, not across the seam; the caller comes
        // back with a higher offset for the rest.
        QByteArray part = offset >= m_fileSize ? response.body.mid(offset - m_fileSize, most)
            : m_file.seek(offset)              ? m_file.read(most)
                                               : QByteArray();
        // Beyond the real bytes, when `size` promises more, zeros fill up. An empty result would
        // tell the caller nothing about how to go on.
        if (part.isEmpty())
            part.fill('\0', most);
        if (response.isChanged)
            std::ranges::transform(part, part.begin(), std::bit_not<char>());
        return part;
    }

private:
    QFile m_file;
    qint64 m_fileSize = 0;
};

// The first byte that is asked for and the one behind the last; none when the whole is due.
std::optional<std::pair<qint64, qint64>> askedRange(const Request &request, const Content &content)
{
    static const QRegularExpression one("^bytes=(\\d*)-(\\d*)$");
    const auto match = one.match(QString::fromLatin1(request.header("Range")));
    const QByteArray version = request.header("If-Range");
    // A list of several ranges doesn't match the pattern and gets the whole, as does an If-Range
    // that names another version.
    if (!match.hasMatch() || (!version.isEmpty() && version != content.tag()))
        return std::nullopt;
    const QString first = match.captured(1), last = match.captured(2);
    const qint64 size = content.size();
    // Of 1000 bytes, "200-299" gives 200 and 300, "200-" gives 200 and 1000, and "-100", the last
    // hundred, gives 900 and 1000. A start beyond the size is passed on as it is; inParts() makes
    // a 416 of it.
    if (!first.isEmpty())
        return std::pair(first.toLongLong(), last.isEmpty() ? size : std::min(size, last.toLongLong() + 1));
    if (last.isEmpty())
        return std::nullopt;
    return std::pair(std::max<qint64>(0, size - last.toLongLong()), size);
}

int socketOf(MHD_Connection *connection)
{
    return MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CONNECTION_FD)->connect_fd;
}

// Closed by a reset, as by a server that died.
void resetAtClose(int socket)
{
    // Lingering for zero seconds makes close() drop unsent data and send a reset instead of the
    // usual goodbye.
    const linger now{1, 0};
    setsockopt(socket, SOL_SOCKET, SO_LINGER, &now, sizeof now);
}

// What is under way of an answer's body, with the troubles that were asked for.
struct Transfer
{
    Content content;
    int socket;
    qint64 first = 0, size = 0; // of the part that is due

    ssize_t read(qint64 sent, char *to, size_t most)
    {
        const Response &response = content.response;
        // This is asked before the troubles, so an answer that got through completely ends in the
        // regular way, even when a cut lies exactly at its end.
        if (sent == size)
            return MHD_CONTENT_READER_END_OF_STREAM;
        const qint64 due = std::min({size, response.stall.value_or(size), response.cut.value_or(size)});
        if (sent >= due) {
            if (response.stall) {
                pollfd other{socket, POLLIN, 0}; // a read alone doesn't wait
                char rest[512];
                while (::poll(&other, 1, -1) > 0 && ::recv(socket, rest, sizeof rest, 0) > 0) { } // until the other side gives up
            }
            // Ending with an error makes the library close the connection, so the other side sees
            // fewer bytes than it was promised.
            return MHD_CONTENT_READER_END_WITH_ERROR;
        }
        // Pieces of about a twentieth of a second keep the flow even: a rate of 20000 gives 1001
        // bytes. The 1 added keeps very low rates from asking for nothing.
        if (response.rate > 0)
            most = std::min(most, size_t(response.rate / 20 + 1));
        const QByteArray part = content.read(first + sent, std::min(due - sent, qint64(most)));
        if (response.rate > 0)
            waitForSlowLink(size_t(part.size()), response.rate);
        memcpy(to, part.constData(), size_t(part.size()));
        return part.size();
    }
};

using Answer = std::unique_ptr<MHD_Response, decltype(&MHD_destroy_response)>;

Answer inParts(const Request &request, Response &response, int socket)
{
    // The transfer keeps its own copy of the response, as its bytes are read after answer() has
    // returned. What is changed in `response` below reaches answer(), not this copy.
    auto transfer = std::make_unique<Transfer>(response, socket);
    const Content &content = transfer->content;
    qint64 first = 0, end = content.size();
    QList<QPair<QByteArray, QByteArray>> headers;
    if (!response.file.isEmpty() && !content.isFile()) {
        response.status = 404;
        end = 0;
    } else if (content.isFile()) {
        headers = {{"Accept-Ranges", response.ignoresRanges ? "none" : "bytes"}};
        if (response.tellsVersion)
            headers.append({"ETag", content.tag()});
        QByteArray range;
        if (const auto asked = response.ignoresRanges ? std::nullopt : askedRange(request, content)) {
            std::tie(first, end) = *asked;
            response.status = first < end ? 206 : 416;
            range = "bytes " + (first < end ? QByteArray::number(first) + '-' + QByteArray::number(end - 1) : "*") + '/'
                + QByteArray::number(content.size());
        }
        // Only the header and the status are replaced; the bytes sent are still those from `first`
        // to `end`.
        if (!response.contentRange.isEmpty()) {
            range = response.contentRange;
            response.status = 206;
        }
        if (!range.isEmpty())
            headers.append({"Content-Range", range});
    } else if (response.stall) {
        end = std::max(end, std::min(end, *response.stall) + 1); // it falls silent however short it is
    }
    response.headers += headers;
    if (first >= end)
        return {MHD_create_response_from_buffer(0, nullptr, MHD_RESPMEM_PERSISTENT), MHD_destroy_response};
    const auto read = [](void *transfer, uint64_t sent, char *to, size_t most) {
        return static_cast<Transfer *>(transfer)->read(qint64(sent), to, most);
    };
    transfer->first = first;
    transfer->size = end - first;
    // From here the library owns the transfer and deletes it through the last callback. An unknown
    // size makes it send chunks in place of a Content-Length.
    return {MHD_create_response_from_callback(
                response.tellsLength ? quint64(end - first) : MHD_SIZE_UNKNOWN, 64 * 1024, read, transfer.release(),
                [](void *transfer) { delete static_cast<Transfer *>(transfer); }),
        MHD_destroy_response};
}

MHD_Result answer(const HttpServer::Handler &handler, Request &request, MHD_Connection *connection)
{
    const auto add = [](void *to, MHD_ValueKind, const char *name, const char *value) {
        static_cast<Request *>(to)->headers.append({name, QByteArray(value).trimmed()});
        return MHD_YES;
    };
    MHD_get_connection_values(connection, MHD_HEADER_KIND, add, &request);
    Response response = handler(request);
    // MHD_NO makes the library close the connection; the socket must be set up for the reset
    // before that.
    if (response.drop) {
        resetAtClose(socketOf(connection));
        return MHD_NO;
    }
    const bool isPlain = !response.stall && !response.cut && !response.rate && response.file.isEmpty();
    // The buffer has to be copied, since `response` ends with this function while the sending goes
    // on after it.
    const Answer sent = isPlain
        ? Answer(MHD_create_response_from_buffer(size_t(response.body.size()), response.body.data(), MHD_RESPMEM_MUST_COPY),
              MHD_destroy_response)
        : inParts(request, response, socketOf(connection));
    MHD_add_response_header(sent.get(), "Content-Type", response.type.constData());
    for (const auto &[name, value] : response.headers)
        MHD_add_response_header(sent.get(), name.constData(), value.constData());
    // Queueing takes a reference of its own, so the release of `sent` at the end doesn't end the
    // answer.
    return MHD_queue_response(connection, unsigned(response.status), sent.get());
}

// One of the addresses that the server listens on.
struct Node
{
    const HttpServer::Handler &handler;
    int listener;
    QByteArray address;

    // Gets the target as it was sent, before the library takes it apart; what it returns becomes
    // the `state` of the other callbacks. The path is decoded after the split, so an encoded
    // question mark in it doesn't start a query.
    static void *begin(void *, const char *target, MHD_Connection *)
    {
        auto *request = new Request;
        const QByteArray whole = target;
        const qsizetype query = whole.indexOf('?');
        request->path = QByteArray::fromPercentEncoding(whole.first(query < 0 ? whole.size() : query));
        if (query >= 0)
            request->query = whole.sliced(query + 1);
        return request;
    }
    static MHD_Result read(void *node, MHD_Connection *connection, const char *, const char *method, const char *,
        const char *data, size_t *size, void **state)
    {
        auto *request = static_cast<Request *>(*state);
        // The library calls this once for the head, then for each piece of the body, and at last
        // with size 0, which is when the answer is due. The empty method marks the first call.
        if (request->method.isEmpty()) { // its head is here; the body follows
            request->method = method;
            request->node = static_cast<Node *>(node)->address;
            return MHD_YES;
        }
        if (*size == 0)
            return answer(static_cast<Node *>(node)->handler, *request, connection);
        // Setting the size to 0 reports the piece as used up; otherwise the library would offer it
        // again.
        request->body.append(data, qsizetype(std::exchange(*size, 0)));
        return MHD_YES;
    }
    static void end(void *, MHD_Connection *, void **state, MHD_RequestTerminationCode)
    {
        delete static_cast<Request *>(std::exchange(*state, nullptr));
    }
    void run()
    {
        // With a thread for each connection, a handler or a transfer may sleep or block without
        // holding up the others.
        const auto daemon = MHD_start_daemon(MHD_USE_THREAD_PER_CONNECTION | MHD_USE_INTERNAL_POLLING_THREAD | MHD_USE_POLL, 0,
            nullptr, nullptr, read, this, MHD_OPTION_LISTEN_SOCKET, listener, MHD_OPTION_URI_LOG_CALLBACK, begin, nullptr,
            MHD_OPTION_NOTIFY_COMPLETED, end, nullptr, MHD_OPTION_CONNECTION_MEMORY_LIMIT, size_t(1024 * 1024),
            MHD_OPTION_CONNECTION_TIMEOUT, 60U, MHD_OPTION_END);
        if (!daemon)
            qFatal("The service can't listen on %s.", address.constData());
    }
};

}

int HttpServer::listen(int port)
{
    // With port 0 the first address gets a free port from the system, and the other three must get
    // the same number. If one of them finds it taken, all sockets are closed and another number is
    // tried, up to 20 times. A given port is tried once.
    for (int attempt = 0; attempt < (port ? 1 : 20); ++attempt) {
        int chosen = port;
        for (const char *address : nodes) {
            const int listener = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0), on = 1;
            setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
            sockaddr_in place{};
            place.sin_family = AF_INET;
            place.sin_port = htons(quint16(chosen));
            inet_pton(AF_INET, address, &place.sin_addr);
            // Noted before bind(), so that a socket that fails is closed with the others.
            m_listeners.append({listener, address});
            socklen_t size = sizeof place;
            if (::bind(listener, reinterpret_cast<sockaddr *>(&place), size) != 0 || ::listen(listener, 1024) != 0) {
                chosen = 0;
                break;
            }
            getsockname(listener, reinterpret_cast<sockaddr *>(&place), &size);
            chosen = ntohs(place.sin_port);
        }
        if (chosen)
            return chosen;
        for (const auto &[listener, address] : m_listeners)
            ::close(listener);
        m_listeners.clear();
    }
    return 0;
}

void HttpServer::run()
{
    for (const auto &[listener, address] : m_listeners)
        (new Node{m_handler, listener, address})->run(); // it lives as long as the program
    // The daemons work on threads of their own; this one just has to stay, and pause() returns
    // after a handled signal.
    for (;;)
        ::pause();
}
