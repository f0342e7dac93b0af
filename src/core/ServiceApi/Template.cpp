#include "ServiceApi/Template.h"

OperationPtr Template::buildOperation(JsonHttpOperationDelegate *delegate, qint64 channelId, const QString &type)
{
    QVariantMap params{{QStringLiteral("channelId"), QString::number(channelId)}};
    if (!type.isEmpty())
        params.insert(QStringLiteral("type"), type);
    return serviceCall<Template>(delegate, QStringLiteral("channel.getDetail"), params, ReplyCache::On);
}

OperationPtr Template::buildSubOperation(JsonHttpOperationDelegate *delegate, qint64 subjectId)
{
    return serviceCall<Template>(delegate, QStringLiteral("channel.special"),
                                 {{QStringLiteral("subjectId"), QString::number(subjectId)}}, ReplyCache::On);
}

OperationPtr TrumpChannelList::buildOperation(JsonHttpOperationDelegate *delegate)
{
    return PhoneJsonHttpOperation::buildOperation(delegate, QStringLiteral("GET"), QStringLiteral("channel/getWPDetail"), {},
                                                  &restObjectMapping());
}
