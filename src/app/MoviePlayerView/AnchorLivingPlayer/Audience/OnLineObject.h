#pragma once
#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorRoom.h"
#include "NetworkModel/Ask.h"
#include "ServiceApi/Live.h"
#include "ServiceApi/Votes.h"

class OnLineProtocal : public Delegate
{
public:
    virtual void reloadOnLineLabel(const OnLineData &) {}
    virtual void reloadUsersVotes(int /*votesLeft*/) {}
    virtual void reloadFunsVotesLabel(const StarVotesData &) {}
};

// Asks each minute how many watch a room and how its star stands, and once how many votes the viewer has.
class OnLineObject : public QObject
{
public:
    explicit OnLineObject(const AnchorRoom &room);      // begins at once
    Weak<OnLineProtocal> onLineDelegate;
    void setSourceId(qint64 sourceId) { m_room.sourceId = sourceId; }       // from the next question on

    void startTimer();
    void stopTimer();

private:
    AnchorRoom m_room;
    Ask<OnLineOperation> m_onLineHttpOperation;
    Ask<StarVotesOperation> m_starVotesHttpOperation;
    Ask<UserVotesOperation> m_funVotesHttpOperation;
};
