/*
 * Fetches an HLS playlist, follows a master playlist to its best variant, and can then write a
 * shorter playlist that begins near a given second. The constructor starts the fetch; its answer
 * fills m_lines and m_base, and m_fetched is emptied as it is called, which is what isFetching()
 * goes by. from() changes nothing and reads those stored lines, so it may be called for one seek
 * after another. Until a playlist with segments has come it returns none.
 */
#include "PlaylistRest.h"

static QByteArray valueOfTag(const QByteArray &line) { return line.mid(line.indexOf(':') + 1); }

// What isn't of the web leads nowhere.
static QUrl wholeAddress(const QUrl &base, const QByteArray &address)
{
    const QUrl url = PlaylistRest::client.urlFromText(QString::fromUtf8(address), base);
    return url.isValid() && (url.scheme() == u"http" || url.scheme() == u"https") ? url : QUrl(QStringLiteral("about:blank"));
}

// The one that the player takes: that of the highest bandwidth.
static QByteArray bestVariant(const QByteArrayList &lines)
{
    QByteArray best;
    qint64 highest = -1, bandwidth = -1;
    for (const QByteArray &line : lines) {
        // No variant is chosen then: the master's own lines stay in m_lines, and from() finds no
        // segment in them.
        if (line.startsWith("#EXT-X-MEDIA:") && line.contains("TYPE=AUDIO") && line.contains("URI="))
            return {};
        // The comma put in front lets BANDWIDTH be found as the first attribute too, and keeps
        // AVERAGE-BANDWIDTH from matching: "AVERAGE-BANDWIDTH=900,BANDWIDTH=1200" gives 1200.
        if (line.startsWith("#EXT-X-STREAM-INF:"))
            bandwidth = QString::fromLatin1(',' + valueOfTag(line)).section(u",BANDWIDTH="_qs, 1).section(u',', 0, 0).toLongLong();
        // In a plain media playlist bandwidth stays -1, so no address wins and the result is
        // empty. Among equals the first wins.
        if (!line.startsWith('#') && bandwidth > highest) {
            highest = bandwidth;
            best = line;
        }
    }
    return best;
}

PlaylistRest::PlaylistRest(const QUrl &playlist, std::function<void()> fetched) : m_fetched(std::move(fetched)) { fetch(playlist, true); }

void PlaylistRest::fetch(const QUrl &url, bool mayBeMaster)
{
    m_transfer = client.fetch(url, [=, this](const QUrl &from, QByteArray text) {
        m_base = from;
        m_lines.clear();
        for (const QByteArray &line : text.replace('\r', '\n').split('\n'))
            if (!line.trimmed().isEmpty())
                m_lines << line.trimmed();
        if (const QByteArray variant = bestVariant(m_lines); mayBeMaster && !variant.isEmpty())
            return fetch(wholeAddress(m_base, variant), false);
        // Emptied before the call, so that isFetching() is already false for whoever is called.
        std::exchange(m_fetched, nullptr)();
    });
}

// Keys and the fragments' header hold for what follows them, so they stay.
static QByteArray withWholeUri(QByteArray tag, const QUrl &base)
{
    // In #EXT-X-MAP:URI="a.mp4" name is 11, from 16 and size 5. A missing closing quote makes size
    // negative, and the tag stays as it is.
    const qsizetype name = tag.indexOf("URI=\""), from = name + 5, size = tag.indexOf('"', from) - from;
    return name < 0 || size < 0 ? tag : tag.replace(from, size, PlaylistRest::client.addressToSend(wholeAddress(base, tag.mid(from, size))));
}

std::optional<PlaylistRest::Cut> PlaylistRest::from(double seconds) const
{
    QByteArray head = "#EXTM3U\n", segments, tags;
    QByteArray key, header, headersKey;                 // the last ones, as they came
    bool isKeyTold = true;
    int count = 0;
    quint64 number = 0, nextByte = 0;                   // a key may need the one, a range the other
    double start = 0, length = -1;
    for (const QByteArray &line : m_lines) {
        if (line.startsWith("#EXT-X-TARGETDURATION:")) {
            head += line + '\n';
        } else if (line.startsWith("#EXT-X-MEDIA-SEQUENCE:")) {
            number = valueOfTag(line).toULongLong();
        } else if (line.startsWith("#EXT-X-KEY:")) {
            key = line + '\n';
            isKeyTold = false;
        } else if (line.startsWith("#EXT-X-MAP:")) {
            header = line + '\n';
            // The header needs the key that held when it came, though another may hold by the
            // first segment kept.
            headersKey = key;
            isKeyTold = false;
        } else if (line.startsWith("#EXTINF:")) {
            length = valueOfTag(line).split(',').first().toDouble();
            tags += line + '\n';
        } else if (line.startsWith("#EXT-X-BYTERANGE:")) {
            const QByteArrayList range = valueOfTag(line).split('@');
            // A range without an offset goes on where the last one ended: after 500@1000, a bare
            // 300 becomes 300@1500. Skipped segments count too, so the offset is always written
            // out.
            const quint64 size = range[0].toULongLong(), offset = range.size() > 1 ? range[1].toULongLong() : nextByte;
            tags += "#EXT-X-BYTERANGE:" + QByteArray::number(size) + '@' + QByteArray::number(offset) + '\n';
            nextByte = offset + size;
        } else if (!line.startsWith('#') && length >= 0) {
            // With segments of 10 seconds and 12 wanted, the first is skipped (10 <= 12) and the
            // second kept (20 > 12), so start is 10.
            if (segments.isEmpty() && start + length <= seconds) {
                start += length;
                ++number;
            } else {
                if (!std::exchange(isKeyTold, true))
                    for (const QByteArray &tag : {std::exchange(headersKey, {}), std::exchange(header, {}), key})
                        segments += withWholeUri(tag, m_base);
                segments += tags + client.addressToSend(wholeAddress(m_base, line)) + '\n';
                ++count;
            }
            tags.clear();
            length = -1;
        }
        if (segments.size() > 6'000'000 || count > 20'000)      // FFmpeg's time for it grows with both, and can't be cut short
            return std::nullopt;
    }
    if (segments.isEmpty())
        return std::nullopt;
    return Cut{head + "#EXT-X-MEDIA-SEQUENCE:" + QByteArray::number(number) + '\n' + segments + "#EXT-X-ENDLIST\n", start};
}
