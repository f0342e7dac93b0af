/*
 * Builds the requests for buying a membership or a film, from the list of products through the
 * order and the receipt to the use of a coupon, and those for purchase records, coupons and the
 * members' library. The IAP builders collect their parameters in purchase(), and every builder
 * goes through call(), naming the mapping that reads its reply. They only return the operation.
 */
#include "ServiceApi/Purchase.h"
#include "platform/Bundle.h"

// Same reply class, but its `data` is read as an IAPOrderData instead of an IAPData.
const RestObjectMapping &IAP::restOrderObjectMapping() { return mappingWithData<IAP, IAPOrderData>(); }

const RestObjectMapping &IAP::restCouponObjectMapping()
{
    // Starts from the mapping of JsonData, not of IAP, so `data` is not read as an IAPData, while
    // the record created is still an IAP. Built at the first call and kept, so the returned
    // reference stays valid.
    static const RestObjectMapping table = JsonData::restObjectMapping().cloneWithClass(staticRecordClass());
    return table;
}

using Named = std::pair<const char *, QString>;

// The first missing value ends them; the application's identifier always goes along.
static QVariantMap purchase(std::initializer_list<Named> values)
{
    QVariantMap params{{QStringLiteral("BundleId"), Bundle::info(QStringLiteral("CFBundleIdentifier"))}};
    for (const auto &[name, value] : values) {
        // Only null counts as missing; an empty string is sent. With a null iapType, sourceType is
        // left out as well, even if it has a value.
        if (value.isNull())
            break;
        params.insert(QString::fromLatin1(name), value);
    }
    return params;
}

// An id of 0 becomes an empty string and not a null one, otherwise purchase() would stop here and
// drop the values after it.
static Named video(qint64 id) { return {"videoId", id ? QString::number(id) : QStringLiteral("")}; }

// None comes from the reply cache: a refusal must not hide behind an earlier success.
static OperationPtr call(const char *key, const QVariantMap &params, const RestObjectMapping &mapping, TestTwin twin,
                         const std::optional<CallBody> &body = {})
{
    return serviceCall(QString::fromLatin1(key), params, &mapping, ReplyCache::Off, twin, body);
}

OperationPtr IAP::buildOperation(qint64 videoId, const QString &iapType, const QString &sourceType)
{
    return call("iap.getProduct", purchase({video(videoId), {"iapType", iapType}, {"sourceType", sourceType}}),
                restObjectMapping(), TestTwin::Yes);
}

OperationPtr IAP::buildOrderOperation(const QString &productId, qint64 videoId, const QString &sourceType)
{
    return call("iap.order", purchase({{"productId", productId}, video(videoId), {"sourceType", sourceType}}),
                restOrderObjectMapping(), TestTwin::Yes);
}

OperationPtr IAP::buildProvingOperation(const QVariantMap &receipt, const QString &sourceType)
{
    // The receipt travels in the body; only sourceType and the bundle identifier are parameters.
    return call("iap.receiptProving", purchase({{"sourceType", sourceType}}), restObjectMapping(), TestTwin::Yes,
                CallBody{receipt, {}});
}

OperationPtr IAP::buildTicketOperation(qint64 videoId, const QString &sourceType)
{
    return call("iap.coupon.consume", purchase({video(videoId), {"sourceType", sourceType}}), restCouponObjectMapping(),
                TestTwin::No);
}

OperationPtr VIPRecordConn::buildOrderOperation()
{
    return call("getVIPRecord", {}, restObjectMapping(), TestTwin::Yes);
}

OperationPtr VIPRecordConn::buildFilmTicketOperation()
{
    return call("user.coupon", {}, restObjectMapping(), TestTwin::No);
}

OperationPtr VipfilmConn::buildOperation()
{
    return call("user.getLibraries", {}, restObjectMapping(), TestTwin::No);
}

#include "moc_Purchase.cpp"
