#include "MainView/RecordSync.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "platform/RunLoop.h"

void RecordSync::restart(Completion completion)
{
    DelayedCalls::cancel(this);
    m_request.cancel();
    m_completion = std::move(completion);
    m_failures = 0;
    sendNext();
}

void RecordSync::sendNext()
{
    if (!UserInfoAccesser::isLogin())
        return finish(false);
    const QByteArray list = takeBatch();
    if (list.isEmpty())
        return finish(true);
    m_request.start(buildOperation(list));
}

void RecordSync::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &error)
{
    if (!m_request.accepts(sender))
        return;
    if (error)
        return sendAgain(10);
    const auto reply = record<UserSynchronize>(object);
    if (!reply || !reply->isValid() || !reply->dataRecord() || integer(reply->dataRecord()->result) != 1)
        return sendAgain(1);
    removeBatch();
    m_failures = 0;
    sendNext();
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
