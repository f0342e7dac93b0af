#pragma once
#include <QJsonArray>
#include <QJsonObject>
#include <QList>

// A series, or a film as a series of one. What is optional in titles.json:
//   "episodes"  how many there are; "of": how many there will be, with "update" saying when; "ended"
//   "access"    "sign-in", "member", "paid" (with "price"), "region" or "new version"; everybody's without it
//   "trial"     seconds that may be watched all the same
//   "memberFrom" the first episode that is for members
//   "seconds"   its length, 120 unless given; "rate": frames a second
//   "ads"       the document of catalogue/ads that is played with it, "two" unless given
//   "tips"      what the player offers at a time
//   "noDownload" it can't be kept; "noAddress": the episodes that can't
//   "downloadList" its episodes' is "empty", or refused to all but a "member"; its trailers' is everybody's
struct Title
{
    explicit Title(const QJsonObject &facts);
    int id, kind, episodes;
    QString name;
    bool isFilm, hasIssues; // shows come in issues, the latest first
    QJsonObject facts;

    qint64 videoId(int episode) const { return id * 1000LL + episode; }
    QString episodeName(int episode) const;
    QString access(int episode) const;
    bool isForMembers() const { return facts["access"] == "member" || facts["access"] == "paid" || facts.contains("memberFrom"); }
    QString updateText() const;
    int seconds() const;
    QString poster() const; // upright
    QString square() const;
    QString still(int episode) const;
    QString playCount(int episode = 1) const;
    int trailers() const { return isFilm ? 0 : 4; } // videos 901 and on of a series
};

struct Video
{
    const Title *title = nullptr;
    int episode = 0;
    explicit operator bool() const { return title; }
    qint64 id() const { return title->videoId(episode); }
    QString name() const { return title->episodeName(episode); }
    QJsonArray tips() const; // the title's, but for those that name another "episode"
    bool isTrailer() const { return episode > 900; }
};

const QList<Title> &titles();
const Title *findTitle(qint64 id);
Video findVideo(qint64 videoId);
QString kindName(int kind);
// "12.3万", as counts are written.
QString shortCount(qint64 count);
