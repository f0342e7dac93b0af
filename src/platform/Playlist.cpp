#include "platform/Playlist.h"
#include "platform/Url.h"
#include <QCryptographicHash>
#include <QRegularExpression>
#include <algorithm>

static QByteArrayList linesOf(const QByteArray &text)
{
    QByteArrayList lines;
    for (const QByteArray &line : QByteArray(text).replace('\r', '\n').split('\n'))
        if (const QByteArray trimmed = line.trimmed(); !trimmed.isEmpty())
            lines << trimmed;
    return lines;
}

static QByteArray valueOf(const QByteArray &tag) { return tag.mid(tag.indexOf(':') + 1); }

// Of the tag's NAME=VALUE pairs.
static QByteArray attribute(const QByteArray &tag, const char *name)
{
    static const QRegularExpression form(QStringLiteral("[:,]\\s*([A-Z0-9-]+)=(?:\"([^\"]*)\"|([^,]*))"));
    for (auto pairs = form.globalMatch(QString::fromUtf8(tag)); pairs.hasNext();)
        if (const QRegularExpressionMatch pair = pairs.next(); pair.captured(1) == QLatin1String(name))
            return (pair.captured(2) + pair.captured(3)).toUtf8();
    return {};
}

static Url wholeAddress(const QByteArray &address, const Url &base) { return urlFromText(QString::fromUtf8(address), base); }

Playlist::Choice Playlist::choice(const QByteArray &text, const Url &base)
{
    const QByteArrayList lines = linesOf(text);
    Choice chosen;
    QByteArray sounds, stream;
    qint64 highest = -1;
    for (const QByteArray &line : lines) {
        if (line.startsWith("#EXT-X-STREAM-INF:")) {
            stream = line;
        } else if (!line.startsWith('#') && !stream.isEmpty()) {
            if (const qint64 bandwidth = attribute(stream, "BANDWIDTH").toLongLong(); bandwidth > highest) {
                highest = bandwidth;
                chosen.picture = wholeAddress(line, base);
                sounds = attribute(stream, "AUDIO");
            }
            stream.clear();
        }
    }
    for (const QByteArray &line : lines) {
        if (sounds.isEmpty() || !line.startsWith("#EXT-X-MEDIA:") || attribute(line, "GROUP-ID") != sounds)
            continue;
        const QByteArray address = attribute(line, "URI");
        if (address.isEmpty())
            continue;
        if (chosen.sound.isEmpty() || attribute(line, "DEFAULT") == "YES")
            chosen.sound = wholeAddress(address, base);
    }
    return chosen;
}

Playlist::Playlist(const QByteArray &text, const Url &base) : m_base(base)
{
    Segment next;
    bool hasLength = false;
    qint64 nextByte = 0;
    for (const QByteArray &line : linesOf(text)) {
        if (line.startsWith("#EXT-X-TARGETDURATION:")) {
            m_head += "#EXT-X-TARGETDURATION:" + QByteArray::number(std::max(2, valueOf(line).toInt())) + '\n';
        } else if (line.startsWith("#EXT-X-PLAYLIST-TYPE:")) {
            m_head += line + '\n';
        } else if (line.startsWith("#EXT-X-MEDIA-SEQUENCE:")) {
            m_firstNumber = valueOf(line).toULongLong();
        } else if (line == "#EXT-X-ENDLIST") {
            m_isLive = false;
        } else if (line == "#EXT-X-DISCONTINUITY") {
            next.isSeam = true;
        } else if (line.startsWith("#EXT-X-KEY:")) {
            next.key = addTag(line, -1);
        } else if (line.startsWith("#EXT-X-MAP:")) {
            next.header = addTag(line, next.key);
        } else if (line.startsWith("#EXTINF:")) {
            next.length = std::clamp(valueOf(line).split(',').first().toDouble(), 0., 1e6);
            hasLength = true;
        } else if (line.startsWith("#EXT-X-BYTERANGE:")) {
            const QByteArrayList range = valueOf(line).split('@');
            next.address.size = range[0].toLongLong();
            next.address.first = range.size() > 1 ? range[1].toLongLong() : nextByte;
            nextByte = next.address.first + next.address.size;
        } else if (!line.startsWith('#') && hasLength) {
            next.address.text = line;
            next.start = m_duration;
            if (next.isSeam && (m_seams.isEmpty() || m_seams.last() < m_duration))
                m_seams << m_duration;
            m_duration += next.length;
            m_segments << next;
            next.isSeam = false;
            next.address = {};
            hasLength = false;
        }
    }
}

// The name stays the same wherever the playlist is cut and however often it is read anew.
qsizetype Playlist::addTag(const QByteArray &line, qsizetype key)
{
    QByteArray tag = line.first(line.indexOf(':') + 1);
    const auto isPlain = [](char c) { return std::isalnum(uchar(c)) || c == '-'; };     // others could end it, and name an address
    for (const char *name : {"METHOD", "IV"})
        if (const QByteArray value = attribute(line, name); !value.isEmpty() && std::all_of(value.begin(), value.end(), isPlain))
            tag += name + ('=' + value) + ',';
    if (const QByteArray address = attribute(line, "URI"); !address.isEmpty()) {
        const QByteArray range = attribute(line, "BYTERANGE");
        const QByteArray name = QCryptographicHash::hash(address + ' ' + range, QCryptographicHash::Md5).toHex() + ".mp4";
        if (!m_others.contains(name))
            m_others.insert(name, {address, range.split('@').value(1).toLongLong(), range.isEmpty() ? -1 : range.split('@')[0].toLongLong()});
        tag += "URI=\"" + name + '"';
    }
    m_tags << Tag{tag + '\n', key};
    return m_tags.size() - 1;
}

qsizetype Playlist::indexAt(double seconds) const
{
    const auto behind = std::upper_bound(m_segments.begin(), m_segments.end(), seconds,
                                         [](double time, const Segment &segment) { return time < segment.start; });
    return std::max<qsizetype>(0, behind - m_segments.begin() - 1);
}

double Playlist::startAt(double seconds) const { return m_segments.isEmpty() ? 0 : m_segments[indexAt(seconds)].start; }

QByteArray Playlist::firstNameFrom(double seconds) const { return nameOf(m_firstNumber + quint64(indexAt(seconds))); }

// Sound that comes apart is cut where its picture is, or nearly so. FFmpeg looks for more of a live one after the time that
// its last part takes, and then after half the target duration: never within a second.
QByteArray Playlist::text(double from, double end, bool isAll) const
{
    const auto middle = [this](qsizetype i) { return m_segments[i].start + m_segments[i].length / 2; };
    qsizetype first = 0;
    while (first < m_segments.size() && middle(first) < from)
        ++first;
    QByteArray text = "#EXTM3U\n#EXT-X-VERSION:7\n" + m_head + "#EXT-X-MEDIA-SEQUENCE:" + QByteArray::number(m_firstNumber + quint64(first)) + '\n';
    qsizetype key = -1, header = -1;                    // the last ones told
    const auto tell = [&](qsizetype tag, qsizetype &told) {
        if (tag >= 0 && tag != std::exchange(told, tag))
            text += m_tags[tag].text;
    };
    for (qsizetype i = first; i < m_segments.size() && middle(i) < end; ++i) {
        const Segment &segment = m_segments[i];
        if (segment.isSeam && i > first)
            text += "#EXT-X-DISCONTINUITY\n";
        if (segment.header >= 0 && segment.header != header)
            tell(m_tags[segment.header].key, key);
        tell(segment.header, header);
        tell(segment.key, key);
        const double length = !isAll ? 0.001 : m_isLive ? std::max(1., segment.length) : segment.length;
        text += "#EXTINF:" + QByteArray::number(length, 'f', 3) + ",\n" + nameOf(m_firstNumber + quint64(i)) + '\n';
    }
    return m_isLive || !isAll ? text : text + "#EXT-X-ENDLIST\n";
}

std::optional<Playlist::Part> Playlist::part(const QByteArray &name) const
{
    const quint64 index = name.split('.').first().toULongLong() - m_firstNumber;
    const bool isSegment = index < quint64(m_segments.size()) && name == nameOf(m_firstNumber + index);
    const Address address = isSegment ? m_segments[qsizetype(index)].address : m_others.value(name);
    if (address.text.isEmpty())
        return std::nullopt;
    return Part{wholeAddress(address.text, m_base), address.first, address.size};
}
