#include "MoviePlayerView/AnchorLivingPlayer/Audience/OnLineObject.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"

OnLineObject::OnLineObject(const AnchorRoom &room) : m_room(room)
{
    if (room.hasVotes())
        m_funVotesHttpOperation.ask(UserVotesOperation::ofSignedInUser(), [this](const auto &reply) {
            if (const auto left = reply->dataRecord(); onLineDelegate && left && isPresent(left->votes))
                onLineDelegate->reloadUsersVotes(int(integer(left->votes)));
        }, {});
    startTimer();
}

void OnLineObject::startTimer()
{
    DelayedCalls::cancel(this);
    DelayedCalls::after(60, this, "startOnLineOperation", [this] { startTimer(); });
    if (Surroundings::phone().state() == Surroundings::Background)
        return;                                         // nobody reads it
    const auto audience = OnLineOperation::buildOperationWithParams({{"sourceId", QString::number(m_room.sourceId)}});
    m_onLineHttpOperation.ask(audience, [this](const auto &reply) {
        if (const auto counted = reply->dataRecord(); onLineDelegate && counted && isPresent(counted->num))
            onLineDelegate->reloadOnLineLabel(*counted);
    }, {});
    if (m_room.hasVotes())
        m_starVotesHttpOperation.ask(StarVotesOperation::ofStar(m_room.sid), [this](const auto &reply) {
            if (const auto star = reply->dataRecord(); onLineDelegate && star)
                onLineDelegate->reloadFunsVotesLabel(*star);
        }, {});
}

void OnLineObject::stopTimer()
{
    DelayedCalls::cancel(this);
    m_onLineHttpOperation.cancel();
    m_starVotesHttpOperation.cancel();
    m_funVotesHttpOperation.cancel();
}
