#include "MoviePlayerView/AnchorLivingPlayer/Audience/OnLineObject.h"
#include "MoviePlayerView/AnchorLivingPlayer/Audience/AcceptedData.h"
#include "platform/RunLoop.h"

OnLineObject::OnLineObject(const AnchorRoom &room) : m_room(room)
{
    if (room.hasVotes())
        m_funVotesHttpOperation.start(UserVotesOperation::ofSignedInUser(this));
    startTimer();
}

void OnLineObject::startTimer()
{
    m_onLineHttpOperation.start(OnLineOperation::buildOperationWithParams({{"sourceId", QString::number(m_room.sourceId)}}, this));
    if (m_room.hasVotes())
        m_starVotesHttpOperation.start(StarVotesOperation::ofStar(m_room.sid, this));
    DelayedCalls::cancel(this);
    DelayedCalls::after(60, this, "startOnLineOperation", [this] { startTimer(); });
}

void OnLineObject::stopTimer()
{
    DelayedCalls::cancel(this);
    for (RequestSlot *request : {&m_onLineHttpOperation, &m_starVotesHttpOperation, &m_funVotesHttpOperation})
        request->cancel();
}

void OnLineObject::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &error)
{
    if (!onLineDelegate)
        return;
    if (m_onLineHttpOperation.accepts(sender)) {
        if (const auto audience = acceptedData<OnLineData>(object, error); audience && isPresent(audience->num))
            onLineDelegate->reloadOnLineLabel(*audience);
    } else if (m_starVotesHttpOperation.accepts(sender)) {
        if (const auto star = acceptedData<StarVotesData>(object, error))
            onLineDelegate->reloadFunsVotesLabel(*star);
    } else if (m_funVotesHttpOperation.accepts(sender)) {
        if (const auto left = acceptedData<UserVotesData>(object, error); left && isPresent(left->votes))
            onLineDelegate->reloadUsersVotes(int(integer(left->votes)));
    }
}
