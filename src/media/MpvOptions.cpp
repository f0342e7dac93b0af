#include "MpvOptions.h"

Mpv::Options optionsOfEveryPlayer()
{
    return {
        // Nothing of the user's own mpv, and nothing on the screen but the film.
        {"config", "no"}, {"load-scripts", "no"}, {"load-auto-profiles", "no"}, {"load-osd-console", "no"},
        {"load-stats-overlay", "no"}, {"ytdl", "no"}, {"osc", "no"}, {"osd-level", "0"}, {"input-builtin-bindings", "no"},
        {"resume-playback", "no"}, {"autoload-files", "no"}, {"sid", "no"},

        {"pause", "yes"}, {"keep-open", "yes"}, {"keep-open-pause", "no"}, {"hr-seek", "yes"},
        {"cache", "yes"}, {"cache-secs", "30"}, {"demuxer-readahead-secs", "0"},
        {"demuxer-max-back-bytes", "24MiB"}, {"demuxer-donate-buffer", "no"},      // a long film would gather 200 MB to go back in
        {"network-timeout", "2000"},                    // the players have their own; this is about the most it takes

        {"vo", "libmpv"}, {"profile", "sw-fast"}, {"sws-allow-zimg", "no"}, {"keepaspect", "no"},
        {"video-rotate", "no"},                         // turning a picture aborts the software renderer
        {"vd-lavc-o", "thread_type=slice"},             // several pictures at once would hold back the first
        {"vd-lavc-threads", "2"},                       // few films have slices for more, and starting them takes its time

        // PipeWire answers as PulseAudio, too. The other drivers only complain where they find no server.
        {"ao", "pulse,alsa"}, {"audio-fallback-to-null", "yes"}, {"audio-client-name", "Zoderi"}, {"title", "Zoderi"},

        {"demuxer-lavf-analyzeduration", "1"},          // seconds; by itself it reads on for five before the first picture
        {"demuxer", "lavf"},                            // no other kind of playlist
    };
}

// Either a file, or what the local server has: the only place that its playlists lead to. Its scripts are our own.
Mpv::Options optionsToPlay(const QByteArray &address)
{
    const bool isFile = address.startsWith('/'), isScript = address.endsWith(".ffconcat");
    const QByteArray protocols = isFile ? "file" : "http,tcp,crypto", script = isScript ? ",concat],safe=0" : "]";
    return {
        {"access-references", isFile ? "no" : "yes"},
        {"stream-lavf-o", "protocol_whitelist=[" + protocols + ']'},
        {"demuxer-lavf-probe-info", isScript ? "nostreams" : "auto"},          // it would swallow the first pictures
        {"demuxer-lavf-o", "protocol_whitelist=[" + protocols + "],format_whitelist=[hls,mov,mpegts,flv,matroska,aac,mp3,ac3,eac3,webvtt" + script
                           // One part after the other: the server fetches ahead. A live playlist that stops growing is waited for.
                           + ",http_multiple=0,http_persistent=0,max_reload=1000000,m3u8_hold_counters=1000000"},
        {"http-proxy", "none"},                         // whatever isn't an address, in place of the environment's
    };
}
