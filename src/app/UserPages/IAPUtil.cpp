#include "UserPages/IAPUtil.h"
#include "ServiceApi/Purchase.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Alerts/HUDLoading.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UserPages/IAPCommonUtil.h"
#include "platform/Device.h"
#include "platform/NotificationCenter.h"
#include "platform/OtherApps.h"
#include "platform/RunLoop.h"

static const QString purchaseFailedText = QStringLiteral("购买失败,请重试");
static const QString proofFailedText = QStringLiteral("更新购买信息失败,请重试");

// The service refuses another user's, which says nothing to who is signed in.
static bool isOfViewer(const ReceiptRecord &record)
{
    return text(record.fields["userId"]) == text(UserInfoAccesser::getUserInfo()->uid);
}

IAPResultDelegate::~IAPResultDelegate()
{
    all.removeOne(this);
    if (IAPUtil &purchases = IAPUtil::sharedHelper(); purchases.iapDelegate.get() == this)
        purchases.leaveToItself();
}

IAPUtil &IAPUtil::sharedHelper()
{
    static IAPUtil shared;
    return shared;
}

// The order

static void sayThatPaymentsAreForbidden()
{
    auto *alert = new AlertView({}, "当前手机系统设置不允许App内购买,请前往“设置-通用-访问限制”打开“App内购买项目”后重试", "OK");
    if (Device::systemVersionNumber() >= 8)
        alert->cancelHandler = OtherApps::openSettings;
    alert->show();
}

void IAPUtil::buyWithProductId(const QVariantMap &params, const QString &sourceType, bool isDownload)
{
    if (!PaymentQueue::defaultQueue().canMakePayments)
        return sayThatPaymentsAreForbidden();
    paymentQueueUpdatedTransactions(PaymentQueue::defaultQueue().unfinishedTransactions());    // or it would be paid twice
    m_awaited.clear();
    showProgress("购买中,请稍候...");
    const QString type = text(params["productType"]), userId = text(params["userId"]), productId = text(params["productId"]);
    const qint64 videoId = integer(params["videoId"]);
    const auto refuse = [] {
        hideHUD(&KeyWindow::shared());
        showToastWithMessage(&KeyWindow::shared(), purchaseFailedText);
    };
    if (type.isEmpty() || userId.isEmpty())
        return refuse();
    if (type == "VIP" && isContainLocalVipTransactionWithUserId(userId)) {
        uploadUnPostVipTransaction();
        return watchProofs([](const ReceiptRecord &record) { return record.key == ReceiptStore::vipKey && isOfViewer(record); });
    }
    if (type == "Single" && videoId == 0)
        return DelayedCalls::after(2, m_progress, [] { hideHUD(&KeyWindow::shared()); });
    if (type == "Single" && isContainLocalVideoTransactionWithVideoId(videoId, userId)) {
        uploadUnPostVideoTransactionWithKey(ReceiptStore::videoKey(videoId));
        return watchProofs([key = ReceiptStore::videoKey(videoId)](const ReceiptRecord &record) { return record.key == key && isOfViewer(record); });
    }
    if (productId.isEmpty())
        return refuse();

    const QString source = sourceType.isNull() ? "" : sourceType;
    m_productParams.clear();
    for (const auto &[name, value] : params.asKeyValueRange())
        if (isPresent(value) && name != "orderId")
            m_productParams[name] = text(value);
    m_productParams["SourceType"] = source;
    m_isDownload = isDownload;
    m_orderOperation.ask(IAP::buildOrderOperation(productId, videoId, source),
                         [this](const auto &reply) { orderTaken(record<IAPOrderData>(reply->data)); }, [this](const NoAnswer &why) {
        showResultWithMessage(why.message.isEmpty() ? purchaseFailedText : why.message, false, m_productParams);
        if (why.code() == 10007 && iapDelegate)
            iapDelegate->iapUnLogin();
    });
}

void IAPUtil::leaveToItself()
{
    m_orderOperation.cancel();
    stopWaiting(&KeyWindow::shared());
}

void IAPUtil::orderTaken(const std::shared_ptr<IAPOrderData> &order)
{
    m_serverOrderId = order ? text(order->orderId) : QString();
    m_productParams["orderId"] = m_serverOrderId;
    if (m_serverOrderId.isEmpty() || !ReceiptStore::addPendingOrder(m_productParams))
        return showResultWithMessage(purchaseFailedText, false, m_productParams);
    postAuditBxr(m_productParams);
    requestProductData(m_productParams);
}

// The payment

void IAPUtil::requestProductData(const QVariantMap &order)
{
    PaymentQueue::defaultQueue().requestProducts(text(order["productId"]), [this, order](const QList<StoreProduct> &products, const Error &) {
        if (products.isEmpty())
            return showResultWithMessage(purchaseFailedText, false, order);
        hideHUD(&KeyWindow::shared());                  // it would lie over the store's sheet
        m_paying << text(order["orderId"]);
        PaymentQueue::defaultQueue().addPayment(products.first(), text(order["orderId"]));
    });
}

void IAPUtil::paymentQueueUpdatedTransactions(const QList<PaymentTransaction> &transactions)
{
    for (const PaymentTransaction &transaction : transactions) {
        if (transaction.state == PaymentTransaction::Purchased)
            completeTransaction(transaction);
        else if (transaction.state == PaymentTransaction::Failed)
            failedTransaction(transaction);
    }
}

static ReceiptRecord receiptRecordOf(const PaymentTransaction &transaction, const QVariantMap &order)
{
    ReceiptRecord record{{}, {{"userId", text(order["userId"])},
                              {"orderId", transaction.orderId},
                              {"receipt", QString::fromLatin1(transaction.receipt.toBase64())},
                              {"SourceType", text(order["SourceType"])},
                              {"appleOrderId", transaction.transactionIdentifier}}};
    const QString videoId = text(order["videoId"]);
    if (!videoId.isEmpty())
        record.fields["videoId"] = videoId;
    if (order["productType"] == "VIP")
        record.key = ReceiptStore::vipKey;
    else if (order["productType"] == "Single" && !videoId.isEmpty())
        record.key = ReceiptStore::videoKey(integer(videoId));
    return record;
}

// Until its record is written the store keeps the transaction, and brings it again at the next launch.
void IAPUtil::completeTransaction(const PaymentTransaction &transaction)
{
    const bool isWatched = m_paying.remove(transaction.orderId);
    const ReceiptRecord record = receiptRecordOf(transaction, ReceiptStore::pendingOrder(transaction.orderId));
    const bool hasReceipt = !transaction.receipt.isEmpty(), isStored = hasReceipt && ReceiptStore::add(record);
    if (isStored || !hasReceipt)
        PaymentQueue::defaultQueue().finishTransaction(transaction);
    if (!isStored)
        return isWatched ? showResultWithMessage(proofFailedText, false, record.fields) : void();
    ReceiptStore::removePendingOrder(transaction.orderId);
    const auto isThis = [&](const ReceiptRecord &kept) { return kept.orderId() == transaction.orderId; };
    for (const ReceiptRecord &kept : ReceiptStore::records())
        if (isThis(kept))
            prove(kept);
    if (isWatched)
        watchProofs(isThis);
}

void IAPUtil::failedTransaction(const PaymentTransaction &transaction)
{
    PaymentQueue::defaultQueue().finishTransaction(transaction);
    const bool isCancelled = transaction.errorCode == PaymentTransaction::PaymentCancelled;
    if (m_paying.remove(transaction.orderId))
        showResultWithMessage(isCancelled ? "您已取消购买" : purchaseFailedText, false, ReceiptStore::pendingOrder(transaction.orderId));
}

// The proof

static bool hasReceiptOf(const QString &key, const QString &userId)
{
    return !userId.isEmpty() && std::ranges::any_of(ReceiptStore::records(), [&](const ReceiptRecord &record) {
        return record.key == key && text(record.fields["userId"]) == userId;
    });
}

bool IAPUtil::isContainLocalVipTransactionWithUserId(const QString &userId) const { return hasReceiptOf(ReceiptStore::vipKey, userId); }

bool IAPUtil::isContainLocalVideoTransactionWithVideoId(qint64 videoId, const QString &userId) const
{
    return videoId != 0 && hasReceiptOf(ReceiptStore::videoKey(videoId), userId);
}

void IAPUtil::uploadUnPostTransaction()
{
    if (!UserInfoAccesser::isLogin())
        return m_awaited.clear();                       // who waited has gone
    uploadUnPostVipTransaction();
    uploadUnPostVideoTransactionWithKey({});
}

void IAPUtil::uploadUnPostVipTransaction() { uploadUnPostVideoTransactionWithKey(ReceiptStore::vipKey); }

void IAPUtil::uploadUnPostVideoTransactionWithKey(const QString &key)
{
    for (const ReceiptRecord &record : ReceiptStore::records())
        if (key.isEmpty() ? record.key != ReceiptStore::vipKey : record.key == key)
            prove(record);
}

void IAPUtil::uploadUnPostTransactionWithProgress(IAPResultDelegate *delegate)
{
    iapDelegate = delegate;
    uploadUnPostTransaction();
    watchProofs([](const ReceiptRecord &record) { return !record.key.isEmpty() && isOfViewer(record); });   // not those set aside
}

void IAPUtil::prove(const ReceiptRecord &record)
{
    if (m_proofs.contains(record.orderId()))
        return;
    QVariantMap body;
    for (const char *name : {"orderId", "receipt", "appleOrderId"})
        body[name] = text(record.fields[name]);
    const QString source = text(record.fields["SourceType"]);
    m_proofs[record.orderId()].ask(IAP::buildProvingOperation(body, source.isNull() ? "" : source),
                                   [record, this](const auto &) { proofConfirmed(record); },
                                   [record, this](const NoAnswer &why) { proofFailed(record, why); });
}

// The viewer waits for these of the running proofs, and for no earlier ones; where there are none, nothing will come.
void IAPUtil::watchProofs(const std::function<bool(const ReceiptRecord &)> &isMeant)
{
    m_awaited.clear();
    for (const ReceiptRecord &record : ReceiptStore::records())
        if (m_proofs.contains(record.orderId()) && isMeant(record))
            m_awaited << record.orderId();
    if (!m_awaited.isEmpty()) {
        showProgress("正在更新购买信息,请稍候...");
        return DelayedCalls::after(10, m_progress, [] { showResult(&KeyWindow::shared(), proofFailedText, false); });   // the service hangs
    }
    hideHUD(&KeyWindow::shared());
    onNextTurn(this, [listener = iapDelegate] {
        if (listener)
            listener->iapFailed();
    });
}

// The service's word on the receipt, and no trouble that ends by itself.
static bool isRefusal(const NoAnswer &why) { return why.code() > 10000 && !why.refusal->refusesTicket(); }

// Only the viewer can say that he pays once more. The receipt is sent on at each launch.
static AlertView *offerToBuyAgain(const ReceiptRecord &record, const QString &why)
{
    auto *alert = new AlertView({}, QStringLiteral("您购买的%1已付款,但服务器没有确认:%2\n订单号:%3\n付款凭证会保留并再次提交,重新购买需要再次付款。")
                                        .arg(record.key == ReceiptStore::vipKey ? "会员" : "影片", why, record.orderId()), "取消", "重新购买");
    alert->otherHandler = [record] {
        ReceiptStore::setAside(record);
        if (record.key == ReceiptStore::vipKey)
            IAPCommonUtil::productWithVideoId(0, "VIPOnly", "VOD", 3, {});
        else
            IAPCommonUtil::productWithVideoId(integer(record.fields["videoId"]), "SingleFirst", "VOD", 2, {});
    };
    alert->show();
    return alert;
}

void IAPUtil::proofConfirmed(ReceiptRecord record)
{
    m_proofs.erase(record.orderId());
    const bool isTold = m_awaited.remove(record.orderId()) || m_question;
    for (IAPResultDelegate *one : QList(IAPResultDelegate::all))
        if (IAPResultDelegate::all.contains(one))
            one->iapSuccess();
    ReceiptStore::remove(record);                       // until here it says what was bought
    if (m_question)                                     // what it offers may be his by now
        m_question->dismiss();
    m_question.clear();
    if (isTold)
        showResultWithMessage("购买成功", true, record.fields);
}

void IAPUtil::proofFailed(ReceiptRecord record, const NoAnswer &why)
{
    m_proofs.erase(record.orderId());
    const bool isTold = m_awaited.remove(record.orderId()) && m_progress;       // later only a success is news
    if (isTold)
        showResultWithMessage(proofFailedText, false, record.fields);
    if (iapDelegate)
        iapDelegate->iapFailed();
    if (!isRefusal(why)) {                              // the viewer has paid
        DelayedCalls::cancel(this, "proveAgain");
        DelayedCalls::after(why.refusal ? 60 : 10, this, "proveAgain", [this] { uploadUnPostTransaction(); });
    } else if (!record.key.isEmpty() && isOfViewer(record)) {
        if (isTold && m_refused.contains(record.orderId())) {
            m_question = offerToBuyAgain(record, why.message);
            hideHUD(&KeyWindow::shared());              // it says more
        }
        m_refused << record.orderId();
    }
}

// What the viewer and the audit hear

void IAPUtil::showProgress(const QString &label)
{
    KeyWindow::shared().panelChanged();                 // a double click buys nothing more once the proof has come
    m_progress = showWithLabel(&KeyWindow::shared(), label);
}

void IAPUtil::showResultWithMessage(const QString &message, bool isSuccess, const QVariantMap &about)
{
    if (isSuccess || !m_serverOrderId.isEmpty())
        postAuditBxrResult(isSuccess ? "1" : "0", about);
    m_progress.clear();
    showResult(&KeyWindow::shared(), message, isSuccess);
}

void IAPUtil::postAuditBxr(const QVariantMap &order)
{
    NotificationCenter::post("AuditBxrOrderNotification",
                             QVariantMap{{"p", order["productId"]},
                                         {"o", order["orderId"]},
                                         {"vid", order.value("videoId", "0")},
                                         {"source", integer(order["videoId"]) < 1 ? "U" : m_isDownload ? "D" : "I"},
                                         {"c", order.value("code", "")},
                                         {"pp", order.value("productPrice", "0")}});
}

void IAPUtil::postAuditBxrResult(const QString &result, const QVariantMap &about)
{
    NotificationCenter::post("AuditBxrResultNotification",
                             QVariantMap{{"r", result}, {"o", about.value("orderId", "")}, {"vid", about.value("videoId", "0")}});
}
