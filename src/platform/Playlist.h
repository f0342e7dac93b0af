#pragma once
#include "platform/Url.h"
#include <QByteArrayList>
#include <QHash>
#include <optional>

// A playlist of a film's parts, made to lead to the local server. What isn't needed to play is left out.
class Playlist
{
public:
    static constexpr qint64 mostBytes = 8 * 1024 * 1024;            // a day in segments of two seconds has half of it

    struct Part
    {
        Url url;
        qint64 first = 0, size = -1;                    // -1: to its end
    };

    // The two that are played of those that a master playlist names. No `picture`: it is none. No `sound`: it is in there.
    struct Choice { Url picture, sound; };
    static Choice choice(const QByteArray &text, const Url &base);

    Playlist(const QByteArray &text, const Url &base);
    bool isLive() const { return m_isLive; }
    double duration() const { return m_duration; }      // seconds
    qsizetype size() const { return m_segments.size(); }
    const QList<double> &seams() const { return m_seams; }         // where the times of the stream begin anew
    double startAt(double seconds) const;               // of the segment that is played then

    // What is played between them. The names in it are those that `part` knows.
    // One that isn't all yet is read again at once.
    QByteArray text(double from, double end, bool isAll = true) const;
    QByteArray firstNameFrom(double seconds) const;
    std::optional<Part> part(const QByteArray &name) const;

private:
    struct Address { QByteArray text; qint64 first = 0, size = -1; };
    struct Segment
    {
        Address address;
        double start = 0, length = 0;
        qsizetype key = -1, header = -1;                // of the tags
        bool isSeam = false;
    };
    struct Tag { QByteArray text; qsizetype key = -1; };            // a header may be locked, too
    qsizetype addTag(const QByteArray &line, qsizetype key);        // of a key or a header
    qsizetype indexAt(double seconds) const;
    static QByteArray nameOf(quint64 number) { return QByteArray::number(number) + ".ts"; }     // any other name FFmpeg may refuse

    Url m_base;
    QByteArray m_head;                                  // what holds for all
    quint64 m_firstNumber = 0;                          // a key may need it
    QList<Segment> m_segments;
    QList<Tag> m_tags;
    QHash<QByteArray, Address> m_others;                // keys and headers
    QList<double> m_seams;
    double m_duration = 0;
    bool m_isLive = true;
};
