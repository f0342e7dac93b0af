#pragma once
#include "NetworkModel/Ask.h"
#include "PlayRecords/LocalStores.h"
#include "ServiceApi/PlayHistory.h"
#include <QObject>

// Hands the device's records of one kind to the signed-in account, the oldest first, 15 at a time. What the service has
// taken leaves the device.
class RecordSync : public QObject
{
public:
    using Completion = std::function<void(bool isDone)>;

    // True when nothing is left to hand over, false when nobody is signed in, or another user than at the start, or four
    // attempts at a batch failed.
    // A new start takes the place of the one before, whose completion isn't called any more.
    void restart(Completion completion = {});

protected:
    static constexpr int batchSize = 15;
    virtual QByteArray takeBatch() = 0;                 // as the service takes it; empty when there is none
    virtual void removeBatch() = 0;
    virtual OperationPtr buildOperation(const QByteArray &list) = 0;
private:
    void sendNext();
    void sendAgain(double seconds);
    void finish(bool isDone);
    Completion m_completion;
    QString m_ticket;                                   // of the account that gets them
    int m_failures = 0;
    Ask<UserSynchronize> m_request;
};

template<class Store, OperationPtr (*build)(const QByteArray &)>
class RecordSyncOf : public RecordSync
{
    QList<typename Store::Record> m_batch;
    QByteArray takeBatch() override
    {
        m_batch = Store::singleton().getObjectsByStartPos(0, batchSize);
        return recordsAsJson(m_batch);
    }
    void removeBatch() override
    {
        for (const auto &taken : std::exchange(m_batch, {}))
            if (Store::singleton().objectAtKey(taken->key()) == taken)      // not one that was made meanwhile
                Store::singleton().removeObjectForKey(taken->key());
        Store::singleton().save();
    }
    OperationPtr buildOperation(const QByteArray &list) override { return build(list); }
};
