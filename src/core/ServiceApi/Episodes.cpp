#include "ServiceApi/Episodes.h"

OperationPtr VideoListOperation::getVideosListByParams(const QString &url, JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return PhoneJsonHttpOperation::buildOperation(delegate, QStringLiteral("GET"), url, params, &restObjectMapping(), false);
}

OperationPtr DownloadListOperation::getDownloadListByParams(const QVariantMap &params, JsonHttpOperationDelegate *delegate)
{
    return freshCall<DownloadListOperation>(delegate, "VOD.DownloadList", params);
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

OperationPtr InteractionTipsOperation::getInteractionDataWith(const QVariant &videoId, JsonHttpOperationDelegate *delegate)
{
    return freshCall<InteractionTipsOperation>(delegate, "VOD.InteractionWeb", {{QStringLiteral("videoId"), text(videoId)}});
}
