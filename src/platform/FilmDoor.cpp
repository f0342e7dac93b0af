#include "platform/FilmDoor.h"
#include "platform/Supply.h"
#include "platform/LocalServer.h"
#include "platform/RunLoop.h"
#include <QUuid>
#include <array>

namespace {

using LocalServer::Answer;
using SupplyPtr = std::shared_ptr<Supply>;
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

// How a film is open for its player. A seek that leaves what is loaded opens it anew.
struct Opening
{
    const int number;
    const double from;
    const std::shared_ptr<Patience> patience;

    // Under the film's lock
    std::pair<QByteArray, SupplyPtr> ahead;             // begun before the player asks for it
    int stretch = -1;                                   // whose playlist was last asked for
};
using OpeningPtr = std::shared_ptr<Opening>;

// What the player's connections are answered from, each on a thread of its own.
//
// The film is OPENING/film.m3u8, whatever it is, and a part of it OPENING/NAME. Where the sound is a playlist of its own,
// its parts are in OPENING/sound/.
//
// Where the times of a playlist begin anew FFmpeg loses its way, and it can't be sent to the first picture of any. So once
// one is known, it is opened again as OPENING/film.ffconcat: a script that has a playlist OPENING/NUMBER/film.m3u8 for each
// stretch between its seams. Their times go on evenly, from 0. It can't be sought in, so a player reads on to its place.
class Film : public std::enable_shared_from_this<Film>
{
    template<class C> auto locked(C call) const
    {
        const std::lock_guard guard(m_lock);
        return call();
    }

public:
    explicit Film(const Url &url) : m_addresses{url} {}

    double open(double from, FilmSource::Need need);    // returns where it begins
    void close();
    Answer answer(const QByteArray &path, qint64 from);

    OpeningPtr opening() const { return locked([this] { return m_opening; }); }
    PlaylistPtr playlist(size_t index = 0) const { return locked([=, this] { return m_playlists[index]; }); }

    FilmSource *source = nullptr;                       // the main thread's

private:
    template<class C> Call ifStillOpen(int number, C call);           // on the main thread
    void fetchAhead(const OpeningPtr &opening, const QByteArray &name, const Playlist::Part &part, Supply::Kind kind);
    SupplyPtr takeAhead(const OpeningPtr &opening, const QByteArray &name);
    Answer kept(const QByteArray &name, Answer answer);

    Answer look(const OpeningPtr &opening, qint64 from);
    Answer fileAnswer(const OpeningPtr &opening, qint64 from);
    double seamIn(const Playlist &known, double seam) const;       // sound that comes apart has its own a moment before or after
    double startIn(const Playlist &known, double from) const;
    double start(double from) const;                    // the first of them: sound that comes apart may begin before its picture
    QList<double> stretches(double from) const;         // where they begin
    Answer script(double from) const;
    Answer playlistAnswer(const OpeningPtr &opening, size_t index, int stretch);
    static Answer bothPlaylists();
    Answer partNamed(const QByteArray &name, size_t index, const OpeningPtr &opening, qint64 from);
    PlaylistPtr keep(const OpeningPtr &opening, size_t index, const QByteArray &text, const Url &base);

    mutable std::mutex m_lock;
    enum { Unknown, File, List } m_kind = Unknown;
    qint64 m_size = -1;                                 // of a file
    std::array<Url, 2> m_addresses;                     // of the film or its picture, and of sound that comes apart
    std::array<PlaylistPtr, 2> m_playlists;
    int m_openings = 0;
    OpeningPtr m_opening;                               // none: it is closed
    struct { QByteArray name, bytes; qint64 size = -1; } m_segment;     // the last one given: a seek may lead back into it
};

template<class C>
Call Film::ifStillOpen(int number, C call)
{
    return [film = weak_from_this(), number, call] {
        const auto self = film.lock();
        const OpeningPtr opening = self ? self->opening() : nullptr;
        if (opening && opening->number == number)
            call(*self);
    };
}

double Film::open(double from, FilmSource::Need need)
{
    close();
    const int number = ++m_openings;
    const Call tellLoss = ifStillOpen(number, [](const Film &film) {
        const auto tell = film.source->onLoss;          // a copy: the film may go
        tell();
    });
    const auto patience = std::make_shared<Patience>(need, [tellLoss] { onMainThread(tellLoss); });
    const OpeningPtr opening(new Opening{number, from, patience, {}});
    locked([&] { m_opening = opening; });
    const PlaylistPtr picture = playlist();
    if (!picture) {
        fetchAhead(opening, filmName, {m_addresses[0]}, Supply::Anything);
        return 0;
    }
    const QByteArray name = picture->firstNameFrom(from);
    if (const auto part = picture->part(name))
        fetchAhead(opening, name, *part, Supply::Segment);
    return start(from);
}

// A player that is just going may still ask, and gets nothing.
void Film::close()
{
    if (const OpeningPtr last = locked([this] { return std::exchange(m_opening, nullptr); }))
        last->patience->end();
}

void Film::fetchAhead(const OpeningPtr &opening, const QByteArray &name, const Playlist::Part &part, Supply::Kind kind)
{
    const auto [size, here] = locked([&] {
        const bool isHere = name == m_segment.name && !m_segment.bytes.isEmpty();
        return isHere ? std::pair(m_segment.size, m_segment.bytes.chopped(1)) : std::pair(m_size, QByteArray());    // some must come
    });
    const SupplyPtr supply = Supply::make(opening->patience, part, kind, 0, size, here);
    locked([&] { opening->ahead = {name, supply}; });
}

SupplyPtr Film::takeAhead(const OpeningPtr &opening, const QByteArray &name)
{
    return locked([&] { return opening->ahead.first == name ? std::exchange(opening->ahead, {}).second : nullptr; });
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

Answer Film::answer(const QByteArray &path, qint64 from)
{
    const QByteArrayList names = path.split('/');
    const auto [opening, kind, hasSound] = locked([this] { return std::tuple(m_opening, m_kind, !m_addresses[1].isEmpty()); });
    if (!opening || names[0] != QByteArray::number(opening->number) || names.size() < 2)
        return {};
    const size_t index = names.contains("sound");
    if (names.last() == scriptName)
        return script(opening->from);
    if (names.last() != filmName)
        return partNamed(names.last(), index, opening, from);
    if (kind == Unknown)
        return look(opening, from);
    if (kind == File)
        return fileAnswer(opening, from);
    bool isStretch = false;
    const int stretch = names[1].toInt(&isStretch);
    return index || !hasSound || names.contains("picture") ? playlistAnswer(opening, index, isStretch ? stretch : -1) : bothPlaylists();
}

// What is it? Of a master playlist one picture and its sound are left.
Answer Film::look(const OpeningPtr &opening, qint64 from)
{
    const SupplyPtr supply = takeAhead(opening, filmName);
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
        return playlistAnswer(opening, 0, -1);
    const PlaylistPtr known = keep(opening, 0, *text, base);
    return known ? textAnswer(known->text(0, endless)) : Answer();
}

Answer Film::fileAnswer(const OpeningPtr &opening, qint64 from)
{
    SupplyPtr supply = takeAhead(opening, filmName);
    if (!supply) {
        opening->patience->endAll();                    // the player reads a file at one place at a time
        supply = Supply::make(opening->patience, {m_addresses[0]}, Supply::Anything, from, locked([this] { return m_size; }));
    }
    return partAnswer(supply, from);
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

double Film::startIn(const Playlist &known, double from) const
{
    const PlaylistPtr picture = playlist();
    const auto behind = std::upper_bound(picture->seams().begin(), picture->seams().end(), from);
    return std::max(known.startAt(from), behind == picture->seams().begin() ? 0 : seamIn(known, *std::prev(behind)));
}

double Film::start(double from) const
{
    const PlaylistPtr picture = playlist(), sound = playlist(1);
    return std::min(startIn(*picture, from), startIn(sound ? *sound : *picture, from));
}

QList<double> Film::stretches(double from) const
{
    const PlaylistPtr picture = playlist();
    if (!picture)
        return {};
    QList<double> starts{picture->startAt(from)};
    for (const double seam : picture->seams())
        if (seam > starts.first())
            starts << seam;
    return starts;
}

// The player's own options don't reach these playlists.
Answer Film::script(double from) const
{
    QByteArray text = "ffconcat version 1.0\n";
    const QList<double> starts = stretches(from);
    for (qsizetype i = 0; i < starts.size(); ++i) {
        text += "file " + QByteArray::number(i) + '/' + filmName
              + "\noption http_proxy none\noption http_multiple 0\noption http_persistent 0\noption live_start_index 0\noption analyzeduration 1000000\n";
        if (i == 0 && starts.size() > 1 && playlist(1))         // FFmpeg counts from its picture
            text += "duration " + QByteArray::number(starts[1] - start(from), 'f', 3) + '\n';
    }
    return textAnswer(text);
}

Answer Film::playlistAnswer(const OpeningPtr &opening, size_t index, int stretch)
{
    PlaylistPtr known = playlist(index);
    if (!known || known->isLive()) {
        const SupplyPtr supply = Supply::make(opening->patience, {locked([&] { return m_addresses[index]; })}, Supply::PlaylistText);
        const auto text = supply->begin(0) ? supply->readAll(Playlist::mostBytes) : std::nullopt;
        if (!text)
            return {};
        known = keep(opening, index, *text, supply->head().url);
        if (!known)
            return {};
    }
    if (stretch < 0)
        return textAnswer(known->text(known->startAt(opening->from), endless));
    const QList<double> starts = stretches(opening->from);
    if (stretch >= starts.size())
        return {};
    // FFmpeg lets a stretch last as long as its playlist tells, or leaves a gap. So it hears that this is all of it when it
    // asks again, as for a live one, and the next begins where the pictures and the sound of this one end. Of a live one it
    // would leave out the beginning of sound that comes apart.
    const bool isLast = stretch + 1 == starts.size();
    const bool isAll = locked([&] { return isLast || !m_addresses[1].isEmpty() || std::exchange(opening->stretch, stretch) == stretch; });
    return textAnswer(known->text(stretch > 0 ? seamIn(*known, starts[stretch]) : startIn(*known, opening->from),
                                  isLast ? endless : seamIn(*known, starts[stretch + 1]), isAll));
}

// None: it is opened again for the player.
PlaylistPtr Film::keep(const OpeningPtr &opening, size_t index, const QByteArray &text, const Url &base)
{
    const auto known = std::make_shared<const Playlist>(text, base);
    const bool isFirst = locked([&] { return !std::exchange(m_playlists[index], known); });
    if (index > 0 || known->isLive())
        return known;
    if (isFirst && !known->seams().isEmpty()) {
        // The player must know before it gets no answer.
        onMainThreadAndWait(ifStillOpen(opening->number, [](Film &film) {
            film.open(0, FilmSource::ToOpen);
            const auto tell = film.source->onNewAddress;
            tell();
        }));
        return nullptr;
    }
    if (const QByteArray name = known->firstNameFrom(0); known->part(name))
        fetchAhead(opening, name, *known->part(name), Supply::Segment);
    return known;
}

Answer Film::partNamed(const QByteArray &name, size_t index, const OpeningPtr &opening, qint64 from)
{
    SupplyPtr supply = index == 0 ? takeAhead(opening, name) : nullptr;
    const PlaylistPtr known = playlist(index);
    const auto part = known ? known->part(name) : std::nullopt;
    const bool isSegment = name.endsWith(".ts");
    if (!supply && part)
        supply = Supply::make(opening->patience, *part, isSegment ? Supply::Segment : Supply::KeyOrHeader, from);
    if (!supply)
        return {};
    const Answer answer = partAnswer(supply, from);
    return isSegment && index == 0 && answer.read && part && !known->isLive() ? kept(name, answer) : answer;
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
    void setNeed(Need need) override { m_film->opening()->patience->setNeed(need); }
    QByteArray address() const override
    {
        return m_folder->url.toEncoded() + QByteArray::number(m_film->opening()->number) + '/' + (isScript() ? scriptName : filmName);
    }
    double openFrom(double seconds) override { return m_film->open(seconds, ToGoOn); }
    bool isPlaylist() const override { return bool(m_film->playlist()); }
    double duration() const override { return isPlaylist() && !m_film->playlist()->isLive() ? m_film->playlist()->duration() : 0; }
    bool hasSeams() const override { return isPlaylist() && !isScript() && !m_film->playlist()->seams().isEmpty(); }
    bool isLosing() const override { return m_film->opening()->patience->isTried(); }
    double leeway() const override { return isPlaylist() ? double(m_film->playlist()->size()) : 0; }

private:
    bool isScript() const { return m_film->opening()->number > 1 && duration() > 0; }      // what it is isn't known before

    const std::shared_ptr<Film> m_film;
    const std::shared_ptr<const LocalServer::Folder> m_folder;
};

}

std::unique_ptr<FilmSource> openFilmDoor(const Url &url)
{
    auto door = std::make_unique<FilmDoor>(url);
    return door->isOpen() ? std::move(door) : nullptr;
}
