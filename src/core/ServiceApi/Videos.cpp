#include "ServiceApi/Videos.h"

void PhoneVideoInfo::map(RestObjectMapping &table)
{
    table.renameKey(QStringLiteral("videoActivityInfo"), QStringLiteral("hudong"));
    table.renameKey(QStringLiteral("interactionInfoSwitch"), QStringLiteral("videoHudong"));
}

OperationPtr PhoneVideoUrlOperation::getVideoInfo(JsonHttpOperationDelegate *delegate, qint64 videoId)
{
    return freshCall<PhoneVideoUrlOperation>(delegate, "video.getVideoInfo", {{QStringLiteral("videoId"), QString::number(videoId)}});
}

void VideoAuthentication::map(RestObjectMapping &table)
{
    table.renameKey(QStringLiteral("DLNASources"), QStringLiteral("shadowSources"));
    table.renameKey(QStringLiteral("duration"), QStringLiteral("time"));
}

OperationPtr PhoneVideoSourceOperation::getSourceWithVideoId(qint64 videoId, const QString &guid, JsonHttpOperationDelegate *delegate)
{
    QVariantMap params{{QStringLiteral("videoId"), QString::number(videoId)}};
    if (!guid.isEmpty())
        params.insert(QStringLiteral("guid"), guid);
    return freshCall<PhoneVideoSourceOperation>(delegate, "video.getSource", params);
}

OperationPtr PostVVDataOperation::postVVDataById(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return serviceCall<PostVVDataOperation>(delegate, QStringLiteral("bxr.postvvdata"), params, ReplyCache::On);
}
