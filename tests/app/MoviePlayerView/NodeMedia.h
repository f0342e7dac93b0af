#pragma once
#include "../OrvoPlayer/FakeMedia.h"
#include "platform/Surroundings.h"
#include <QHash>

// Media on nodes that break, fall silent and come back.
class NodeMedia : public FakeMedia
{
public:
    enum Node { Fine, Dead, Silent };
    static inline QHash<QString, Node> nodes;           // by host
    static inline QList<NodeMedia *> all;

    NodeMedia(const QUrl &url, Listener *listener) : FakeMedia(url, listener) { all << this; }
    ~NodeMedia() override { all.removeOne(this); }
    void pause() override
    {
        FakeMedia::pause();
        isStalled = false;
    }

    void passSecond()
    {
        const bool isOffline = Surroundings::phone().network() == Surroundings::NoNetwork;
        const Node node = isOffline ? Silent : nodes.value(url.host());
        const bool isBusy = !isLoaded || answered != seeks, isWaiting = isBusy || isPlaying;
        if (node == Dead && isWaiting)
            return listener->mediaDidFail(isLoaded ? Listener::Broken : Listener::NotFound,
                                          {urlErrorDomain, UrlErrorConnectionLost, "lost", {}});
        if (node == Silent) {
            if (isPlaying && !isBusy && !std::exchange(isStalled, true))
                listener->mediaDidStall();
        } else if (!isLoaded) {
            isLoaded = true;
            listener->mediaDidLoad();
        } else if (isBusy) {
            answered = seeks;
            listener->mediaDidSeek();
        } else if (isPlaying && std::exchange(isStalled, false)) {
            listener->mediaDidResume();
        } else if (isPlaying) {
            ++moves;
            total == 0 || time + 1 < total ? playTo(time + 1) : listener->mediaDidEnd();
        }
    }
    static inline int moves = 0;                        // seconds played, of all

private:
    bool isLoaded = false, isStalled = false;
    int answered = 0;
};
