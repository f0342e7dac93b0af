#pragma once
#include "NetworkModel/AskAgain.h"
#include "NetworkModel/JsonHttpOperation.h"

// Why there is no answer. Only a reply with code 200 is one.
struct NoAnswer
{
    QString message;                                    // the service's words; empty without any
    std::shared_ptr<JsonData> refusal;                  // its reply, if one came
    Error error;
    QByteArray body;                                    // of a reply that couldn't be read
    bool isToldAlready = false;                         // nobody but the program has asked again
    bool isRefused() const { return bool(refusal); }    // that is an answer: only who got none asks again by itself
    void log(const JsonHttpOperation &call) const;
    qint64 code() const { return refusal ? integer(refusal->err_code) : 0; }
};

template<class Reply>
using Answered = std::function<void(const std::shared_ptr<Reply> &reply)>;
using Failed = std::function<void(const NoAnswer &why)>;

// Asks the service and says at once what is done with the answer. With the reply cache on there may be two: the kept
// copy, then a reply that differs. Nothing calls this off: for what must be done even when whoever asked is gone.
template<class Reply>
void ask(const OperationPtr &call, Answered<Reply> answered, Failed failed)
{
    struct Ears : JsonHttpOperationDelegate
    {
        Answered<Reply> answered;
        Failed failed;
        void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &call, const QVariant &object, const Error &error) override
        {
            const auto reply = record<JsonData>(object);
            const auto answer = record<Reply>(object);
            if (answer && !error && integer(answer->err_code) == 200) {
                if (answered)
                    answered(answer);
                return;
            }
            const NoAnswer why{reply ? text(reply->err_msg) : QString(), reply, error, object.toByteArray()};
            why.log(*call);
            if (failed)
                failed(why);
        }
    };
    const auto ears = std::make_shared<Ears>();
    ears->answered = std::move(answered);
    ears->failed = std::move(failed);
    call->listen(ears);
    call->startOperation();
}

// One request at a time, as a field of whoever asks. A new one replaces the old quietly, and so do `cancel` and the end
// of the field.
//
//     Ask<TrumpChannelList> m_cards;
//
//     m_cards.askTillAnswered(TrumpChannelList::buildOperation,
//                             [this](const auto &reply) { show(reply->dataRecords()); },
//                             [this](const NoAnswer &why) { sayWhyEmpty(why.message); });
template<class Reply>
class Ask
{
public:
    ~Ask() { cancel(); }
    // Where no answer comes, `again` is called as AskAgain says. A refusal is an answer.
    void ask(const OperationPtr &call, Answered<Reply> answered, Failed failed, Call again = {})
    {
        const bool isAskedAgain = m_again.isSameTrouble();
        isAskedAgain ? stop() : cancel();
        m_call = call;
        if (!call)
            return;
        if (isAskedAgain)
            call->exceptionEnable = false;              // the trouble has its record
        ::ask<Reply>(call, std::move(answered), [=, this](NoAnswer why) {
            why.isToldAlready = isAskedAgain && !why.isRefused();
            if (again && !why.isRefused())
                leaveWord(again);
            if (failed)
                failed(why);
        });
    }
    void askTillAnswered(const std::function<OperationPtr()> &build, Answered<Reply> answered, Failed failed)
    {
        ask(build(), answered, failed, [=, this] { askTillAnswered(build, answered, failed); });
    }
    void leaveWord(Call again) { m_again.leaveWord(std::move(again)); }     // for who asks again after a refusal, too
    void cancel()                                       // no answer comes any more, and nobody asks again
    {
        stop();
        m_again.cancel();
    }
    const OperationPtr &operation() const { return m_call; }
private:
    void stop()
    {
        if (const auto old = std::exchange(m_call, nullptr)) {
            old->delegate = nullptr;
            old->cancel();
        }
    }
    OperationPtr m_call;
    AskAgain m_again;
};
