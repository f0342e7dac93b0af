#pragma once
#include <QByteArray>
#include <functional>

// Where a film from the web comes from: the films' module links nothing of ours, and fetches nothing itself. Main thread.
class FilmSource
{
public:
    virtual ~FilmSource() = default;                    // ends all that is under way

    virtual QByteArray address() const = 0;             // for the player; each opening has its own
    // Opens a film anew, a playlist from there on or from a little before. Returns where it begins.
    virtual double openFrom(double seconds) = 0;

    // What the player can't do without at the moment. While it needs nothing, a part that is lost is tried again and again.
    enum Need { ToOpen, ToGoOn, Nothing };
    virtual void setNeed(Need need) = 0;
    std::function<void()> onLoss;                       // what it needs can't be had
    std::function<void()> onNewAddress;                 // it was opened again, in a way that suits it

    // Known once the film is open.
    virtual bool isPlaylist() const = 0;
    virtual double duration() const = 0;                // of a playlist that is complete, else 0
    virtual bool hasSeams() const = 0;                  // where the times of the stream begin anew, as it is open now
    virtual bool isLosing() const = 0;                  // a part is being tried again
    virtual double leeway() const = 0;                  // of that duration: each part's may be told in whole seconds, rounded up
};
