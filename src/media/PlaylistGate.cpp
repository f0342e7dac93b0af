/*
 * Swaps a reader's io_open for a check of scheme and host, which sets http_proxy for that host and
 * then calls the replaced callback, kept in one atomic for all readers.
 */
#include "PlaylistGate.h"
#include "MpvOptions.h"
#include <atomic>
extern "C" {
#include <libavformat/avformat.h>
}

static std::atomic<decltype(AVFormatContext::io_open)> playersOpen;     // the same for all

static int openIfOfTheWeb(AVFormatContext *reader, AVIOContext **stream, const char *address, int flags, AVDictionary **options)
{
    const char *plain = address + (std::string_view(address).starts_with("crypto+") ? 7 : 0);
    char scheme[16], host[1024];                        // as FFmpeg itself will read them
    av_url_split(scheme, sizeof scheme, nullptr, 0, host, sizeof host, nullptr, nullptr, 0, plain);
    // Without options there is nowhere to put the proxy, so that is refused too.
    if (!options || (qstrcmp(scheme, "http") != 0 && qstrcmp(scheme, "https") != 0))
        return AVERROR_PROTOCOL_NOT_FOUND;
    av_dict_set(options, "http_proxy", proxyFor(QString::fromLatin1(scheme), QString::fromUtf8(host)).constData(), 0);
    return playersOpen.load()(reader, stream, address, flags, options);
}

void putGateBefore(AVFormatContext &reader)
{
    // The log calls this at each opening; a second swap would store the gate as its own successor,
    // and it would call itself endlessly.
    if (reader.io_open != openIfOfTheWeb)
        playersOpen = std::exchange(reader.io_open, openIfOfTheWeb);
}
