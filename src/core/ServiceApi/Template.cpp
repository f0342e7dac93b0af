#include "ServiceApi/Template.h"
#include "NetworkModel/JsonDataCache.h"
#include "platform/NotificationCenter.h"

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

void TrumpChannelList::changeKept(const std::function<void(TrumpChannelData &card)> &change)
{
    const QString key = buildOperation()->key;
    const auto kept = record<TrumpChannelList>(JsonDataCache::singleton().loadFromDiskWithKey(key));
    if (!kept)
        return;
    for (const auto &card : kept->dataRecords())
        change(*card);
    JsonDataCache::singleton().saveData(objectOf(kept), key);
    NotificationCenter::post(keptCardsChangedNotification, objectOf(kept));
}

void TrumpChannelList::keepFavorites(const QList<qint64> &videoIds, bool isFavorite)
{
    changeKept([&](TrumpChannelData &card) {
        if (videoIds.contains(integer(card.videoId)))
            card.isFavorite = int(isFavorite);
    });
}
