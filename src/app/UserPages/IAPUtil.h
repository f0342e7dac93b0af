#pragma once
#include "NetworkModel/Ask.h"
#include "ServiceApi/Purchase.h"
#include "UserPages/Purchase/ReceiptStore.h"
#include "platform/PaymentQueue.h"
#include <QPointer>
#include <map>

class AlertView;
class ProgressHUD;

// Whoever shows something that depends on purchases.
class IAPResultDelegate : public Delegate
{
public:
    IAPResultDelegate() { all << this; }
    ~IAPResultDelegate() override;                      // who asked last no longer waits
    static inline QList<IAPResultDelegate *> all;

    virtual void iapSuccess() {}                        // something was bought, wherever, or long ago: all hear it
    virtual void iapFailed() {}                         // these two only who asked
    virtual void iapUnLogin() {}
};

// Buys a membership or one video: an order at the service, the payment in the store, and the proof of its receipt at
// the service. The store keeps a payment until the service has confirmed its receipt. Progress and results show on the window.
class IAPUtil : public QObject, public PaymentTransactionObserver
{
public:
    static IAPUtil &sharedHelper();
    Weak<IAPResultDelegate> iapDelegate;                // who asked last

    // `params` has "productType" ("VIP" or "Single"), "userId", "productId", "videoId", and for the reports "code" and
    // "productPrice". What is paid already and only lacks its proof isn't ordered again.
    void buyWithProductId(const QVariantMap &params, const QString &sourceType, bool isDownload);
    void leaveToItself();                               // nobody waits any more: no order follows, and a proof tells only its success

    // Send receipts again, unseen, while someone is signed in.
    void uploadUnPostTransaction();
    void uploadUnPostVipTransaction();
    void uploadUnPostVideoTransactionWithKey(const QString &key);       // none: those of all videos
    void uploadUnPostTransactionWithProgress(IAPResultDelegate *delegate);

    bool isContainLocalVipTransactionWithUserId(const QString &userId) const;
    bool isContainLocalVideoTransactionWithVideoId(qint64 videoId, const QString &userId) const;

    void paymentQueueUpdatedTransactions(const QList<PaymentTransaction> &transactions) override;

private:
    void orderTaken(const std::shared_ptr<IAPOrderData> &order);
    void requestProductData(const QVariantMap &order);
    void completeTransaction(const PaymentTransaction &transaction);
    void failedTransaction(const PaymentTransaction &transaction);
    void prove(const ReceiptRecord &record);
    void watchProofs(const std::function<bool(const ReceiptRecord &)> &isMeant);
    void proofConfirmed(ReceiptRecord record);
    void proofFailed(ReceiptRecord record, const NoAnswer &why);

    void showProgress(const QString &label);
    void showResultWithMessage(const QString &message, bool isSuccess, const QVariantMap &about);
    void postAuditBxr(const QVariantMap &order);
    void postAuditBxrResult(const QString &result, const QVariantMap &about);

    QVariantMap m_productParams;                        // of the last purchase that was ordered
    bool m_isDownload = false;
    Ask<IAP> m_orderOperation;
    QString m_serverOrderId;                            // of the last order that the service took

    struct Purchase                                     // of this run
    {
        bool isPaying = false;                          // it is with the store
        bool isProving = false;
        bool isAwaited = false;                         // the viewer waits for its proof
        bool isRefused = false;                         // the service has refused its receipt before
        Ask<JsonData> proof;
    };
    std::map<QString, Purchase> m_purchases;            // by their orders
    QPointer<ProgressHUD> m_progress;                   // turns while he waits
    QPointer<AlertView> m_question;                     // whether to buy one of them again
};
