#include "Http.h"
#include <QDateTime>
#include <QFile>
#include <QUrlQuery>
#include <arpa/inet.h>
#include <httplib.h>
#include <netinet/tcp.h>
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
        if (const qsizetype at = part.indexOf('='); at > 0 && part.first(at).trimmed() == name.toUtf8())
            return QString::fromUtf8(part.sliced(at + 1).trimmed());
    }
    return {};
}

static void readForm(const QByteArray &form, QHash<QString, QString> &parameters)
{
    for (const QByteArray &part : form.split('&')) {
        const qsizetype at = part.indexOf('=');
        const auto decoded = [](QByteArray text) {
            return QString::fromUtf8(QByteArray::fromPercentEncoding(text.replace('+', ' ')));
        };
        if (at > 0)
            parameters.insert(decoded(part.first(at)), decoded(part.sliced(at + 1)));
    }
}

static QByteArray quoted(const QByteArray &headers, const QByteArray &name)
{
    const qsizetype at = headers.indexOf(' ' + name + "=\"");
    const qsizetype from = at + name.size() + 3;
    return at < 0 ? QByteArray() : headers.mid(from, headers.indexOf('"', from) - from);
}

void Request::readParameters()
{
    readForm(query, parameters);
    const QByteArray type = header("Content-Type");
    if (type.startsWith("application/x-www-form-urlencoded"))
        readForm(body, parameters);
    const qsizetype at = type.indexOf("boundary=");
    if (!type.startsWith("multipart/") || at < 0)
        return;
    const QByteArray boundary = "--" + type.sliced(at + 9).split(';').first().trimmed().replace('"', "");
    for (qsizetype from = body.indexOf(boundary), to; from >= 0; from = to) {
        from += boundary.size();
        to = body.indexOf("\r\n" + boundary, from);
        const qsizetype text = body.indexOf("\r\n\r\n", from);
        if (to < 0 || text < 0 || text > to)
            continue;
        const QByteArray headers = body.sliced(from, text - from),
                         content = body.sliced(text + 4, std::max<qsizetype>(0, to - text - 4));
        const QString name = QString::fromUtf8(quoted(headers, "name"));
        if (headers.contains("filename="))
            files.insert(name, {QString::fromUtf8(quoted(headers, "filename")), content});
        else
            parameters.insert(name, QString::fromUtf8(content));
        to += 2;
    }
}

namespace {

// All slowed answers go over one link, so that a second connection gains nothing.
void waitForSlowLink(size_t bytes, qint64 rate)
{
    static std::mutex lock;
    static std::chrono::steady_clock::time_point free;
    std::unique_lock guard(lock);
    free = std::max(free, std::chrono::steady_clock::now()) + std::chrono::microseconds(qint64(bytes) * 1'000'000 / rate);
    const auto sent = free;
    guard.unlock();
    std::this_thread::sleep_until(sent);
}

// The library reads and writes HTTP; the connection is ours, because a test may want it dropped or stalled.
class Connection : public httplib::Stream
{
public:
    explicit Connection(int socket)
        : m_socket(socket)
    {
    }
    ~Connection() override { ::close(m_socket); }

    bool waitForRequest() { return !m_dropped && (m_at < m_in.size() || fill()); }
    // The library refuses a first line of more than 8 KB, as a search for a long text has. Such a query goes past it.
    void setLongQueryAside()
    {
        std::string line;
        for (char next; line.size() < 1024 * 1024 && !line.ends_with('\n') && read(&next, 1) == 1;)
            line += next;
        const size_t mark = line.find('?'), end = line.rfind(' ');
        m_longQuery.clear();
        if (line.size() > CPPHTTPLIB_REQUEST_URI_MAX_LENGTH && mark < end && end != std::string::npos) {
            m_longQuery = line.substr(mark, end - mark);
            line.erase(mark, end - mark);
        }
        m_in.replace(0, std::exchange(m_at, 0), line);
    }
    const std::string &longQuery() const { return m_longQuery; }
    void setRate(qint64 rate) { m_rate = rate; }
    void drop()
    {
        const linger now{1, 0};
        setsockopt(m_socket, SOL_SOCKET, SO_LINGER, &now, sizeof now);
        m_dropped = true;
        m_out.clear();
    }
    bool flush()
    {
        size_t sent = 0;
        while (!m_dropped && sent < m_out.size()) {
            size_t size = m_out.size() - sent;
            if (m_rate > 0) {
                size = std::min(size, size_t(m_rate / 20 + 1));
                waitForSlowLink(size, m_rate);
            }
            const ssize_t count = ::send(m_socket, m_out.data() + sent, size, MSG_NOSIGNAL);
            if (count <= 0)
                m_dropped = true;
            else
                sent += size_t(count);
        }
        m_out.clear();
        return !m_dropped;
    }
    void cut()
    {
        flush();
        m_dropped = true;
    }
    // Until the other side gives up.
    void stall()
    {
        flush();
        char rest[512];
        while (::recv(m_socket, rest, sizeof rest, 0) > 0) { }
        drop();
    }

    bool is_readable() const override { return !m_dropped; }
    bool is_writable() const override { return !m_dropped; }
    ssize_t read(char *to, size_t size) override
    {
        if (m_at == m_in.size() && !fill())
            return 0;
        size = std::min(size, m_in.size() - m_at);
        memcpy(to, m_in.data() + m_at, size);
        m_at += size;
        return ssize_t(size);
    }
    ssize_t write(const char *from, size_t size) override
    {
        m_out.append(from, size);
        return m_out.size() < 256 * 1024 || flush() ? ssize_t(size) : -1;
    }
    void get_remote_ip_and_port(std::string &, int &) const override { }
    void get_local_ip_and_port(std::string &, int &) const override { }
    socket_t socket() const override { return m_socket; }

private:
    bool fill()
    {
        flush();
        m_in.resize(16 * 1024);
        const ssize_t count = ::recv(m_socket, m_in.data(), m_in.size(), 0);
        m_in.resize(size_t(std::max<ssize_t>(count, 0)));
        m_at = 0;
        return count > 0;
    }
    int m_socket;
    std::string m_in, m_out, m_longQuery;
    size_t m_at = 0;
    qint64 m_rate = 0;
    bool m_dropped = false;
};

struct Protocol : httplib::Server
{
    Protocol() { svr_sock_ = 0; } // without one it takes itself to be shutting down, and sends no content
    using Server::process_request;
};

thread_local Connection *connection;
thread_local QByteArray node;

// The bytes of an answer: those of its file, if it has one, then its body.
class Content
{
public:
    explicit Content(const Response &response)
        : m_response(response)
        , m_file(response.file)
    {
        if (!response.file.isEmpty() && m_file.open(QIODevice::ReadOnly))
            m_fileSize = m_file.size();
    }
    bool isFile() const { return m_file.isOpen(); }
    qint64 size() const { return m_response.size.value_or(m_fileSize + m_response.body.size()); }
    QByteArray tag() const
    {
        const qint64 made = m_file.fileTime(QFile::FileModificationTime).toMSecsSinceEpoch();
        return '"' + QByteArray::number(quint64(qHashMulti(0, made, m_response.body, m_response.isChanged)), 16) + '"';
    }
    QByteArray read(qint64 offset, qint64 most)
    {
        QByteArray part = offset >= m_fileSize ? m_response.body.mid(offset - m_fileSize, most)
            : m_file.seek(offset)              ? m_file.read(most)
                                               : QByteArray();
        if (part.isEmpty())
            part.fill('\0', most);
        if (m_response.isChanged)
            std::ranges::transform(part, part.begin(), std::bit_not<char>());
        return part;
    }

private:
    const Response m_response;
    QFile m_file;
    qint64 m_fileSize = 0;
};

// The first byte that is asked for and the one behind the last; none when the whole is due.
std::optional<std::pair<qint64, qint64>> askedRange(const Request &request, const Content &content)
{
    httplib::Ranges ranges;
    const QByteArray version = request.header("If-Range");
    if (!httplib::detail::parse_range_header(request.header("Range").toStdString(), ranges) || ranges.size() != 1
        || (!version.isEmpty() && version != content.tag()))
        return std::nullopt;
    const qint64 first = ranges[0].first, last = ranges[0].second, size = content.size();
    if (first < 0)
        return std::pair(std::max<qint64>(0, size - last), size);
    return std::pair(first, last < 0 || last >= size ? size : last + 1);
}

void sendInParts(const Request &request, const Response &response, httplib::Response &to)
{
    const auto content = std::make_shared<Content>(response);
    qint64 first = 0, end = content->size();
    if (!response.file.isEmpty() && !content->isFile()) {
        to.status = 404;
        return;
    }
    if (content->isFile()) {
        to.set_header("ETag", content->tag().toStdString());
        to.set_header("Accept-Ranges", response.ignoresRanges ? "none" : "bytes");
        if (const auto range = response.ignoresRanges ? std::nullopt : askedRange(request, *content)) {
            std::tie(first, end) = *range;
            const QString part = first < end ? QString("%1-%2").arg(first).arg(end - 1) : "*";
            to.set_header("Content-Range", QString("bytes %1/%2").arg(part).arg(content->size()).toStdString());
            to.status = first < end ? 206 : 416;
        }
        if (!response.contentRange.isEmpty()) {
            to.headers.erase("Content-Range");
            to.set_header("Content-Range", response.contentRange.toStdString());
            to.status = 206;
        }
    } else if (response.stall) {
        end = std::max(end, std::min(end, *response.stall) + 1); // it falls silent however short it is
    }
    if (first >= end)
        return;
    const qint64 due = std::min({end - first, content->size(), response.stall.value_or(end), response.cut.value_or(end)});
    const auto send = [=, stalls = response.stall.has_value()](size_t sent, httplib::DataSink &sink) {
        if (qint64(sent) < due) {
            const QByteArray part = content->read(first + qint64(sent), std::min<qint64>(due - qint64(sent), 64 * 1024));
            return sink.write(part.constData(), size_t(part.size()));
        }
        if (qint64(sent) == end - first)
            return sink.done(), true; // the last chunk
        stalls ? connection->stall() : connection->cut();
        return false;
    };
    if (response.tellsLength)
        to.set_content_provider(size_t(end - first), response.type.toStdString(),
            [send](size_t sent, size_t, httplib::DataSink &sink) { return send(sent, sink); });
    else
        to.set_chunked_content_provider(response.type.toStdString(), send);
}

void answer(const HttpServer::Handler &handler, const httplib::Request &from, std::string body, httplib::Response &to)
{
    Request request;
    request.method = QByteArray::fromStdString(from.method);
    const size_t query = from.target.find('?');
    request.path = QByteArray::fromPercentEncoding(QByteArray::fromStdString(from.target.substr(0, query)));
    if (query != std::string::npos)
        request.query = QByteArray::fromStdString(from.target.substr(query + 1));
    for (const auto &[name, value] : from.headers) {
        if (!name.starts_with("REMOTE_") && !name.starts_with("LOCAL_"))
            request.headers.append({QByteArray::fromStdString(name), QByteArray::fromStdString(value).trimmed()});
    }
    request.body = QByteArray::fromStdString(body);
    request.node = node;

    const Response response = handler(request);
    connection->setRate(response.rate);
    if (response.drop) {
        connection->drop();
        return;
    }
    to.status = response.status;
    for (const auto &[name, value] : response.headers)
        to.set_header(name.toStdString(), value.toStdString());
    if (response.stall || response.cut || !response.file.isEmpty())
        sendInParts(request, response, to);
    else
        to.set_content(response.body.constData(), size_t(response.body.size()), response.type.toStdString());
}

// What the library would get wrong for us: it takes a multipart body apart, which is wanted as it was sent, waits
// for the end of the connection when a body has no length, and answers ranges that lie outside the file.
void prepare(httplib::Request &request)
{
    request.target += connection->longQuery();
    request.ranges.clear();
    auto [first, last] = request.headers.equal_range("Content-Type");
    for (; first != last; ++first)
        first->second.insert(first->second.begin(), ' ');
    if (request.method != "GET" && !request.has_header("Content-Length") && !request.has_header("Transfer-Encoding"))
        request.headers.emplace("Content-Length", "0");
}

void serve(Protocol &protocol, int socket, const QByteArray &address)
{
    Connection stream(socket);
    connection = &stream;
    node = address;
    bool closed = false;
    while (!closed && stream.waitForRequest()) {
        stream.setLongQueryAside();
        if (!protocol.process_request(stream, false, closed, prepare))
            break;
    }
    stream.flush();
}

void acceptAll(Protocol &protocol, int listener, const QByteArray &address)
{
    for (;;) {
        const int socket = ::accept4(listener, nullptr, nullptr, SOCK_CLOEXEC), on = 1;
        if (socket < 0) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10)); // out of descriptors for a moment
            continue;
        }
        setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        std::thread(serve, std::ref(protocol), socket, address).detach();
    }
}

}

int HttpServer::listen(int port)
{
    for (int attempt = 0; attempt < (port ? 1 : 20); ++attempt) {
        int chosen = port;
        for (const char *address : nodes) {
            const int listener = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0), on = 1;
            setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
            sockaddr_in place{};
            place.sin_family = AF_INET;
            place.sin_port = htons(quint16(chosen));
            inet_pton(AF_INET, address, &place.sin_addr);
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
    static Protocol protocol; // outlives the connections' threads
    protocol.set_keep_alive_max_count(1'000'000);
    protocol.set_keep_alive_timeout(60);
    const auto plain = [this](const httplib::Request &from, httplib::Response &to) { answer(m_handler, from, {}, to); };
    const auto withBody = [this](
                              const httplib::Request &from, httplib::Response &to, const httplib::ContentReader &read) {
        std::string body;
        read([&](const char *data, size_t size) { return body.append(data, size), true; });
        answer(m_handler, from, std::move(body), to);
    };
    protocol.Get(".*", plain).Delete(".*", withBody).Post(".*", withBody).Put(".*", withBody).Options(".*", plain);

    std::vector<std::thread> accepting;
    for (const auto &[listener, address] : m_listeners)
        accepting.emplace_back(acceptAll, std::ref(protocol), listener, address);
    for (std::thread &thread : accepting)
        thread.join();
}
