#include "PlaylistLog.h"
#include "PlaylistGate.h"
#include <QList>
#include <algorithm>
#include <mpv/client.h>
#include <mutex>
extern "C" {
#include <libavformat/avformat.h>
}

static std::mutex watchersLock;
static QList<PlaylistLog *> watchers;

void PlaylistLog::watch()
{
    // The oldest player takes the log and resets it when it goes. This one never goes, nor plays.
    [[maybe_unused]] static mpv_handle *volatile const oldest = mpv_create();
    av_log_set_callback(readLog);
}

PlaylistLog::PlaylistLog(const QByteArray &playlist) : m_playlist(playlist)
{
    const std::lock_guard guard(watchersLock);
    watchers << this;
}

PlaylistLog::~PlaylistLog()
{
    const std::lock_guard guard(watchersLock);
    watchers.removeOne(this);
}

static bool tellsOfALoss(std::string_view message)
{
    static constexpr std::string_view beginnings[] = {
        "Failed to open segment", "Failed to reload playlist", "Unable to open key file", "Unable to read key file",
        "Failed to reconnect"};
    return std::ranges::any_of(beginnings, [&](std::string_view beginning) { return message.starts_with(beginning); });
}

// A server may hang up on a film that pauses. Nothing is lost when the rest of the segment comes on a new connection.
static bool isCutAfter(std::string_view message, va_list values, bool wasCut)
{
    if (wasCut && message.starts_with("http_code=%d"))
        return va_arg(values, int) != 206;
    return wasCut || message.starts_with("Stream ends prematurely") || message.starts_with("Will reconnect");
}

static bool tellsOfASeam(std::string_view message, va_list values)
{
    return message.starts_with("Skip ('%s')") && qstrcmp(va_arg(values, const char *), "#EXT-X-DISCONTINUITY") == 0;
}

// On the thread that reads the stream, which reads no other. A connection tells of its own loss; the playlist's reader
// speaks next, before it asks for the following segment.
void PlaylistLog::readLog(void *source, int level, const char *format, va_list values)
{
    thread_local bool isLost = false, isCut = false;
    isCut = isCutAfter(format, values, isCut);
    isLost = isLost || (level <= AV_LOG_WARNING && tellsOfALoss(format));
    if (!source || *static_cast<const AVClass **>(source) != avformat_get_class())
        return;
    auto *reader = static_cast<AVFormatContext *>(source);
    if (!reader->iformat || qstrcmp(reader->iformat->name, "hls") != 0)
        return;
    if (std::string_view(format).starts_with("Opening '"))
        putGateBefore(*reader);
    isLost = isLost || isCut;
    if (isLost)
        reader->interrupt_callback.callback = [](void *) { return 1; };
    const bool isSeam = tellsOfASeam(format, values);
    const bool isFragment = std::string_view(format).starts_with("Downloading an initialization section");
    const std::lock_guard guard(watchersLock);
    for (PlaylistLog *watcher : std::as_const(watchers)) {
        if (watcher->m_playlist != reader->url)
            continue;
        watcher->m_hasLostSegments = watcher->m_hasLostSegments || isLost;
        watcher->m_hasSeams = watcher->m_hasSeams || isSeam;
        watcher->m_hasFragments = watcher->m_hasFragments || isFragment;
    }
}
