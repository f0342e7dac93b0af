#include "ServiceApi/Episodes.h"

OperationPtr VideoListOperation::getVideosListByParams(const QString &url, const QVariantMap &params)
{
    return PhoneJsonHttpOperation::buildOperation(QStringLiteral("GET"), url, params, &restObjectMapping(), false);
}

OperationPtr DownloadListOperation::getDownloadListByParams(const QVariantMap &params)
{
    return freshCall<DownloadListOperation>("VOD.DownloadList", params);
}

void InteractionTipsModel::map(RestObjectMapping &table)
{
    table.mapOneKeysToProperties({{QStringLiteral("title"), QStringLiteral("tips")},
                                  {QStringLiteral("smallImage"), QStringLiteral("iconUrl")},
                                  {QStringLiteral("vScreenUrl"), QStringLiteral("pUrl")},
                                  {QStringLiteral("fScreenUrl"), QStringLiteral("lUrl")},
                                  {QStringLiteral("startTime"), QStringLiteral("fire")},
                                  {QStringLiteral("expTime"), QStringLiteral("last")}});
}

OperationPtr InteractionTipsOperation::getInteractionDataWith(const QVariant &videoId)
{
    return freshCall<InteractionTipsOperation>("VOD.InteractionWeb", {{QStringLiteral("videoId"), text(videoId)}});
}
