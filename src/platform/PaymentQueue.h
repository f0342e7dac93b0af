#pragma once
#include "platform/Error.h"
#include "platform/Weak.h"
#include <QList>
#include <functional>

struct StoreProduct { QString productIdentifier, title, price; };

struct PaymentTransaction
{
    enum State { Purchasing = 0, Purchased = 1, Failed = 2 };
    enum ErrorCode { Unknown = 0, PaymentCancelled = 2 };
    State state = Purchasing;
    QString orderId;                                    // as the payment was given it
    QString transactionIdentifier;                      // of one that is purchased, like the receipt
    QByteArray receipt;
    ErrorCode errorCode = Unknown;
};

class PaymentTransactionObserver : public Delegate
{
public:
    virtual void paymentQueueUpdatedTransactions(const QList<PaymentTransaction> &transactions) = 0;
};

// The phone's store, simulated: it sells what StoreProducts.json lists, and no money moves. What was paid stays on disk
// until it is finished. Main thread; everything is answered on a later turn.
class PaymentQueue
{
public:
    static PaymentQueue &defaultQueue();
    bool canMakePayments = true;                        // a restriction in the phone's settings

    enum Answer { Pay, Fail, Cancel };
    std::function<void(const StoreProduct &, std::function<void(Answer)> answer)> askViewer;   // none: payments fail

    void requestProducts(const QString &productIdentifier, std::function<void(const QList<StoreProduct> &, const Error &)> reply);
    void addPayment(const StoreProduct &product, const QString &orderId);
    void addTransactionObserver(PaymentTransactionObserver *observer);     // there is one; it gets what is unfinished
    void finishTransaction(const PaymentTransaction &transaction);
    QList<PaymentTransaction> unfinishedTransactions() const;

private:
    void deliver(const QList<PaymentTransaction> &transactions);
    Weak<PaymentTransactionObserver> m_observer;
};
