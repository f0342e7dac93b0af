#pragma once
#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorRoom.h"
#include "NetworkModel/RequestSlot.h"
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
class OnLineObject : public QObject, public JsonHttpOperationDelegate
{
public:
    explicit OnLineObject(const AnchorRoom &room);      // begins at once
    Weak<OnLineProtocal> onLineDelegate;
    void setSourceId(qint64 sourceId) { m_room.sourceId = sourceId; }       // from the next question on

    void startTimer();
    void stopTimer();
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object,
                               const Error &error) override;

private:
    AnchorRoom m_room;
    RequestSlot m_onLineHttpOperation, m_starVotesHttpOperation, m_funVotesHttpOperation;
};
