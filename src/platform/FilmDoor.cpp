#include "platform/FilmDoor.h"
#include "platform/FilmTracks.h"
#include "platform/Supply.h"
#include "platform/LocalServer.h"
#include "platform/RunLoop.h"
#include <QUuid>
#include <array>

namespace {

using LocalServer::Answer;
using SupplyPtr = std::shared_ptr<Supply>;
using PatiencePtr = std::shared_ptr<Patience>;
using PlaylistPtr = std::shared_ptr<const Playlist>;

constexpr double endless = std::numeric_limits<double>::infinity();
const QByteArray filmName = "film.m3u8";                // FFmpeg takes no other name for a playlist's
const QByteArray scriptName = "film.ffconcat";
constexpr qint64 mostKept = 16 * 1024 * 1024;           // of a segment

Answer textAnswer(const QByteArray &text)
{
    return {200, "application/vnd.apple.mpegurl", text.size(), true, [text](qint64 from) { return text.mid(from); }};
}

Answer partAnswer(const SupplyPtr &supply, qint64 from)
{
    if (!supply->begin(from))
        return {};
    return {200, supply->head().header("Content-Type"), supply->size(), supply->hasRanges(), [supply](qint64 next) { return supply->read(next); }};
}

// What the player's connections are answered from, each on a thread of its own.
//
// The film is OPENING/film.m3u8, whatever it is, and a part of it OPENING/NAME. Where the sound is a playlist of its own,
// its parts are in OPENING/sound/.
//
// Where the times of a playlist begin anew FFmpeg loses its way, and it can't be sent to the first picture of any. So once
// one is known, it is opened again as OPENING/film.ffconcat: a script that has a playlist OPENING/NUMBER/film.m3u8 for each
// stretch between its seams. Their times go on evenly, from 0. It can't be sought in, so a player reads on to its place.
// To FFmpeg all of them have the tracks of the first, so it ends for now before one with others.
class Film : public std::enable_shared_from_this<Film>
{
    template<class C> auto locked(C call) const
    {
        const std::lock_guard guard(m_lock);
        return call();
    }

public:
    explicit Film(const Url &url) : m_addresses{url} {}

    double open(double from, FilmSource::Need need, double end = endless);         // returns where it begins
    void close();
    Answer answer(const QByteArray &path, qint64 from);

    int opening() const { return locked([this] { return m_opening; }); }
    PatiencePtr patience() const { return locked([this] { return m_patience; }); }
    PlaylistPtr playlist(size_t index = 0) const { return locked([=, this] { return m_playlists[index]; }); }

    double end() const { return locked([this] { return m_end; }); }

    FilmSource *source = nullptr;                       // the main thread's

private:
    template<class C> Call ifStillOpen(int opening, C call);          // on the main thread
    void openAgain(FilmSource::Need need, double end);
    PatiencePtr newPatience(int opening, FilmSource::Need need);
    void fetchAhead(const PatiencePtr &patience, const QByteArray &name, const Playlist::Part &part, Supply::Kind kind);
    SupplyPtr takeAhead(const QByteArray &name);
    Answer kept(const QByteArray &name, Answer answer);

    Answer look(const PatiencePtr &patience, qint64 from);
    double seamIn(const Playlist &known, double seam) const;       // sound that comes apart has its own a moment before or after
    double startIn(const Playlist &known) const;        // of this opening
    double start() const;                               // the first of them: sound that comes apart may begin before its picture
    QList<double> stretches() const;                    // where they begin
    Answer script() const;
    Answer playlistAnswer(const PatiencePtr &patience, size_t index, int stretch);
    static Answer bothPlaylists();
    Answer partNamed(const QByteArray &name, size_t index, int stretch, const PatiencePtr &patience, qint64 from);
    void keepWhatFollows(const PatiencePtr &patience);
    bool hasOtherTracks(const PatiencePtr &patience, Supply &supply, size_t index, int stretch);
    PlaylistPtr keep(const PatiencePtr &patience, size_t index, const QByteArray &text, const Url &base);

    mutable std::mutex m_lock;
    enum { Unknown, File, List } m_kind = Unknown;
    qint64 m_size = -1;                                 // of a file
    std::array<Url, 2> m_addresses;                     // of the film or its picture, and of sound that comes apart
    std::array<PlaylistPtr, 2> m_playlists;
    int m_opening = 0;
    double m_from = 0, m_end = endless;
    int m_stretch = -1;                                 // whose playlist was last asked for
    std::array<QByteArray, 2> m_tracks;                 // of the first stretch
    std::array<int, 2> m_told;                          // the stretch that last told its tracks
    PatiencePtr m_patience;                             // of this opening
    std::pair<QByteArray, SupplyPtr> m_ahead;           // begun before the player asks for it
    struct { QByteArray name, bytes; qint64 size = -1; } m_segment;     // the last one given: a seek may lead back into it
};

template<class C>
Call Film::ifStillOpen(int opening, C call)
{
    return [film = weak_from_this(), opening, call] {
        if (const auto self = film.lock(); self && self->source && self->opening() == opening)
            call(*self);
    };
}

void Film::openAgain(FilmSource::Need need, double end)
{
    open(m_from, need, end);
    const auto tell = source->onNewAddress;             // a copy: the film may go
    tell();
}

PatiencePtr Film::newPatience(int opening, FilmSource::Need need)
{
    return std::make_shared<Patience>(m_from, need, [film = weak_from_this(), opening, need](double place, bool isBehindSome) {
        const auto self = film.lock();
        if (self && isBehindSome)
            onMainThread(self->ifStillOpen(opening, [=](Film &film) { film.openAgain(need, place); }));
        else if (self)
            onMainThread(self->ifStillOpen(opening, [=](Film &film) {
                if (place > 0)
                    film.locked([&] { film.m_end = place; });
                const auto tell = film.source->onLoss;
                tell();
            }));
    });
}

double Film::open(double from, FilmSource::Need need, double end)
{
    close();
    const PlaylistPtr picture = playlist();
    const PatiencePtr patience = locked([&] {
        m_from = from;
        m_end = end;
        m_stretch = -1;
        m_tracks = {};
        m_told = {-1, -1};
        return m_patience = newPatience(m_opening, need);
    });
    if (!picture) {
        fetchAhead(patience, filmName, {m_addresses[0]}, Supply::Anything);
        return 0;
    }
    const QByteArray name = picture->firstNameFrom(from);
    if (const auto part = picture->part(name))
        fetchAhead(patience, name, *part, Supply::Segment);
    return start();
}

// A player that is just going may still ask, and gets nothing.
void Film::close()
{
    const auto [patience, ahead] = locked([this] {
        ++m_opening;
        return std::pair(std::exchange(m_patience, nullptr), std::exchange(m_ahead, {}));
    });
    if (patience)
        patience->end();
}

void Film::fetchAhead(const PatiencePtr &patience, const QByteArray &name, const Playlist::Part &part, Supply::Kind kind)
{
    const auto [size, here] = locked([&] {
        const bool isHere = name == m_segment.name && !m_segment.bytes.isEmpty();
        return isHere ? std::pair(m_segment.size, m_segment.bytes.chopped(1)) : std::pair(m_size, QByteArray());    // some must come
    });
    const SupplyPtr supply = Supply::make(patience, part, kind, 0, size, here);
    locked([&] { m_ahead = {name, supply}; });
}

Answer Film::kept(const QByteArray &name, Answer answer)
{
    locked([&] { m_segment = {name, {}, answer.size}; });
    answer.read = [film = shared_from_this(), name, read = answer.read](qint64 from) {
        const QByteArray bytes = read(from);
        film->locked([&] {
            if (name == film->m_segment.name && from == film->m_segment.bytes.size() && from < mostKept)
                film->m_segment.bytes += bytes;
        });
        return bytes;
    };
    return answer;
}

SupplyPtr Film::takeAhead(const QByteArray &name)
{
    return locked([&] { return m_ahead.first == name ? std::exchange(m_ahead, {}).second : nullptr; });
}

Answer Film::answer(const QByteArray &path, qint64 from)
{
    const QByteArrayList names = path.split('/');
    const auto [isPresent, patience, kind, size, hasSound] = locked([&] {
        return std::tuple(names[0] == QByteArray::number(m_opening), m_patience, m_kind, m_size, !m_addresses[1].isEmpty());
    });
    if (!isPresent || !patience || names.size() < 2)
        return {};
    const size_t index = names.contains("sound");
    bool isStretch = false;
    const int number = names[1].toInt(&isStretch), stretch = isStretch ? number : -1;
    if (isStretch && (!playlist() || number >= stretches().size()))
        return {};
    if (names.last() == scriptName)
        return script();
    if (names.last() != filmName)
        return partNamed(names.last(), index, stretch, patience, from);
    if (kind == Unknown)
        return look(patience, from);
    if (kind == List) {
        const bool isOne = index || !hasSound || names.contains("picture");
        return isOne ? playlistAnswer(patience, index, stretch) : bothPlaylists();
    }
    SupplyPtr supply = takeAhead(filmName);
    if (!supply) {
        patience->endAll();                             // the player reads a file at one place at a time
        supply = Supply::make(patience, {m_addresses[0]}, Supply::Anything, from, size);
    }
    return partAnswer(supply, from);
}

// What is it? Of a master playlist one picture and its sound are left.
Answer Film::look(const PatiencePtr &patience, qint64 from)
{
    const SupplyPtr supply = takeAhead(filmName);
    if (!supply || !supply->begin(0))
        return {};
    if (!supply->beginning().startsWith("#EXTM3U")) {
        locked([&] {
            m_kind = File;
            m_size = supply->size();
        });
        return partAnswer(supply, from);
    }
    const auto text = supply->readAll(Playlist::mostBytes);
    if (!text)
        return {};
    const Url base = supply->head().url;
    const Playlist::Choice choice = Playlist::choice(*text, base);
    locked([&] {
        m_kind = List;
        if (!choice.picture.isEmpty())
            m_addresses = {choice.picture, choice.sound};
    });
    if (!choice.sound.isEmpty())
        return bothPlaylists();
    if (!choice.picture.isEmpty())
        return playlistAnswer(patience, 0, -1);
    const PlaylistPtr known = keep(patience, 0, *text, base);
    return known ? textAnswer(known->text(0, endless)) : Answer();
}

Answer Film::bothPlaylists()
{
    return textAnswer("#EXTM3U\n#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID=\"a\",NAME=\"a\",DEFAULT=YES,URI=\"sound/" + filmName
                      + "\"\n#EXT-X-STREAM-INF:BANDWIDTH=1,AUDIO=\"a\"\npicture/" + filmName + '\n');
}

double Film::seamIn(const Playlist &known, double seam) const
{
    const PlaylistPtr picture = playlist();
    const bool hasAll = known.seams().size() == picture->seams().size();
    return hasAll ? known.seams().value(picture->seams().indexOf(seam), seam) : seam;
}

double Film::startIn(const Playlist &known) const
{
    const double from = locked([this] { return m_from; });
    const PlaylistPtr picture = playlist();
    const auto behind = std::upper_bound(picture->seams().begin(), picture->seams().end(), from);
    return std::max(known.startAt(from), behind == picture->seams().begin() ? 0 : seamIn(known, *std::prev(behind)));
}

double Film::start() const
{
    const PlaylistPtr picture = playlist(), sound = playlist(1);
    return std::min(startIn(*picture), startIn(sound ? *sound : *picture));
}

QList<double> Film::stretches() const
{
    const PlaylistPtr picture = playlist();
    const auto [from, end] = locked([this] { return std::pair(m_from, m_end); });
    QList<double> starts{picture->startAt(from)};
    for (const double seam : picture->seams())
        if (seam > starts.first() && seam < end)
            starts << seam;
    return starts;
}

// The player's own options don't reach these playlists.
Answer Film::script() const
{
    QByteArray text = "ffconcat version 1.0\n";
    const QList<double> starts = stretches();
    for (qsizetype i = 0; i < starts.size(); ++i) {
        text += "file " + QByteArray::number(i) + '/' + filmName
              + "\noption http_proxy none\noption http_multiple 0\noption http_persistent 0\noption live_start_index 0\noption analyzeduration 1000000\n";
        if (i == 0 && starts.size() > 1 && playlist(1))         // FFmpeg counts from its picture
            text += "duration " + QByteArray::number(starts[1] - start(), 'f', 3) + '\n';
    }
    return textAnswer(text);
}

Answer Film::playlistAnswer(const PatiencePtr &patience, size_t index, int stretch)
{
    PlaylistPtr known = playlist(index);
    if (!known || known->isLive()) {
        const SupplyPtr supply = Supply::make(patience, {locked([&] { return m_addresses[index]; })}, Supply::PlaylistText);
        const auto text = supply->begin(0) ? supply->readAll(Playlist::mostBytes) : std::nullopt;
        if (!text)
            return {};
        known = keep(patience, index, *text, supply->head().url);
        if (!known)
            return {};
    }
    const auto [from, end] = locked([this] { return std::pair(m_from, m_end); });
    if (stretch < 0)
        return textAnswer(known->text(known->startAt(from), end));
    // FFmpeg lets a stretch last as long as its playlist tells, or leaves a gap. So it hears that this is all of it when it
    // asks again, as for a live one, and the next begins where the pictures and the sound of this one end. Of a live one it
    // would leave out the beginning of sound that comes apart.
    const QList<double> starts = stretches();
    const bool isLast = stretch + 1 >= starts.size();
    const bool isAll = locked([&] { return isLast || !m_addresses[1].isEmpty() || std::exchange(m_stretch, stretch) == stretch; });
    return textAnswer(known->text(stretch > 0 ? seamIn(*known, starts.value(stretch)) : startIn(*known),
                                  isLast ? end : seamIn(*known, starts[stretch + 1]), isAll));
}

// None: it is opened again for the player.
PlaylistPtr Film::keep(const PatiencePtr &patience, size_t index, const QByteArray &text, const Url &base)
{
    const auto known = std::make_shared<const Playlist>(text, base);
    const bool isFirst = locked([&] { return !std::exchange(m_playlists[index], known); });
    if (index > 0 || known->isLive())
        return known;
    if (isFirst && !known->seams().isEmpty()) {
        // The player must know before it gets no answer.
        onMainThreadAndWait(ifStillOpen(opening(), [](Film &film) { film.openAgain(FilmSource::ToOpen, endless); }));
        return nullptr;
    }
    if (const QByteArray name = known->firstNameFrom(0); known->part(name))
        fetchAhead(patience, name, *known->part(name), Supply::Segment);
    return known;
}

Answer Film::partNamed(const QByteArray &name, size_t index, int stretch, const PatiencePtr &patience, qint64 from)
{
    SupplyPtr supply = index == 0 ? takeAhead(name) : nullptr;
    const PlaylistPtr known = playlist(index);
    const auto part = known ? known->part(name) : std::nullopt;
    const bool isSegment = part && index == 0 && name.endsWith(".ts");
    if (!supply && part)
        supply = Supply::make(patience, *part, name.endsWith(".ts") ? Supply::Segment : Supply::KeyOrHeader, from);
    if (!supply)
        return {};
    if (from == 0 && hasOtherTracks(patience, *supply, index, stretch)) {
        supply.reset();                                 // or it would take half of a slow link
        keepWhatFollows(patience);
        return {};
    }
    const Answer answer = partAnswer(supply, from);
    return isSegment && answer.read && !known->isLive() ? kept(name, answer) : answer;
}

// The player still has something to show before it. It is opened again there when that is over.
void Film::keepWhatFollows(const PatiencePtr &patience)
{
    const PlaylistPtr picture = playlist();
    const QByteArray name = picture->firstNameFrom(end());
    const Answer answer = kept(name, partAnswer(Supply::make(patience, *picture->part(name), Supply::Segment), 0));
    for (qint64 at = 0, size = 1; answer.read && size > 0 && at < mostKept; at += size)
        size = answer.read(at).size();
}

bool Film::hasOtherTracks(const PatiencePtr &patience, Supply &supply, size_t index, int stretch)
{
    const QByteArray tracks = stretch >= 0 ? tracksIn(supply.peek(4096)) : QByteArray();
    if (tracks.isEmpty())                               // it doesn't say
        return false;
    const QList<double> starts = stretches();
    return locked([&] {
        if (m_patience != patience || std::exchange(m_told[index], stretch) == stretch)       // opened again meanwhile, or known
            return false;
        if (stretch == 0)
            m_tracks[index] = tracks;
        if (m_tracks[index].isEmpty() || m_tracks[index] == tracks)
            return false;
        m_end = std::min(m_end, starts.value(stretch, m_end));
        return true;
    });
}

class FilmDoor : public FilmSource
{
public:
    explicit FilmDoor(const Url &url)
        : m_film(std::make_shared<Film>(url)),
          m_folder(LocalServer::open(QUuid::createUuid().toByteArray(QUuid::Id128),
                                     [film = m_film](const QByteArray &path, qint64 from) { return film->answer(path, from); }))
    {
        m_film->source = this;
        m_film->open(0, ToOpen);
    }
    ~FilmDoor() override
    {
        m_film->source = nullptr;
        m_film->close();
    }
    bool isOpen() const { return bool(m_folder); }
    void setNeed(Need need) override { m_film->patience()->setNeed(need); }
    QByteArray address() const override
    {
        return m_folder->url.toEncoded() + QByteArray::number(m_film->opening()) + '/' + (isScript() ? scriptName : filmName);
    }
    double openFrom(double seconds) override { return m_film->open(seconds, ToGoOn); }
    double end() const override { return m_film->end(); }
    bool isPlaylist() const override { return bool(m_film->playlist()); }
    double duration() const override { return isPlaylist() && !m_film->playlist()->isLive() ? m_film->playlist()->duration() : 0; }
    bool hasSeams() const override { return isPlaylist() && !isScript() && !m_film->playlist()->seams().isEmpty(); }
    bool isLosing() const override { return m_film->patience()->isTried(); }
    double leeway() const override { return isPlaylist() ? double(m_film->playlist()->size()) : 0; }

private:
    bool isScript() const { return m_film->opening() > 1 && duration() > 0; }      // what it is isn't known before

    const std::shared_ptr<Film> m_film;
    const std::shared_ptr<const LocalServer::Folder> m_folder;
};

}

std::unique_ptr<FilmSource> openFilmDoor(const Url &url)
{
    auto door = std::make_unique<FilmDoor>(url);
    return door->isOpen() ? std::move(door) : nullptr;
}
