#pragma once
#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorRoom.h"
#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorVoteAnimationView.h"

// What both layers show of a room's audience: how many watch and, where a star is voted for, the coin.
class AnchorAudienceView : public QObject
{
    Q_OBJECT
    QML_ANONYMOUS
    SHOWS(AnchorAudienceView, QString, onLineLabel)     // empty until the first count
    SHOWS(AnchorAudienceView, AnchorVoteAnimationView *, voteView)
    SHOWS(AnchorAudienceView, bool, isControlHide)      // of its layer: the count moves up
public:
    const AnchorRoom room;
    void localVoteAction()                              // somebody else's heart
    {
        if (voteView)
            voteView->addHeart();
    }

protected:
    AnchorAudienceView(const AnchorRoom &room, AnchorVoteAnimationView::Type hearts, QObject *parent) : QObject(parent), room(room)
    {
        if (!room.hasVotes())
            return;
        voteView = new AnchorVoteAnimationView(room.sid, hearts, this);
        voteView->isHidden = true;                      // until the voting is known to be open
    }
};
