#include "EvenPosition.h"
#include "MpvOptions.h"
#include "PlaylistLog.h"
#include "PlaylistRest.h"
#include "platform/MediaItem.h"
#include <QCoreApplication>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QPointer>
#include <QTimer>
#include <alsa/asoundlib.h>
#include <cmath>

// Films through libmpv. The application loads this library when it expects its first film.

namespace {

class MpvMediaItem : public MediaItem
{
public:
    MpvMediaItem(std::unique_ptr<Mpv> mpv, const QUrl &url, const QByteArray &address, Listener *listener);
    void play() override { setPlaying(true); }
    void pause() override { setPlaying(false); }
    void seek(double seconds) override;
    double currentTime() const override { return m_position.now(); }
    double duration() const override { return m_isLive ? 0 : m_wholeDuration.value_or(number("duration")); }
    double loadedTime() const override;
    void setVolume(double volume) override;
    void setPictureArea(const QSize &pixels) override;

private:
    // Opening and each seek end alike: the player starts anew, and is asked how things stand there.
    enum Phase { Fetching, LoadSent, LoadTaken, SeekSent, SeekTaken, Searching, Asking, InPlace, Ended, Failed };

    double number(const char *property) const { return m_facts.value(property).toDouble(); }
    bool flag(const char *property) const { return m_facts.value(property) == "yes"; }
    QJsonObject cache() const { return QJsonDocument::fromJson(m_facts.value("demuxer-cache-state")).object(); }
    bool isLoadedAt(double streamTime) const;
    void seekInStream(double streamTime);
    void openAnewAt(double seconds);
    void setPlaying(bool isPlaying);
    template<class C> void inNextTurn(C call);

    void hear(const mpv_event &event);
    void hearProperty(const mpv_event_property &property);
    void hearWarning(const QByteArray &text);
    void move();
    void askHowThingsStand();
    void arrive();
    void look();
    void mindSeamAhead();
    void reachEnd();
    void failToOpen(int error);
    void fail(Listener::Failure failure, const char *text);

    int rotation() const { return int(number("current-tracks/video/demux-rotation")) / 90 * 90; }
    void fitPicture();

    Listener *const m_listener;
    const QUrl m_url;
    const PlaylistLog m_log;
    const std::unique_ptr<Mpv> m_mpv;
    QHash<QByteArray, QByteArray> m_facts;              // the player's properties as last heard
    EvenPosition m_position;
    std::optional<PlaylistRest> m_rest;                 // of a playlist that can't be sought in
    std::optional<double> m_wholeDuration;              // once the stream is only such a rest,
    double m_streamStart = 0;                           // which begins at this second
    double m_silenceEnd = 0;                            // of the last gap in the sound
    QSize m_area;
    Phase m_phase = Searching;
    quint64 m_journey = 1;                              // counts seeks: replies to an earlier one change nothing
    bool m_isLoaded = false, m_isLive = false, m_isPlaying = false;
    bool m_isStalled = false;                           // as far as the listener knows
    bool m_isSeamAhead = false;
    bool m_showsPictures = false;                       // not those of the beginning, when it is to go on elsewhere
};

MpvMediaItem::MpvMediaItem(std::unique_ptr<Mpv> mpv, const QUrl &url, const QByteArray &address, Listener *listener)
    : m_listener(listener), m_url(url), m_log(address), m_mpv(std::move(mpv))
{
    m_mpv->onEvent = [this](const mpv_event &event) { hear(event); };
    m_mpv->onPicture = [this](const QImage &image) {
        if (m_phase != Failed && showPicture)
            showPicture({image, rotation()});
    };
    m_mpv->setOptions(optionsToPlay(url));
    for (const char *property : {"time-pos", "duration", "demuxer-cache-time", "demuxer-cache-state", "paused-for-cache",
                                 "eof-reached", "dwidth", "dheight"})
        m_mpv->observe(property);
    m_mpv->load(address);
}

template<class C>
void MpvMediaItem::inNextTurn(C call)
{
    QMetaObject::invokeMethod(this, [this, call, journey = m_journey] {
        if (journey == m_journey && m_phase != Failed)
            call();
    }, Qt::QueuedConnection);
}

// What the players ask

void MpvMediaItem::setPlaying(bool isPlaying)
{
    if (std::exchange(m_isPlaying, isPlaying) == isPlaying)
        return;
    m_mpv->set("pause", isPlaying ? "no" : "yes");
    m_isStalled = false;
    if (isPlaying) {
        m_position.restart();
        inNextTurn([this] { look(); });                 // it may still have nothing to play
    }
}

void MpvMediaItem::seek(double seconds)
{
    if (m_phase == Failed || !m_isLoaded)
        return;
    ++m_journey;
    m_isStalled = false;
    if (!m_wholeDuration && !flag("seekable"))
        return askHowThingsStand();
    m_position.jumpTo(seconds, m_streamStart);
    m_silenceEnd = 0;
    if (duration() > 0 && seconds > duration() - 0.5) { // there may be no picture any more to arrive at
        pause();
        m_phase = Ended;
        return inNextTurn([this] { m_listener->mediaDidEnd(); });
    }
    if (m_rest && m_rest->hasFailed())
        m_rest.reset();                                 // each seek tries anew
    if (m_log.hasSeams() || (m_log.hasFragments() && (m_phase != InPlace || !isLoadedAt(seconds - m_streamStart))))
        openAnewAt(seconds);
    else
        seekInStream(seconds - m_streamStart);
}

void MpvMediaItem::seekInStream(double streamTime)
{
    // In a playlist FFmpeg goes on to the next whole picture, which may be a segment away: so it is sent well before.
    const bool needsRunUp = m_facts.value("file-format") == "hls" && !isLoadedAt(streamTime);
    m_mpv->set("hr-seek-demuxer-offset", QByteArray::number(needsRunUp ? std::min(streamTime, 10.) : 0, 'f', 3));
    m_mpv->set("time-pos", QByteArray::number(streamTime, 'f', 3), m_journey);
    m_phase = SeekSent;
}

void MpvMediaItem::openAnewAt(double seconds)
{
    m_phase = Fetching;
    if (!m_rest)
        m_rest.emplace(m_url, [this] {
            if (m_phase == Fetching)
                openAnewAt(currentTime());
        });
    if (m_rest->isFetching())
        return;
    const auto rest = m_rest->from(seconds);
    if (!rest && seconds < m_streamStart)
        return inNextTurn([this] { fail(Listener::Broken, "The film could not be played on."); });
    if (!rest)
        return seekInStream(seconds - m_streamStart);
    m_wholeDuration = duration();
    m_streamStart = rest->start;
    // Fragments bear no seek at all: they go on from the segment's beginning.
    const double within = m_log.hasFragments() ? 0 : seconds - rest->start;
    m_position.jumpTo(rest->start + within, rest->start);
    m_mpv->set("hr-seek-demuxer-offset", QByteArray::number(within, 'f', 3));
    m_mpv->set("start", within > 0 ? QByteArray::number(within, 'f', 3) : "none");
    loadOwnPlaylist(*m_mpv, rest->text, m_journey);
    m_phase = LoadSent;
}

bool MpvMediaItem::isLoadedAt(double streamTime) const
{
    const QJsonArray ranges = cache()[u"seekable-ranges"].toArray();
    return std::any_of(ranges.begin(), ranges.end(), [=](const QJsonValue &range) {
        return range[u"start"].toDouble() <= streamTime && streamTime <= range[u"end"].toDouble();
    });
}

double MpvMediaItem::loadedTime() const
{
    if (m_url.isLocalFile())
        return duration();
    const double loaded = std::max(currentTime(), m_phase == InPlace ? m_position.of(number("demuxer-cache-time")) : 0);
    return duration() > 0 ? std::min(loaded, duration()) : loaded;
}

void MpvMediaItem::setVolume(double volume)
{
    m_mpv->set("volume", QByteArray::number(100 * std::cbrt(std::clamp(volume, 0., 1.))));      // its scale is cubic
}

void MpvMediaItem::setPictureArea(const QSize &pixels)
{
    m_area = pixels;
    fitPicture();
}

void MpvMediaItem::fitPicture()
{
    const QSize shape(int(number("dwidth")), int(number("dheight")));
    if (m_showsPictures && !shape.isEmpty())
        m_mpv->setPictureSize(shape.scaled(rotation() % 180 ? m_area.transposed() : m_area, Qt::KeepAspectRatio));
}

// What the player tells

void MpvMediaItem::hear(const mpv_event &event)
{
    if (m_phase == Failed)
        return;
    const bool isOfThisJourney = event.reply_userdata == m_journey;
    switch (event.event_id) {
    case MPV_EVENT_COMMAND_REPLY:
        if (isOfThisJourney && m_phase == LoadSent)
            m_phase = LoadTaken;
        break;
    case MPV_EVENT_START_FILE:
        if (m_phase == LoadTaken)
            m_phase = Searching;
        break;
    case MPV_EVENT_SET_PROPERTY_REPLY:
        if (isOfThisJourney && m_phase == SeekSent)
            m_phase = SeekTaken;
        break;
    case MPV_EVENT_SEEK:
        if (m_phase == SeekTaken)
            m_phase = Searching;
        break;
    case MPV_EVENT_PLAYBACK_RESTART:                    // also comes at a seam
        if (m_phase == Searching)
            askHowThingsStand();
        break;
    case MPV_EVENT_GET_PROPERTY_REPLY:
    case MPV_EVENT_PROPERTY_CHANGE:
        if (isOfThisJourney && m_phase == Asking)
            arrive();
        else
            hearProperty(*static_cast<mpv_event_property *>(event.data));
        break;
    case MPV_EVENT_END_FILE:                            // never at the end, where it stays open
        if (static_cast<mpv_event_end_file *>(event.data)->reason == MPV_END_FILE_REASON_STOP)
            break;                                      // it is opened anew
        if (m_isLoaded)
            fail(Listener::Broken, "The film could not be played on.");
        else
            failToOpen(static_cast<mpv_event_end_file *>(event.data)->error);
        break;
    case MPV_EVENT_LOG_MESSAGE:
        hearWarning(static_cast<mpv_event_log_message *>(event.data)->text);
        break;
    default:
        break;
    }
}

void MpvMediaItem::hearProperty(const mpv_event_property &property)
{
    const QByteArray name = property.name;
    const bool isKnown = property.format == MPV_FORMAT_STRING;
    m_facts[name] = isKnown ? *static_cast<char **>(property.data) : "";
    if (name == "dwidth" || name == "dheight") {
        fitPicture();
    } else if (name == "paused-for-cache" || name == "eof-reached") {
        look();
    } else if (name == "demuxer-cache-state") {
        mindSeamAhead();
    } else if (name == "time-pos" && isKnown && m_phase == InPlace) {
        if (m_position.of(number("time-pos")) > currentTime() + 1)
            inNextTurn([this] { move(); });             // warnings are heard last
        else
            move();
    }
}

void MpvMediaItem::hearWarning(const QByteArray &text)
{
    double from = 0, to = 0;
    if (std::sscanf(text.constData(), "Invalid audio PTS: %lf -> %lf", &from, &to) == 2 && to > from + 1)
        m_silenceEnd = m_position.of(to);
}

// A segment that came but holds no film is passed over in silence: sound and picture leap together where no seam is.
void MpvMediaItem::move()
{
    if (m_phase != InPlace || m_facts.value("time-pos").isEmpty())
        return;
    const double to = m_position.of(number("time-pos"));
    const bool isGap = to > currentTime() + 1 && currentTime() < m_silenceEnd - 1 && to > m_silenceEnd - 0.5;
    if (isGap && !m_isLive && !m_log.hasSeams() && m_facts.value("file-format") == "hls")
        return fail(Listener::Broken, "A part of the film is missing.");
    m_position.follow(number("time-pos"));
    if (m_isPlaying)
        m_listener->mediaDidMove();
}

void MpvMediaItem::askHowThingsStand()
{
    m_phase = Asking;
    if (!m_isLoaded || m_wholeDuration)
        for (const char *property : {"duration", "seekable", "file-format", "dwidth", "dheight", "current-tracks/video/demux-rotation"})
            m_mpv->ask(property);
    m_mpv->ask("eof-reached");
    m_mpv->ask("paused-for-cache");
    m_mpv->ask("pause", m_journey);                     // its reply says that the others are in
}

void MpvMediaItem::arrive()
{
    const QPointer alive(this);
    const quint64 journey = m_journey;
    m_phase = InPlace;
    m_position.restart();
    if (!std::exchange(m_isLoaded, true)) {
        // A file from a server that knows no ranges can't be sought either, but it has an end.
        m_isLive = !flag("seekable") && !m_facts.value("file-format").startsWith("mov");
        m_listener->mediaDidLoad();
    } else if (flag("eof-reached")) {
        return reachEnd();
    } else {
        m_listener->mediaDidSeek();
    }
    if (!alive || journey != m_journey)
        return;
    m_showsPictures = true;
    fitPicture();
    look();
}

void MpvMediaItem::look()
{
    if (m_phase != InPlace || !m_isPlaying)
        return;
    if (flag("eof-reached"))
        return reachEnd();
    const bool isStalled = flag("paused-for-cache");
    if (std::exchange(m_isStalled, isStalled) == isStalled)
        return;
    m_position.restart();
    isStalled ? m_listener->mediaDidStall() : m_listener->mediaDidResume();
}

// A stalled player waits for a second's worth by the stream's times. Behind a seam they are lower: it would wait on and on.
void MpvMediaItem::mindSeamAhead()
{
    const QJsonObject state = cache();
    const bool isAhead = state[u"fw-bytes"].toDouble() > 0 && !state[u"underrun"].toBool() && state[u"cache-duration"].toDouble() < 0.05;
    if (std::exchange(m_isSeamAhead, isAhead) != isAhead)
        m_mpv->set("cache-pause", isAhead ? "no" : "yes");
}

// To the player a host that died and half a file are an end like any other.
void MpvMediaItem::reachEnd()
{
    const double leeway = 1.5 + 0.5 * m_position.seams();           // a last picture lasts, and a seam costs a moment
    if (m_isLive || currentTime() < duration() - leeway)
        return fail(Listener::Broken, "The stream broke off before its end.");
    m_phase = Ended;
    m_listener->mediaDidEnd();
}

void MpvMediaItem::failToOpen(int error)
{
    if (error == MPV_ERROR_LOADING_FAILED || m_log.hasLostSegments())
        fail(Listener::NotFound, "The film could not be fetched.");
    else
        fail(Listener::NotPlayable, "This is not a film that can be played.");
}

void MpvMediaItem::fail(Listener::Failure failure, const char *text)
{
    pause();
    m_phase = Failed;
    const int code = failure == Listener::NotPlayable ? -11828 : -11800;
    m_listener->mediaDidFail(failure, {QStringLiteral("AVFoundationErrorDomain"), code, QString::fromLatin1(text), {}});
}

// Making a player is a tenth of the time to the first picture, so the next is made when this film is under way.
std::unique_ptr<Mpv> takePlayer()
{
    static QPointer<Mpv> spare;
    QTimer::singleShot(300, qApp, [] {
        if (!spare && (spare = Mpv::make(optionsOfEveryPlayer()).release()))
            spare->setParent(qApp);
    });
    if (!spare)
        return Mpv::make(optionsOfEveryPlayer());
    spare->setParent(nullptr);
    return std::unique_ptr<Mpv>(std::exchange(spare, nullptr));
}

void ignoreSoundComplaint(const char *, int, const char *, int, const char *, ...) {}

}

extern "C" Q_DECL_EXPORT void prepareMediaItems(PlaylistClient client)
{
    PlaylistRest::client = client;
    snd_lib_error_set_handler(ignoreSoundComplaint);    // pages of them, without a sound card
    PlaylistLog::watch();
}

extern "C" Q_DECL_EXPORT MediaItem *makeMediaItem(const QUrl &url, const QByteArray &address, MediaItem::Listener *listener)
{
    std::unique_ptr<Mpv> mpv = takePlayer();
    return mpv ? new MpvMediaItem(std::move(mpv), url, address, listener) : nullptr;
}
