#include "MpvOptions.h"
#include "platform/Loopback.h"

// Left alone, FFmpeg takes `http_proxy` for everything. It does heed `no_proxy`.
QByteArray proxyFor(const QString &scheme, const QString &host)
{
    const bool isSecure = scheme == u"https";
    if (!isLoopbackHost(host.toLower()))
        for (const char *name : {isSecure ? "https_proxy" : "http_proxy", isSecure ? "HTTPS_PROXY" : "", "all_proxy", "ALL_PROXY"})
            if (const QByteArray proxy = qgetenv(name); !proxy.isEmpty())
                return proxy.contains("://") ? proxy : "http://" + proxy;
    return "none";                                      // whatever isn't an address, in place of the environment's
}

static const QByteArray webProtocols = "http,https,tcp,tls,httpproxy,crypto";

static QByteArray readerOptions(const QByteArray &protocols)
{
    return "protocol_whitelist=[" + protocols + "],format_whitelist=[hls,mov,mpegts,flv,matroska,aac,mp3,ac3,eac3,webvtt]"
           // One segment after the other, so that the first that fails is known: see PlaylistLog.h.
           ",http_multiple=0,http_persistent=0,reconnect=1,reconnect_delay_max=0"
           // A live playlist that stops growing is waited for.
           ",max_reload=1000000,m3u8_hold_counters=1000000";
}

Mpv::Options optionsOfEveryPlayer()
{
    return {
        // Nothing of the user's own mpv, and nothing on the screen but the film.
        {"config", "no"}, {"load-scripts", "no"}, {"load-auto-profiles", "no"}, {"load-osd-console", "no"},
        {"load-stats-overlay", "no"}, {"ytdl", "no"}, {"osc", "no"}, {"osd-level", "0"}, {"input-builtin-bindings", "no"},
        {"resume-playback", "no"}, {"autoload-files", "no"}, {"sid", "no"},

        {"pause", "yes"}, {"keep-open", "yes"}, {"keep-open-pause", "no"}, {"hr-seek", "yes"},
        {"cache", "yes"}, {"cache-secs", "30"},
        {"network-timeout", "2000"},                    // the players have their own; this is about the most it takes

        {"vo", "libmpv"}, {"profile", "sw-fast"}, {"sws-allow-zimg", "no"}, {"keepaspect", "no"},
        {"video-rotate", "no"},                         // turning a picture aborts the software renderer
        {"vd-lavc-o", "thread_type=slice"},             // several pictures at once would hold back the first
        {"vd-lavc-threads", "2"},                       // few films have slices for more, and starting them takes its time

        // PipeWire answers as PulseAudio, too. The other drivers only complain where they find no server.
        {"ao", "pulse,alsa"}, {"audio-fallback-to-null", "yes"}, {"audio-client-name", "Zoderi"}, {"title", "Zoderi"},

        {"demuxer", "lavf"}, {"tls-verify", "yes"},     // no other kind of playlist
    };
}

// No playlist leads from the web to a file, or from a file to anywhere.
Mpv::Options optionsToPlay(const QUrl &url)
{
    const QByteArray protocols = url.isLocalFile() ? "file" : webProtocols;
    Mpv::Options options{
        {"access-references", url.isLocalFile() ? "no" : "yes"},
        {"stream-lavf-o", "protocol_whitelist=[" + protocols + ']'},
        {"demuxer-lavf-o", readerOptions(protocols)},
        {"http-proxy", proxyFor(url.scheme(), url.host())},
    };
    if (const QByteArray authorities = qgetenv("SSL_CERT_FILE"); !authorities.isEmpty())
        options.emplaceBack("tls-ca-file", authorities);
    return options;
}

void loadOwnPlaylist(Mpv &mpv, const QByteArray &text, quint64 tag)
{
    mpv.set("demuxer-lavf-o", readerOptions(webProtocols + ",data"));
    // FFmpeg reads through this address for each segment, as far as a "#": without one, for seconds in a long film.
    mpv.load("av://hls:data:text/plain;#;base64," + text.toBase64(), tag);
}
