#pragma once
#include "platform/Weak.h"
#include <QVariantMap>

// Whoever holds lists of episodes, and whoever holds him.
class AnthologyDelegate : public Delegate
{
public:
    // An episode of the list with that title is now the playing one.
    virtual void selectAnthology(qint64 /*videoId*/, const QString & /*title*/, bool /*isManual*/, int /*playPvid*/, int /*displayType*/) {}
    // The same for the page: "category", "pageCount", "videoId" and "collectionId", and "listVideoId", whose list it is.
    virtual void selectAnthology(const QVariantMap & /*episode*/) {}
    virtual qint64 getCurrentVideoID() const { return 0; }
    virtual void nullAnthologyList(const QString & /*url*/) {}      // that list is empty or can't be had
    virtual void anthologyListCame() {}                 // one that couldn't be had before
    virtual void loadAgain() {}                         // nothing is there yet, and the viewer asks for it
};
