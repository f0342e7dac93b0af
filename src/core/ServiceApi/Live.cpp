/*
 * Builds the requests for live events, anchors' rooms, television channels and viewer counts.
 * Where a builder takes numeric ids, one helper turns them into decimal text under the parameter
 * name that call uses. The builder then picks a service method and passes both to freshCall, while
 * the viewer count of an event goes through serviceCall with the cache off. A need to pay never
 * travels as a parameter: it only changes the method name.
 */
#include "ServiceApi/Live.h"

static QVariantMap id(const char *name, qint64 id) { return {{QString::fromLatin1(name), QString::number(id)}}; }

OperationPtr phoneActivityLiveOperation::getActivityLiveInfoById(qint64 actId)
{
    return freshCall<phoneActivityLiveOperation>("live.getActivityInfoById", id("actId", actId));
}

OperationPtr phoneActivityLiveOperation::getActivityLiveUrlById(qint64 actId, qint64 cameraId)
{
    QVariantMap params = id("actId", actId);
    // With actId 7 and cameraId 7 only actId=7 is sent; with cameraId 9 both ids are.
    if (cameraId != actId)
        params.insert(id("cameraId", cameraId));
    return freshCall<phoneActivityLiveOperation>("live.getActivitySourceById", params);
}

OperationPtr PhoneAncLiveUrlOperation::getAncLiveInfoById(qint64 liveId, bool isNeedPay)
{
    return freshCall<PhoneAncLiveUrlOperation>(isNeedPay ? "live.getAncAuthInfoById" : "live.getAncInfoById",
                                               id("liveId", liveId));
}

OperationPtr PhoneAncLiveUrlOperation::getAncLiveUrlById(qint64 liveId, qint64 cameraId, bool isNeedPay)
{
    QVariantMap params = id("liveId", liveId);
    params.insert(id("cameraId", cameraId));
    return freshCall<PhoneAncLiveUrlOperation>(isNeedPay ? "live.getAncAuthSourceById" : "live.getAncSourceById", params);
}

OperationPtr PhoneAncLiveUrlOperation::getTVLiveUrlById(qint64 liveId, qint64 liveType)
{
    QVariantMap params = id("liveId", liveId);
    params.insert(id("liveType", liveType));
    return freshCall<PhoneAncLiveUrlOperation>("live.getAncSourceById", params);
}

OperationPtr PhoneLiveUrlOperation::getLiveUrlByID(qint64 liveId, bool isCheck, bool isNeedPay)
{
    // Paid and checked gives live.getSourceById, paid alone live.getInfoById, checked alone
    // live.getById. With neither flag the name is plain getById, without the "live." prefix.
    const char *key = isNeedPay ? (isCheck ? "live.getSourceById" : "live.getInfoById") : (isCheck ? "live.getById" : "getById");
    return freshCall<PhoneLiveUrlOperation>(key, id("liveId", liveId));
}

OperationPtr LiveOnLineOperation::liveOnLine(qint64 actId)
{
    // The event's id is sent as "activityId" here, not as "actId" like in the calls above.
    return serviceCall<LiveOnLineOperation>(QStringLiteral("live.user.online"), id("activityId", actId), ReplyCache::Off,
                                            TestTwin::Yes);
}

OperationPtr OnLineOperation::buildOperationWithParams(const QVariantMap &params)
{
    return freshCall<OnLineOperation>("live.userOnline", params);
}
