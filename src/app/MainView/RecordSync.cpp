#include "MainView/RecordSync.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "platform/RunLoop.h"

void RecordSync::restart(Completion completion)
{
    DelayedCalls::cancel(this);
    m_request.cancel();
    m_completion = std::move(completion);
    m_failures = 0;
    m_ticket = UserInfoAccesser::getUserTicket();
    sendNext();
}

void RecordSync::sendNext()
{
    if (m_ticket.isEmpty() || m_ticket != UserInfoAccesser::getUserTicket())        // they are nobody else's
        return finish(false);
    const QByteArray list = takeBatch();
    if (list.isEmpty())
        return finish(true);
    m_request.ask(buildOperation(list), [this](const auto &reply) {
        if (!reply->dataRecord() || integer(reply->dataRecord()->result) != 1)
            return sendAgain(1);
        removeBatch();
        m_failures = 0;
        sendNext();
    }, [this](const NoAnswer &why) { sendAgain(why.error ? 10 : 1); });
}

void RecordSync::sendAgain(double seconds)
{
    if (++m_failures == 4)
        finish(false);
    else
        DelayedCalls::after(seconds, this, "sendNext", [this] { sendNext(); });
}

void RecordSync::finish(bool isDone)
{
    if (const Completion completion = std::exchange(m_completion, {}))
        completion(isDone);
}
