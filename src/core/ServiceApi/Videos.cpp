#include "ServiceApi/Videos.h"

void PhoneVideoInfo::map(RestObjectMapping &table)
{
    table.renameKey(QStringLiteral("videoActivityInfo"), QStringLiteral("hudong"));
    table.renameKey(QStringLiteral("interactionInfoSwitch"), QStringLiteral("videoHudong"));
}

OperationPtr PhoneVideoUrlOperation::getVideoInfo(qint64 videoId)
{
    return freshCall<PhoneVideoUrlOperation>("video.getVideoInfo", {{QStringLiteral("videoId"), QString::number(videoId)}});
}

void VideoAuthentication::map(RestObjectMapping &table)
{
    table.renameKey(QStringLiteral("DLNASources"), QStringLiteral("shadowSources"));
    table.renameKey(QStringLiteral("duration"), QStringLiteral("time"));
}

OperationPtr PhoneVideoSourceOperation::getSourceWithVideoId(qint64 videoId, const QString &guid)
{
    QVariantMap params{{QStringLiteral("videoId"), QString::number(videoId)}};
    if (!guid.isEmpty())
        params.insert(QStringLiteral("guid"), guid);
    return freshCall<PhoneVideoSourceOperation>("video.getSource", params);
}

OperationPtr PostVVDataOperation::postVVDataById(const QVariantMap &params)
{
    return serviceCall<PostVVDataOperation>(QStringLiteral("bxr.postvvdata"), params, ReplyCache::On);
}
