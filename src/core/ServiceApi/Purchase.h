#pragma once
#include "NetworkModel/ServiceCall.h"
#include "NetworkModel/ZoderiJsonPageableData.h"
#include "ServiceApi/Episodes.h"

// Membership, single films and film coupons: what is offered, ordered, proved and owned.

class IAPProductObject : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(IAPProductObject, RestAutoMappingObject)
    VALUE(productId)                                    // the store's
    VALUE(productPrice)
    VALUE(productLimit)
    VALUE(productDesc)
    VALUE(selectName)
    VALUE(productType)
};

class IAPProductItem : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(IAPProductItem, RestAutoMappingObject)
    VALUE(categoryName)
    MANY(IAPProductObject, list)
};

class IAPProductUserInfo : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(IAPProductUserInfo, RestAutoMappingObject)
    VALUE(userDes)                                      // a line about the user
    VALUE(isVip)
};

class IAPData : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(IAPData, RestAutoMappingObject)
    VALUE(title)
    VALUE(picUrl)
    MANY(IAPProductItem, products)
    VALUE(protocolName)                                 // the purchase agreement
    VALUE(protocolURL)
    VALUE(needPay)
    ONE(IAPProductUserInfo, userInfo)
};

class IAPOrderData : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(IAPOrderData, RestAutoMappingObject)
    VALUE(orderId)
};

// `data` is an IAPData, of an order an IAPOrderData and of a coupon's use what came. A video id of 0 is a membership.
class IAP : public JsonData
{
    Q_GADGET
    RECORD(IAP, JsonData)
    DATA_ONE(IAPData)
    QVariant iapData() const { return data; }
    static const RestObjectMapping &restOrderObjectMapping();
    static const RestObjectMapping &restCouponObjectMapping();

    static OperationPtr buildOperation(qint64 videoId, const QString &iapType, const QString &sourceType);
    static OperationPtr buildOrderOperation(const QString &productId, qint64 videoId, const QString &sourceType);
    static OperationPtr buildProvingOperation(const QVariantMap &receipt, const QString &sourceType);
    static OperationPtr buildTicketOperation(qint64 videoId, const QString &sourceType);
};

class VIPRecordData : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(VIPRecordData, RestAutoMappingObject)
    VALUE(type)
    VALUE(ticketCount)                                  // film coupons
    VALUE(lastExpirdTime)
    MANY(ListDetailData, list)
};

class VIPRecordConn : public ZoderiJsonPageableData
{
    Q_GADGET
    RECORD(VIPRecordConn, ZoderiJsonPageableData)
    DATA_ONE(VIPRecordData)
    static OperationPtr buildOrderOperation();          // what was bought
    static OperationPtr buildFilmTicketOperation();
};

class VipfilmConnData : public PhoneRestAutoMappingObject      // the members' film library
{
    Q_GADGET
    RECORD(VipfilmConnData, PhoneRestAutoMappingObject)
    VALUE(typeId)
    VALUE(splitItem)                                    // what the library page is filtered by
    VALUE(channelName)
    VALUE(picUrl)
    MANY(VideoDetailData, videoDetailData)
};

class VipfilmConn : public PhoneJsonPageableData
{
    Q_GADGET
    RECORD(VipfilmConn, PhoneJsonPageableData)
    DATA_ONE(VipfilmConnData)
    static OperationPtr buildOperation();
};
