#include "BaseKit/Addresses.h"
#include <algorithm>
#include <mutex>

namespace {
// One character as an address or a JSON text may spell it: "&", "%26", "%2526" (an address inside another), "\u0026".
struct Unit
{
    QChar c;
    qsizetype length = 0;                               // 0 past the end
    int depth = 0;                                      // how often it is percent-encoded
};

bool isHex(QStringView digits)
{
    return std::all_of(digits.begin(), digits.end(), [](QChar c) {
        const char16_t u = c.toLower().unicode();
        return (u >= '0' && u <= '9') || (u >= 'a' && u <= 'f');
    });
}

Unit unitAt(QStringView text, qsizetype at)
{
    if (at >= text.size())
        return {};
    if (text[at] == u'%') {
        Unit unit{u'%', 1, 1};
        while (text.mid(at + unit.length, 2) == u"25" && text.size() >= at + unit.length + 4 && isHex(text.mid(at + unit.length + 2, 2)))
            ++unit.depth, unit.length += 2;
        const QStringView digits = text.mid(at + unit.length, 2);
        if (digits.size() == 2 && isHex(digits))
            return {QChar(digits.toUInt(nullptr, 16)), unit.length + 2, unit.depth};
    }
    if (text[at] == u'\\') {
        qsizetype end = at;
        while (end < text.size() && text[end] == u'\\')
            ++end;
        if (text.size() >= end + 5 && text[end] == u'u' && isHex(text.mid(end + 1, 4)))
            return {QChar(text.mid(end + 1, 4).toUInt(nullptr, 16)), end + 5 - at, 0};
        if (end < text.size() && (text[end] == u'"' || text[end] == u'/'))
            return {text[end], end + 1 - at, 0};
        if (end < text.size() && (text[end] == u'n' || text[end] == u'r' || text[end] == u't'))
            return {u' ', end + 1 - at, 0};
        return {u'\\', end - at, 0};                    // all of them, so that a long row is read once
    }
    return {text[at], 1, 0};
}

bool isWord(QChar c)
{
    const char16_t u = c.toLower().unicode();
    return (u >= 'a' && u <= 'z') || (u >= '0' && u <= '9') || u == '_';
}

// Whether a name can begin here: after anything but a letter, a digit or "_", encoded characters included.
bool beginsName(QStringView text, qsizetype at)
{
    if (at == 0 || !isWord(text[at - 1]))
        return true;
    for (qsizetype start = std::max<qsizetype>(0, at - 12); start < at; ++start)
        if (const Unit unit = unitAt(text, start); unit.length > 1 && start + unit.length == at)
            return !isWord(unit.c);
    return false;
}

// Reports join their parts with "____name:".
bool beginsReportPart(QStringView text, qsizetype at)
{
    if (!text.mid(at).startsWith(u"____"))
        return false;
    qsizetype end = at + 4;
    while (end < text.size() && text[end].isLetter())
        ++end;
    return end > at + 4 && end < text.size() && text[end] == u':';
}

bool isQuote(QChar c) { return c == u'"' || c == u'\''; }

// From where to where the value of a name that ends at `at` goes; nothing when no value follows.
std::pair<qsizetype, qsizetype> valueAfter(QStringView text, qsizetype at)
{
    const auto skipSpace = [&] {
        for (Unit space; (space = unitAt(text, at)).c.isSpace();)
            at += space.length;
    };
    Unit unit = unitAt(text, at);
    const bool quoted = unit.length && isQuote(unit.c);
    if (quoted) {
        at += unit.length;
        skipSpace();
        unit = unitAt(text, at);
    }
    if (unit.c != (quoted ? u':' : u'='))
        return {at, at};
    const int depth = unit.depth;
    at += unit.length;
    if (quoted)
        skipSpace();
    const Unit opening = unitAt(text, at);
    const bool isText = quoted && opening.length && isQuote(opening.c);
    if (isText)
        at += opening.length;
    const qsizetype start = at;
    for (; (unit = unitAt(text, at)).length; at += unit.length) {
        if (isText) {
            if (unit.c == opening.c && unit.length <= opening.length)
                break;
        } else if (unit.depth <= depth
                   && (unit.c == u'&' || unit.c == u'#' || unit.c == u'<' || unit.c == u'>' || unit.c.isSpace() || isQuote(unit.c)
                       || (quoted && (unit.c == u',' || unit.c == u'}')) || beginsReportPart(text, at)
                       || (unit.c == u'@' && (at + 1 == text.size() || text[at + 1].isSpace())))) {
            break;
        }
    }
    return {start, at};
}

QString withoutNamedTickets(const QString &text)
{
    static const QString name = QStringLiteral("ticket");
    QString blanked;
    qsizetype copied = 0;
    for (qsizetype at = 0; (at = text.indexOf(name, at, Qt::CaseInsensitive)) >= 0;) {
        const bool named = beginsName(text, at);
        at += name.size();
        if (!named)
            continue;
        const auto [start, end] = valueAfter(text, at);
        blanked += QStringView(text).mid(copied, start - copied);
        at = copied = end;
    }
    return copied ? blanked.append(QStringView(text).mid(copied)) : text;
}

// Where `value` ends when it stands at `at`, however its characters are spelt; -1 when it doesn't.
qsizetype endOfValue(QStringView text, qsizetype at, QStringView value)
{
    for (const QChar c : value) {
        const Unit unit = unitAt(text, at);
        if (!unit.length || unit.c != c)
            return -1;
        at += unit.length;
    }
    return at;
}

QString withoutValue(QString text, const QString &value)
{
    text.remove(value);
    const QString bytes = QString::fromLatin1(value.toUtf8());  // as percent escapes spell it
    QString blanked;
    qsizetype copied = 0;
    for (qsizetype at = 0; at < text.size();) {
        const qsizetype end = endOfValue(text, at, bytes);
        if (end < 0) {
            at += unitAt(text, at).length;
            continue;
        }
        blanked += QStringView(text).mid(copied, at - copied);
        at = copied = end;
    }
    return copied ? blanked.append(QStringView(text).mid(copied)) : text;
}

// Those of former users, too: their requests may still fail. Never destroyed, since threads may outlast `main`.
struct SecretTickets
{
    static SecretTickets &known()
    {
        static SecretTickets *const one = new SecretTickets;
        return *one;
    }
    QStringList copy()
    {
        const std::lock_guard guard(lock);
        return tickets;
    }
    std::mutex lock;
    QStringList tickets;
};
}

void keepTicketSecret(const QString &ticket)
{
    // A few characters can't be told from ordinary text, and the word itself stands for an empty review ticket.
    if (ticket.size() < 6 || ticket == u"ticket")
        return;
    SecretTickets &known = SecretTickets::known();
    const std::lock_guard guard(known.lock);
    if (!known.tickets.contains(ticket))
        known.tickets << ticket;
}

QString withoutTicket(const QString &text)
{
    QString blanked = text;
    for (const QString &ticket : SecretTickets::known().copy())
        blanked = withoutValue(blanked, ticket);
    return withoutNamedTickets(blanked);
}
