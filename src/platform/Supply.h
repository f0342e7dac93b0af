#pragma once
#include "platform/FilmSource.h"
#include "platform/Playlist.h"
#include "platform/HttpReader.h"
#include <chrono>

class Supply;

// How long a film bears that a part of it is lost. Any thread.
class Patience
{
public:
    Patience(FilmSource::Need need, std::function<void()> tellLoss) : m_tellLoss(std::move(tellLoss)), m_need(need) {}
    void setNeed(FilmSource::Need need);
    bool isTried() const;                               // a part is being tried again
    void endAll();                                      // that is under way
    void end();                                         // for good

private:
    friend class Supply;
    using Time = std::chrono::steady_clock::time_point;
    void begin(const std::shared_ptr<Supply> &supply);
    QList<std::shared_ptr<Supply>> underWay() const;
    bool bears(Supply &supply, const Error &loss);      // waits until it is time to try again

    const std::function<void()> m_tellLoss;
    mutable std::mutex m_lock;
    std::condition_variable m_changed;
    FilmSource::Need m_need;
    int m_needs = 0;                                    // counts them
    Time m_needSince;                                   // when it was last set
    QList<std::weak_ptr<Supply>> m_supplies;
    bool m_isOver = false;
    bool m_isOpening = true;                            // until it needs nothing
};

// One part on its way to the player, for the thread of the connection that asked for it. What is lost on the way is tried
// again from the bytes that are here.
class Supply
{
public:
    enum Kind { Anything, PlaylistText, Segment, KeyOrHeader };     // what a stranger's page may not pass for
    // `size` of the whole, where it is known: another one is of something else. `ahead`: what is here already.
    static std::shared_ptr<Supply> make(std::shared_ptr<Patience> patience, const Playlist::Part &part, Kind kind, qint64 from = 0,
                                        qint64 size = -1, const QByteArray &ahead = {});

    bool begin(qint64 from);                            // waits for the first bytes; false: they can't be had
    QByteArray read(qint64 from);                       // waits; none: no more can be had
    std::optional<QByteArray> readAll(qint64 most);     // none: that is lost, or more
    const QByteArray &beginning() const { return m_ahead; }         // once it has begun

    qint64 size() const { return m_size; }              // -1: unknown
    const HttpResponse &head() const { return m_head; }
    bool hasRanges() const { return m_head.status == 206 || m_head.header("Accept-Ranges") == "bytes"; }

private:
    friend class Patience;
    Supply(std::shared_ptr<Patience> patience, const Playlist::Part &part, Kind kind, qint64 from, qint64 size, const QByteArray &ahead);
    void end();                                         // any thread
    bool ask();
    void hangUp();
    bool accept();
    QByteArray next();
    QByteArray fetch(qint64 from);
    bool isWhole() const { return m_size >= 0 && m_position >= m_size; }
    bool isWanted(const QByteArray &beginning) const;

    const std::shared_ptr<Patience> m_patience;
    const Playlist::Part m_part;
    const Kind m_kind;
    HttpResponse m_head;
    QByteArray m_ahead;                                 // not yet given: what was here, or read by `begin`
    qint64 m_size;
    qint64 m_position;                                  // of the next byte from the server
    qint64 m_surplus = 0;                               // bytes before it that come all the same
    Error m_refusal;                                    // of what came in its place

    // Under the lock of `m_patience`
    std::shared_ptr<HttpReader> m_reader;
    bool m_isOver = false;
    std::atomic<int> m_losses = 0;                                 // one after the other, without a byte in between
    Patience::Time m_firstLoss;
};
