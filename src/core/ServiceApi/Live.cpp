#include "ServiceApi/Live.h"

static QVariantMap id(const char *name, qint64 id) { return {{QString::fromLatin1(name), QString::number(id)}}; }

OperationPtr phoneActivityLiveOperation::getActivityLiveInfoById(JsonHttpOperationDelegate *delegate, qint64 actId)
{
    return freshCall<phoneActivityLiveOperation>(delegate, "live.getActivityInfoById", id("actId", actId));
}

OperationPtr phoneActivityLiveOperation::getActivityLiveUrlById(JsonHttpOperationDelegate *delegate, qint64 actId, qint64 cameraId)
{
    QVariantMap params = id("actId", actId);
    if (cameraId != actId)
        params.insert(id("cameraId", cameraId));
    return freshCall<phoneActivityLiveOperation>(delegate, "live.getActivitySourceById", params);
}

OperationPtr PhoneAncLiveUrlOperation::getAncLiveInfoById(JsonHttpOperationDelegate *delegate, qint64 liveId, bool isNeedPay)
{
    return freshCall<PhoneAncLiveUrlOperation>(delegate, isNeedPay ? "live.getAncAuthInfoById" : "live.getAncInfoById",
                                               id("liveId", liveId));
}

OperationPtr PhoneAncLiveUrlOperation::getAncLiveUrlById(JsonHttpOperationDelegate *delegate, qint64 liveId, qint64 cameraId, bool isNeedPay)
{
    QVariantMap params = id("liveId", liveId);
    params.insert(id("cameraId", cameraId));
    return freshCall<PhoneAncLiveUrlOperation>(delegate, isNeedPay ? "live.getAncAuthSourceById" : "live.getAncSourceById", params);
}

OperationPtr PhoneAncLiveUrlOperation::getTVLiveUrlById(JsonHttpOperationDelegate *delegate, qint64 liveId, qint64 liveType)
{
    QVariantMap params = id("liveId", liveId);
    params.insert(id("liveType", liveType));
    return freshCall<PhoneAncLiveUrlOperation>(delegate, "live.getAncSourceById", params);
}

OperationPtr PhoneLiveUrlOperation::getLiveUrlByID(JsonHttpOperationDelegate *delegate, qint64 liveId, bool isCheck, bool isNeedPay)
{
    const char *key = isNeedPay ? (isCheck ? "live.getSourceById" : "live.getInfoById") : (isCheck ? "live.getById" : "getById");
    return freshCall<PhoneLiveUrlOperation>(delegate, key, id("liveId", liveId));
}

OperationPtr LiveOnLineOperation::liveOnLineWithDelegate(JsonHttpOperationDelegate *delegate, qint64 actId)
{
    return serviceCall<LiveOnLineOperation>(delegate, QStringLiteral("live.user.online"), id("activityId", actId), ReplyCache::Off,
                                            TestTwin::Yes);
}

OperationPtr OnLineOperation::buildOperationWithParams(const QVariantMap &params, JsonHttpOperationDelegate *delegate)
{
    return freshCall<OnLineOperation>(delegate, "live.userOnline", params);
}
