#include "platform/PaymentQueue.h"
#include "platform/Archive.h"
#include "platform/Bundle.h"
#include "platform/Folders.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include <QDir>
#include <QJsonDocument>
#include <QJsonObject>
#include <QUuid>

// A file for each transaction that is paid and not finished.
static QDir transactionFolder() { return QDir(Folders::library() + QStringLiteral("/StoreTransactions")); }
static QString transactionFile(const PaymentTransaction &paid) { return transactionFolder().filePath(paid.transactionIdentifier + ".paid"); }

static PaymentTransaction charge(const StoreProduct &product, const QString &orderId)
{
    PaymentTransaction paid{PaymentTransaction::Purchased, orderId, QUuid::createUuid().toString(QUuid::Id128), {}};
    paid.receipt = QJsonDocument(QJsonObject{{"productId", product.productIdentifier},
                                             {"orderId", orderId},
                                             {"transactionId", paid.transactionIdentifier}}).toJson(QJsonDocument::Compact);
    if (transactionFolder().mkpath(".") && Archive::write(transactionFile(paid), QVariantMap{{"orderId", orderId}, {"receipt", paid.receipt}}))
        return paid;
    return {PaymentTransaction::Failed, orderId, {}, {}};
}

PaymentQueue &PaymentQueue::defaultQueue()
{
    static PaymentQueue queue;
    return queue;
}

void PaymentQueue::requestProducts(const QString &productIdentifier, std::function<void(const QList<StoreProduct> &, const Error &)> reply)
{
    onMainThread([=] {
        if (Surroundings::phone().isNetworkSwitchedOff())
            return reply({}, {urlErrorDomain, UrlErrorNotConnected, QStringLiteral("The store can't be reached."), {}});
        QList<StoreProduct> products;
        for (const QVariant &listed : Bundle::json(QStringLiteral("StoreProducts")).toList())
            if (const QVariantMap product = listed.toMap(); product["productIdentifier"] == productIdentifier)
                products.append({productIdentifier, product["title"].toString(), product["price"].toString()});
        reply(products, {});
    });
}

void PaymentQueue::addPayment(const StoreProduct &product, const QString &orderId)
{
    deliver({{PaymentTransaction::Purchasing, orderId, {}, {}}});
    const auto answered = [=, this](Answer answer) {
        const auto why = answer == Cancel ? PaymentTransaction::PaymentCancelled : PaymentTransaction::Unknown;
        deliver({answer == Pay && canMakePayments ? charge(product, orderId) : PaymentTransaction{PaymentTransaction::Failed, orderId, {}, {}, why}});
    };
    askViewer ? askViewer(product, answered) : answered(Fail);
}

void PaymentQueue::addTransactionObserver(PaymentTransactionObserver *observer)
{
    m_observer = observer;
    deliver(unfinishedTransactions());
}

void PaymentQueue::finishTransaction(const PaymentTransaction &transaction)
{
    if (transaction.state == PaymentTransaction::Purchased)
        QFile::remove(transactionFile(transaction));
}

QList<PaymentTransaction> PaymentQueue::unfinishedTransactions() const
{
    QList<PaymentTransaction> transactions;
    for (const QFileInfo &file : transactionFolder().entryInfoList({"*.paid"}, QDir::Files, QDir::Time | QDir::Reversed))
        if (const QVariantMap kept = Archive::readOrSetAside(file.filePath()).toMap(); !kept.isEmpty())
            transactions.append({PaymentTransaction::Purchased, kept["orderId"].toString(), file.baseName(), kept["receipt"].toByteArray()});
    return transactions;
}

void PaymentQueue::deliver(const QList<PaymentTransaction> &transactions)
{
    onMainThread([=, this] {
        if (m_observer && !transactions.isEmpty())
            m_observer->paymentQueueUpdatedTransactions(transactions);
    });
}
