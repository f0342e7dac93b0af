#include "platform/HttpExchange.h"
#include "platform/Surroundings.h"
#include <QCoreApplication>

static constexpr int maximumRedirects = 16;

static Error urlError(int code, const QString &text) { return {urlErrorDomain, code, text, {}}; }

HttpExchange::HttpExchange(Host *host, std::shared_ptr<HttpTransfer> transfer)
    : transfer(std::move(transfer)), m_host(host), m_observation(this->transfer->request),
      m_method(this->transfer->request.method.toUpper()), m_body(this->transfer->request.body)
{
}

void HttpExchange::begin()
{
    const bool isMethod = !m_method.isEmpty()
        && std::all_of(m_method.begin(), m_method.end(), [](char c) { return isalpha(uchar(c)); });
    if (!isMethod)
        return end(urlError(UrlErrorBadUrl, "bad method"));
    request(transfer->request.url);
}

void HttpExchange::request(const QUrl &url)
{
    const QString scheme = url.scheme();
    const bool secure = scheme == QLatin1String("https");
    m_url = url;
    server = {url.host(QUrl::FullyEncoded), quint16(url.port(secure ? 443 : 80)), secure};
    if (url.isValid() && !secure && scheme != QLatin1String("http"))
        return end(urlError(UrlErrorUnsupportedUrl, "unsupported URL"));
    if (server.host.isEmpty())
        return end(urlError(UrlErrorBadUrl, "bad URL"));
    if (Surroundings::phone().isNetworkSwitchedOff())
        return end(urlError(UrlErrorNotConnected, "The Internet connection appears to be offline."));
    m_host->connect(this, false);
}

bool HttpExchange::mayRepeat() const
{
    return m_method == "GET" || m_method == "HEAD" || m_method == "PUT" || m_method == "DELETE" || m_method == "OPTIONS";
}

void HttpExchange::send(HttpConnection *connection)
{
    m_connection = connection;
    m_reader = std::make_unique<HttpReader>(m_method == "HEAD", transfer->request.maximumBody);
    m_observed = 0;
    connection->send(this, m_reader.get(), head(), m_body);
}

static bool isOneOf(const QByteArray &name, std::initializer_list<const char *> names)
{
    return std::any_of(names.begin(), names.end(), [&](const char *one) { return qstricmp(name.constData(), one) == 0; });
}

static bool isSafe(const QByteArray &text) { return !text.contains('\r') && !text.contains('\n') && !text.contains('\0'); }

QByteArray HttpExchange::head() const
{
    static const QByteArray agent = (QCoreApplication::applicationName() + '/' + QCoreApplication::applicationVersion()).toUtf8();
    QByteArray text;
    text.reserve(512);
    const QByteArray target = m_url.toEncoded(QUrl::RemoveScheme | QUrl::RemoveAuthority | QUrl::RemoveFragment);
    text += m_method + (target.startsWith('/') ? " " : " /") + target + " HTTP/1.1\r\n";

    bool hasHost = false, hasAgent = false, hasAccept = false, hasEncoding = false, hasCookie = false;
    for (const auto &[name, value] : transfer->request.headers) {
        // The length and the life of the connection are this file's; a dropped body takes its description along.
        if (!isSafe(name) || !isSafe(value) || name.isEmpty()
            || isOneOf(name, {"Content-Length", "Transfer-Encoding", "Connection", "Keep-Alive", "Upgrade", "Expect"})
            || (m_isElsewhere && isOneOf(name, {"Host", "Authorization", "Cookie"}))
            || (m_body.isEmpty() && !transfer->request.body.isEmpty() && isOneOf(name, {"Content-Type"})))
            continue;
        hasHost |= isOneOf(name, {"Host"});
        hasAgent |= isOneOf(name, {"User-Agent"});
        hasAccept |= isOneOf(name, {"Accept"});
        hasEncoding |= isOneOf(name, {"Accept-Encoding", "Range"});     // a range counts bytes as they are stored
        hasCookie |= isOneOf(name, {"Cookie"});
        text += name + ": " + value + "\r\n";
    }
    if (!hasHost) {
        const QByteArray host = server.host.toLatin1();
        text += "Host: " + (host.contains(':') ? '[' + host + ']' : host);
        if (m_url.port() >= 0)
            text += ':' + QByteArray::number(m_url.port());
        text += "\r\n";
    }
    if (!hasAgent)
        text += "User-Agent: " + agent + "\r\n";
    if (!hasAccept)
        text += "Accept: */*\r\n";
    if (!hasEncoding)
        text += "Accept-Encoding: gzip\r\n";
    if (!hasCookie)
        if (const QByteArray cookies = cookiesFor(m_url); !cookies.isEmpty())
            text += "Cookie: " + cookies + "\r\n";
    if (!m_body.isEmpty() || m_method == "POST" || m_method == "PUT")
        text += "Content-Length: " + QByteArray::number(m_body.size()) + "\r\n";
    return text + "\r\n";
}

void HttpExchange::sent(qint64 bytesOfBody)
{
    sawSign();
    if (transfer->progress)
        transfer->progress(bytesOfBody, m_body.size());
}

static bool isRedirect(const HttpResponse &response)
{
    switch (response.status) {
    case 301: case 302: case 303: case 307: case 308: return !response.header("Location").isEmpty();
    default: return false;
    }
}

void HttpExchange::received()
{
    sawSign();
    const qint64 size = m_reader->response.body.size();
    if (size > m_observed && !isRedirect(m_reader->response))
        m_observation.received(size - std::exchange(m_observed, size));
}

void HttpExchange::replied(HttpReader::State state)
{
    received();
    HttpResponse response = std::move(m_reader->response);
    response.url = m_url;
    m_host->release(std::exchange(m_connection, nullptr));
    if (state == HttpReader::Malformed)
        return end(urlError(UrlErrorBadServerResponse, "the reply can't be read"), std::move(response));
    if (state == HttpReader::TooLarge && !isRedirect(response)) {
        response.body.clear();
        return end(urlError(UrlErrorTooLarge, "the reply is too large"), std::move(response));
    }
    keepCookies(response);
    if (!isRedirect(response))
        return end({}, std::move(response));
    if (++m_redirects > maximumRedirects)
        return end(urlError(UrlErrorTooManyRedirects, "too many redirects"), std::move(response));

    QUrl next = m_url.resolved(QUrl::fromEncoded(response.header("Location")));
    if (!next.hasFragment())
        next.setFragment(m_url.fragment());
    if (response.status == 303 ? m_method != "HEAD" : response.status < 303 && m_method == "POST") {
        m_method = "GET";
        m_body.clear();
    }
    m_isElsewhere = m_isElsewhere || next.host() != m_url.host() || next.port() != m_url.port()
        || next.scheme() != m_url.scheme();
    request(next);
}

void HttpExchange::failed(const Error &error)
{
    // The server may close a connection that lay ready at the very moment it is used again.
    const bool again = m_connection->isReused() && !m_reader->hasBegun && mayRepeat();
    HttpResponse response = std::move(m_reader->response);
    response.url = m_url;
    m_host->release(std::exchange(m_connection, nullptr));
    if (again)
        m_host->connect(this, true);
    else
        end(error, std::move(response));
}

void HttpExchange::end(Error error, HttpResponse response)
{
    if (m_connection) {
        m_connection->close();
        m_host->release(std::exchange(m_connection, nullptr));
    }
    m_observation.ended(error);
    std::exchange(transfer->ended, {})(std::move(response), std::move(error));
    m_host->ended(this);
}

bool HttpExchange::isOverdue() const
{
    const auto hasPassed = [now = std::chrono::steady_clock::now()](double seconds, auto since) {
        return seconds > 0 && std::chrono::duration<double>(now - since).count() >= seconds;
    };
    return hasPassed(transfer->request.timeout, m_lastSign) || hasPassed(transfer->request.limit, m_begin);
}
