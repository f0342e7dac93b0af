#include "EvenPosition.h"
#include "MpvOptions.h"
#include "platform/FilmSource.h"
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
    MpvMediaItem(std::unique_ptr<Mpv> mpv, const QByteArray &address, std::unique_ptr<FilmSource> source, Listener *listener);
    void play() override { setPlaying(true); }
    void pause() override { setPlaying(false); }
    void seek(double seconds) override;
    double currentTime() const override { return m_position.now(); }
    double duration() const override { return m_duration; }
    double loadedTime() const override;
    void setVolume(double volume) override;
    void setPictureArea(const QSize &pixels) override;

private:
    // Opening and each seek end alike: the player starts anew, and is asked how things stand there.
    enum Phase { LoadSent, LoadTaken, SeekSent, SeekTaken, Searching, Asking, InPlace, Ended, Failed };

    double number(const char *property) const { return m_facts.value(property).toDouble(); }
    bool flag(const char *property) const { return m_facts.value(property) == "yes"; }
    QJsonObject cache() const { return QJsonDocument::fromJson(m_facts.value("demuxer-cache-state")).object(); }
    bool isLoadedAt(double streamTime) const;
    void seekInStream(double streamTime);
    void openAnewAt(double seconds);
    void load();
    void setNeed(FilmSource::Need need);
    void setPlaying(bool isPlaying);
    template<class C> void inNextTurn(C call);

    void hear(const mpv_event &event);
    void hearProperty(const mpv_event_property &property);
    bool isBeforeItsStart() const;
    void askHowThingsStand();
    void arrive();
    void look();
    void watch();
    void reachEnd();
    void failToOpen(int error);
    void fail(Listener::Failure failure, const char *text);

    int rotation() const { return int(number("current-tracks/video/demux-rotation")) / 90 * 90; }
    void showPictures();
    void fitPicture();

    Listener *const m_listener;
    const std::unique_ptr<FilmSource> m_source;         // none: the film is on this machine
    const std::unique_ptr<Mpv> m_mpv;                   // ends before what it reads
    QHash<QByteArray, QByteArray> m_facts;              // the player's properties as last heard
    EvenPosition m_position;
    double m_duration = 0;
    double m_streamStart = 0;                           // the film's second: the stream may be only its rest
    QSize m_area;
    Phase m_phase = Searching;
    quint64 m_journey = 1;                              // counts seeks: replies to an earlier one change nothing
    bool m_isLoaded = false, m_isLive = false, m_canSeek = false, m_isPlaying = false;
    bool m_isStalled = false;                           // as far as the listener knows
    int m_wait = 1;                                     // seconds that are to be here before it goes on after the next stall
    bool m_standsStill = false, m_hasMetSeams = false;
    double m_watchedTime = -1;
    QTimer m_watch;
    bool m_showsPictures = false;                       // not those of the beginning, when it is to go on elsewhere
};

MpvMediaItem::MpvMediaItem(std::unique_ptr<Mpv> mpv, const QByteArray &address, std::unique_ptr<FilmSource> source, Listener *listener)
    : m_listener(listener), m_source(std::move(source)), m_mpv(std::move(mpv))
{
    if (m_source) {
        m_source->onLoss = [this] {
            m_isLoaded ? fail(Listener::Broken, "A part of the film is missing.")
                       : fail(Listener::NotFound, "The film could not be fetched.");
        };
        m_source->onNewAddress = [this] { load(); };
    }
    m_mpv->onEvent = [this](const mpv_event &event) { hear(event); };
    m_mpv->onPicture = [this](const QImage &image) {
        const bool isOfBefore = m_phase <= SeekTaken;   // the window, still drawing it, would be late for the one that is sought
        if (!isOfBefore && m_phase != Failed && showPicture)
            showPicture({image, rotation()});
    };
    m_mpv->setOptions(optionsToPlay(address));
    for (const char *property : {"time-pos", "duration", "demuxer-cache-time", "demuxer-cache-state", "paused-for-cache",
                                 "eof-reached", "dwidth", "dheight", "current-ao"})
        m_mpv->observe(property);
    connect(&m_watch, &QTimer::timeout, this, &MpvMediaItem::watch);
    m_watch.start(700);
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
    if (!m_canSeek)
        return askHowThingsStand();
    m_position.jumpTo(seconds, m_streamStart);
    if (duration() > 0 && seconds > duration() - 0.5) { // there may be no picture any more to arrive at
        pause();
        m_phase = Ended;
        return inNextTurn([this] { m_listener->mediaDidEnd(); });
    }
    setNeed(FilmSource::ToGoOn);
    // In a playlist FFmpeg would go on with the next whole picture, and it waits for what is lost.
    const bool isLoaded = m_phase > LoadTaken && isLoadedAt(seconds - m_streamStart);
    if (m_source && !isLoaded && (m_source->isPlaylist() || m_source->isLosing()))
        openAnewAt(seconds);
    else
        seekInStream(seconds - m_streamStart);
}

void MpvMediaItem::setNeed(FilmSource::Need need)
{
    if (m_source)
        m_source->setNeed(need);
}

void MpvMediaItem::seekInStream(double streamTime)
{
    m_mpv->set("time-pos", QByteArray::number(streamTime, 'f', 3), m_journey);
    m_phase = SeekSent;
}

void MpvMediaItem::openAnewAt(double seconds)
{
    m_streamStart = m_source->openFrom(seconds);
    m_position.jumpTo(seconds, m_streamStart);
    m_mpv->set("start", seconds > m_streamStart ? QByteArray::number(seconds - m_streamStart, 'f', 3) : "none");
    load();
}

void MpvMediaItem::load()
{
    const QByteArray address = m_source->address();
    for (const auto &[name, value] : optionsToPlay(address))
        m_mpv->set(name, value);
    m_mpv->load(address, m_journey);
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
    if (!m_source)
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
        if (m_phase == LoadTaken) {
            m_phase = Searching;
            m_facts.remove("demuxer-cache-state");
        }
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
            return arrive();
        hearProperty(*static_cast<mpv_event_property *>(event.data));
        break;
    case MPV_EVENT_END_FILE:                            // never at the end, where it stays open
        if (m_phase <= LoadTaken)
            break;                                      // it is opened anew
        if (m_isLoaded)
            fail(Listener::Broken, "The film could not be played on.");
        else
            failToOpen(static_cast<mpv_event_end_file *>(event.data)->error);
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
    } else if (name == "current-ao" && !isKnown && m_isLoaded) {        // its server has gone, and may come back
        QTimer::singleShot(3000, this, [this] {
            if (m_facts["current-ao"] == "null")
                m_mpv->openSoundAnew();                 // the picture stands meanwhile
        });
    } else if (isKnown && m_phase == InPlace && name == (isBeforeItsStart() ? "audio-pts" : "time-pos")) {
        m_position.follow(number(name));
        const QPointer alive(this);
        if (std::exchange(m_standsStill, false))
            look();
        if (alive && m_isPlaying)
            m_listener->mediaDidMove();
    }
}

// Behind a seam the times may be lower than the stream's first. Since mpv 0.40 they are 0 then; only the sound's go on.
bool MpvMediaItem::isBeforeItsStart() const { return m_hasMetSeams && number("time-pos") == 0; }

void MpvMediaItem::askHowThingsStand()
{
    m_phase = Asking;
    if (!m_isLoaded)
        for (const char *property : {"duration", "seekable", "file-format", "dwidth", "dheight", "current-tracks/video/demux-rotation"})
            m_mpv->ask(property);
    m_mpv->ask("eof-reached");
    m_mpv->ask("paused-for-cache");
    m_mpv->ask("time-pos");
    m_mpv->ask("pause", m_journey);                     // its reply says that the others are in
}

void MpvMediaItem::arrive()
{
    const QPointer alive(this);
    const quint64 journey = m_journey;
    m_phase = InPlace;
    m_standsStill = false;
    m_position.restart();
    setNeed(FilmSource::Nothing);
    if (m_isLoaded) {
        if (!flag("eof-reached"))                       // else nothing was left to land at: a damaged film hasn't been watched
            m_position.landAt(number("time-pos"));
        showPictures();
    }
    if (!std::exchange(m_isLoaded, true)) {
        // A file from a server that knows no ranges can't be sought either, but it has an end.
        m_canSeek = flag("seekable");
        m_isLive = !m_canSeek && !m_facts.value("file-format").startsWith("mov");
        if (m_isLive)
            m_mpv->set("demuxer-max-back-bytes", "0");  // nobody can go back in it, and it may run for hours
        m_duration = m_isLive ? 0 : m_source && m_source->duration() > 0 ? m_source->duration() : number("duration");
        m_listener->mediaDidLoad();
    } else if (flag("eof-reached")) {
        return reachEnd();
    } else {
        m_listener->mediaDidSeek();
    }
    if (!alive || journey != m_journey)
        return;
    showPictures();
    look();
}

void MpvMediaItem::showPictures()
{
    m_showsPictures = true;
    fitPicture();
}

void MpvMediaItem::look()
{
    if (m_phase != InPlace || !m_isPlaying)
        return;
    if (flag("eof-reached"))
        return reachEnd();
    const bool isStalled = flag("paused-for-cache") || m_standsStill;
    if (std::exchange(m_isStalled, isStalled) == isStalled)
        return;
    m_position.restart();
    setNeed(isStalled ? FilmSource::ToGoOn : FilmSource::Nothing);
    if (isStalled && !m_isLive) {                       // on a line that is a little too slow, fewer and longer waits
        m_mpv->set("cache-pause-wait", QByteArray::number(m_wait));
        m_wait = std::min(2 * m_wait, 4);               // of a much slower one, more would take until the time-out
    }
    isStalled ? m_listener->mediaDidStall() : m_listener->mediaDidResume();
}

// Now and then, for what isn't told.
void MpvMediaItem::watch()
{
    const bool standsStill = std::exchange(m_watchedTime, currentTime()) == currentTime();
    if (m_phase != InPlace)
        return;
    // A stalled player waits for a second's worth by the stream's times. Behind a seam they are lower: it would wait on and on.
    // That of a live stream is soon out of its playlist, but not out of the player.
    if (!m_hasMetSeams && m_source && m_source->hasSeams()) {
        m_hasMetSeams = true;
        m_mpv->observe("audio-pts");
    }
    if (m_hasMetSeams) {
        m_mpv->set("cache-pause", "no");
        m_standsStill = standsStill && m_isPlaying;
        look();
    }
}

// To the player half a file is an end like any other.
void MpvMediaItem::reachEnd()
{
    const double leeway = 1.5 + (m_source ? m_source->leeway() : 0);            // a last picture lasts
    const bool isWhole = m_isLive ? m_source && m_source->duration() > 0 : currentTime() >= duration() - leeway;
    if (!isWhole)
        return fail(Listener::Broken, "The stream broke off before its end.");
    m_phase = Ended;
    m_listener->mediaDidEnd();
}

void MpvMediaItem::failToOpen(int error)
{
    if (error == MPV_ERROR_LOADING_FAILED)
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

extern "C" Q_DECL_EXPORT MediaItem *makeMediaItem(const QByteArray &address, FilmSource *source, MediaItem::Listener *listener)
{
    [[maybe_unused]] static const int set = snd_lib_error_set_handler(ignoreSoundComplaint);   // pages of them, without a sound card
    // The oldest player keeps the log of FFmpeg from the terminal until it goes. This one never does, nor plays.
    [[maybe_unused]] static mpv_handle *volatile const oldest = mpv_create();
    std::unique_ptr<FilmSource> film(source);
    std::unique_ptr<Mpv> mpv = takePlayer();
    return mpv ? new MpvMediaItem(std::move(mpv), address, std::move(film), listener) : nullptr;
}
