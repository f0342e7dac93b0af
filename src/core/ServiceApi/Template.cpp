#include "ServiceApi/Template.h"

OperationPtr Template::buildOperation(qint64 channelId, const QString &type)
{
    QVariantMap params{{QStringLiteral("channelId"), QString::number(channelId)}};
    if (!type.isEmpty())
        params.insert(QStringLiteral("type"), type);
    return serviceCall<Template>(QStringLiteral("channel.getDetail"), params, ReplyCache::On);
}

OperationPtr Template::buildSubOperation(qint64 subjectId)
{
    return serviceCall<Template>(QStringLiteral("channel.special"),
                                 {{QStringLiteral("subjectId"), QString::number(subjectId)}}, ReplyCache::On);
}

OperationPtr TrumpChannelList::buildOperation()
{
    return PhoneJsonHttpOperation::buildOperation(QStringLiteral("GET"), QStringLiteral("channel/getWPDetail"), {},
                                                  &restObjectMapping());
}
