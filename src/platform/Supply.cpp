#include "platform/Supply.h"
#include "platform/Surroundings.h"
#include <QRegularExpression>

using namespace std::chrono_literals;

void Patience::setNeed(FilmSource::Need need)
{
    const std::lock_guard guard(m_lock);
    m_needSince = std::chrono::steady_clock::now();
    if (std::exchange(m_need, need) == need)
        return;
    m_isOpening = m_isOpening && need != FilmSource::Nothing;
    ++m_needs;
    m_changed.notify_all();
}

void Patience::begin(const std::shared_ptr<Supply> &supply)
{
    const std::lock_guard guard(m_lock);
    m_supplies.removeIf([](const auto &one) { return one.expired(); });
    m_supplies << supply;
    supply->m_isOver = m_isOver;
}

void Patience::end()
{
    {
        const std::lock_guard guard(m_lock);
        m_isOver = true;
    }
    endAll();
}

QList<std::shared_ptr<Supply>> Patience::underWay() const
{
    const std::lock_guard guard(m_lock);
    QList<std::shared_ptr<Supply>> all;
    for (const auto &one : m_supplies)
        if (auto supply = one.lock())
            all << std::move(supply);
    return all;
}

bool Patience::isTried() const
{
    const auto all = underWay();
    return std::any_of(all.begin(), all.end(), [](const auto &supply) { return supply->m_losses > 0; });
}

void Patience::endAll()
{
    for (const auto &supply : underWay())
        supply->end();
}

// The first loss is none: a server may hang up on a film that pauses. One that keeps hanging up is asked with pauses. While
// the player has enough, there is time. When it has nothing left, a short loss may still end; without any network, and with
// a server that says nothing, the players' own time-outs decide. The need of a seek that lands before the loss is over in a
// moment.
bool Patience::bears(Supply &supply, const Error &loss)
{
    std::unique_lock guard(m_lock);
    const auto now = std::chrono::steady_clock::now();
    if (supply.m_isOver || ++supply.m_losses == 1) {
        m_changed.wait_until(guard, std::exchange(supply.m_firstLoss, now) + 250ms, [&] { return supply.m_isOver; });
        return !supply.m_isOver;
    }
    const auto time = now - supply.m_firstLoss;
    const bool isLate = time > 700ms;                   // it would have opened with what came before
    const bool isLong = loss.code != UrlErrorNotConnected && time > 6s && now - m_needSince > 1s;
    const bool isLost = m_need == FilmSource::ToOpen ? isLate : m_need == FilmSource::ToGoOn && isLong;
    if (isLost && loss.code != UrlErrorTimedOut) {
        guard.unlock();
        m_tellLoss();
        guard.lock();
        m_changed.wait(guard, [&] { return supply.m_isOver; });     // or the player would skip it
        return false;
    }
    const auto pause = m_isOpening ? 700ms : m_need == FilmSource::Nothing ? 250ms * (1 << std::min<int>(supply.m_losses, 5)) : 1000ms;
    m_changed.wait_for(guard, pause, [&, needs = m_needs] { return supply.m_isOver || m_needs != needs; });
    return !supply.m_isOver;
}

std::shared_ptr<Supply> Supply::make(std::shared_ptr<Patience> patience, const Playlist::Part &part, Kind kind, qint64 from,
                                     qint64 size, const QByteArray &ahead)
{
    const std::shared_ptr<Supply> supply(new Supply(std::move(patience), part, kind, from, size, ahead));
    supply->m_patience->begin(supply);
    supply->ask();
    return supply;
}

Supply::Supply(std::shared_ptr<Patience> patience, const Playlist::Part &part, Kind kind, qint64 from, qint64 size, const QByteArray &ahead)
    : m_patience(std::move(patience)), m_part(part), m_kind(kind), m_ahead(ahead), m_size(size), m_position(from + ahead.size())
{
}

void Supply::end()
{
    const std::lock_guard guard(m_patience->m_lock);
    m_isOver = true;
    m_patience->m_changed.notify_all();
    if (m_reader)
        m_reader->cancel();
}

bool Supply::ask()
{
    HttpRequest request;
    request.url = m_part.url;
    request.timeout = 20;
    const qint64 first = m_part.first + m_position;
    request.setHeader("Range", "bytes=" + QByteArray::number(first) + '-' + (m_part.size < 0 ? "" : QByteArray::number(m_part.first + m_part.size - 1)));
    const auto reader = std::make_shared<HttpReader>(request);
    const std::lock_guard guard(m_patience->m_lock);
    m_head = {};
    m_refusal = {};
    if (!m_isOver)
        m_reader = reader;
    return !m_isOver;
}

void Supply::hangUp()
{
    std::shared_ptr<HttpReader> reader;                 // waits for its last call, outside the lock
    const std::lock_guard guard(m_patience->m_lock);
    reader.swap(m_reader);
}

static Error unwanted(const HttpResponse &response)
{
    return {httpStatusErrorDomain, UrlErrorBadServerResponse, QStringLiteral("Request failed: status %1").arg(response.status), {}};
}

// The head says what is coming. It may be the whole in place of a range, another version by now, or a message.
bool Supply::accept()
{
    m_head = m_reader->head();
    const qint64 first = m_part.first + m_position;
    qint64 total = -1;
    bool isRight = m_head.status == 200;
    m_surplus = isRight ? first : 0;
    if (isRight) {
        const qint64 length = m_head.header("Content-Length").toLongLong();
        total = length > 0 ? length : -1;
    } else if (m_head.status == 206) {
        static const QRegularExpression form(QStringLiteral("^bytes (\\d{1,18})-\\d+/(\\d{1,18}|\\*)$"));
        const auto range = form.match(QString::fromLatin1(m_head.header("Content-Range")));
        isRight = range.hasMatch() && range.captured(1).toLongLong() == first;
        total = range.captured(2) == u"*" ? -1 : range.captured(2).toLongLong();
    }
    const qint64 size = m_part.size >= 0 ? m_part.size : total < 0 ? -1 : total - m_part.first;
    const bool isLess = size >= 0 && size < m_position;             // than is here: a page, where nobody told the length
    if (isRight && !isLess && (m_size < 0 || size == m_size)) {
        m_size = size;
        return true;
    }
    if (m_head.status)
        m_refusal = unwanted(m_head);
    return false;
}

// A hotel's sign-in page answers everything, and a service's message may have status 200, too.
bool Supply::isWanted(const QByteArray &beginning) const
{
    if (m_kind == PlaylistText)
        return beginning.startsWith("#EXTM3U");
    constexpr qsizetype longestKey = 18;                // 16 bytes, which may be text, and perhaps the end of a line
    if (m_kind == KeyOrHeader && beginning.size() <= longestKey)
        return true;
    const QByteArray sample = beginning.first(std::min<qsizetype>(beginning.size(), 16));
    return m_kind == Anything || std::any_of(sample.begin(), sample.end(), [](char c) { return c < ' ' && !std::isspace(uchar(c)); });
}

QByteArray Supply::next()
{
    if (m_head.status == 0 && !accept())
        return {};
    for (QByteArray bytes = m_reader->read(); !bytes.isEmpty(); bytes = m_reader->read()) {
        if (bytes.size() <= m_surplus) {
            m_surplus -= bytes.size();
            continue;
        }
        bytes.remove(0, std::exchange(m_surplus, 0));
        if (m_size >= 0)
            bytes.truncate(m_size - m_position);
        if (m_position > 0 || isWanted(bytes))
            return bytes;
        m_refusal = unwanted(m_head);
        m_size = -1;                                    // was the page's
        break;
    }
    return {};
}

QByteArray Supply::fetch(qint64 from)
{
    if (from != m_position || Surroundings::phone().isNetworkSwitchedOff())
        hangUp();
    m_position = from;
    while (!isWhole()) {
        if (!m_reader && !ask())
            return {};
        if (const QByteArray bytes = next(); !bytes.isEmpty()) {
            m_position += bytes.size();
            m_losses = 0;
            return bytes;
        }
        const Error loss = m_refusal ? m_refusal : m_reader->error();
        hangUp();
        if (!loss && m_size < 0 && (m_position > 0 || m_kind != Segment))
            m_size = m_position;                        // nobody told its length
        else if (!m_patience->bears(*this, loss))
            return {};
    }
    return {};
}

bool Supply::begin(qint64 from)
{
    m_ahead = read(from);
    return !m_ahead.isEmpty() || isWhole();
}

QByteArray Supply::read(qint64 from)
{
    const QByteArray ahead = std::exchange(m_ahead, {});
    return !ahead.isEmpty() && from == m_position - ahead.size() ? ahead : fetch(from);
}

std::optional<QByteArray> Supply::readAll(qint64 most)
{
    QByteArray all;
    for (QByteArray bytes = read(0); !bytes.isEmpty() && all.size() <= most; bytes = read(all.size()))
        all += bytes;
    return isWhole() && all.size() <= most ? std::optional(all) : std::nullopt;
}
