#pragma once
#include "platform/Error.h"
#include "platform/Picture.h"
#include "platform/Url.h"
#include <QObject>
#include <functional>
#include <memory>

// One file or stream: opens when it is made and stands still at its beginning then. Deleting it ends it at once,
// whatever it does: no sound, no thread and no call is left.
class MediaItem : public QObject
{
public:
    // Called on the main thread, never from within a call to the item, which may be deleted in any of them.
    class Listener
    {
    public:
        virtual ~Listener() = default;
        virtual void mediaDidLoad() = 0;                // it can play; its duration is known
        virtual void mediaDidMove() = 0;                // ten times a second or more while it plays
        virtual void mediaDidStall() = 0;               // it should play, but has nothing to play
        virtual void mediaDidResume() = 0;              // it has again
        virtual void mediaDidSeek() = 0;                // stands or plays where the last `seek` sent it
        virtual void mediaDidEnd() = 0;
        // Nothing comes of it any more.
        enum Failure { NotFound, NotPlayable, Broken }; // can't be read, isn't a film, failed on the way
        virtual void mediaDidFail(Failure failure, const Error &error) = 0;
    };

    virtual void play() = 0;
    virtual void pause() = 0;
    virtual void seek(double seconds) = 0;              // goes on as before
    virtual double currentTime() const = 0;             // seconds
    virtual double duration() const = 0;                // 0: unknown, as of something live
    virtual double loadedTime() const = 0;              // up to where it is buffered
    virtual void setVolume(double volume) = 0;          // 0 to 1
    virtual void setPictureArea(const QSize &pixels) = 0;           // that its pictures are to fit into; empty: none are made

    std::function<void(const Picture &)> showPicture;   // not before it stands where `mediaDidLoad` sent it
};

using MediaItemPtr = std::unique_ptr<MediaItem>;

// How items are made: by a plugin that loads with the first one, so that a start without films pays nothing for it.
// None when there is no such plugin. A test puts its own in place.
using MediaMaker = std::function<MediaItemPtr(const Url &url, MediaItem::Listener *listener)>;
MediaMaker &mediaMaker();
void prepareMedia();                                    // loads it in the background, for who knows that a film comes soon
