/*
 * Tells from its first bytes what tracks a stretch has. Transport stream packets are walked up to
 * the table of tracks, which gives "sound" or "silence"; anything else gives the timescales of its
 * MP4 headers, run together.
 */
#include "platform/FilmTracks.h"

static QByteArray timescales(const QByteArray &header)
{
    QByteArray all;
    for (qsizetype at = header.indexOf("mdhd"); at >= 0; at = header.indexOf("mdhd", at + 4))
        all += header.mid(at + (header.mid(at + 4, 1) == "\1" ? 24 : 16), 4);          // behind two dates, long or short
    return all;
}

QByteArray tracksIn(const QByteArray &beginning)
{
    constexpr qsizetype size = 188;                     // of a packet
    for (qsizetype at = 0; at + size <= beginning.size() && beginning[at] == 'G'; at += size) {
        const auto byte = [&](qsizetype i) { return i < size ? uchar(beginning[at + i]) : 0; };
        const auto length = [&](qsizetype i) { return (byte(i) & 15) << 8 | byte(i + 1); };
        // Past the adaptation field, if there is one, then past the pointer before the table. A
        // place outside the packet reads as 0, which is not the table's mark.
        qsizetype i = byte(3) & 0x20 ? 5 + byte(4) : 4;
        i += 1 + byte(i);
        if (!(byte(1) & 0x40) || byte(i) != 2)          // the table of the tracks
            continue;
        // The length counts from i + 3 and takes in a checksum of 4 bytes: i + 3 + length - 4.
        const qsizetype end = std::min(size, i + length(i + 1) - 1);
        for (i += 12 + length(i + 10); i < end; i += 5 + length(i + 3))
            if (QByteArrayView("\x03\x04\x0f\x11\x81\x87").contains(char(byte(i))))
                return "sound";
        return "silence";
    }
    const QByteArray all = timescales(beginning);
    return all.isEmpty() && beginning.size() >= size ? "sound" : all;          // it may be locked; less is a key
}
