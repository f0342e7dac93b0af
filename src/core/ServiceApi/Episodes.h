#pragma once
#include "NetworkModel/ServiceCall.h"
#include "NetworkModel/ZoderiJsonPageableData.h"

// The episodes of a series, to be watched or downloaded, and the tips shown over a video.

class PhoneDownloadSource : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(PhoneDownloadSource, PhoneRestAutoMappingObject)
    VALUE(definition)
    VALUE(name)
    VALUE(url)                                          // for a dispatcher: follows one of `videoDomains`
};

class VideoListObject : public PhoneRestAutoMappingObject      // an episode
{
    Q_GADGET
    RECORD(VideoListObject, PhoneRestAutoMappingObject)
    VALUE(videoId)
    VALUE(image)
    VALUE(desc)
    VALUE(videoIndex)
    VALUE(name)
    VALUE(playCount)
    VALUE(time)                                         // seconds
    VALUE(isFull)
    VALUE(downloadTag)                                  // the download chooser keeps its own state here, too
    VALUE(icon)
    VALUE(collectionId)
    VALUE(collectionName)
    VALUE(collectionImage)
    VALUE(rootId)                                       // "rootid"
    VALUE(isvip)
    MANY(PhoneDownloadSource, downloadUrl)
public:
    static void map(RestObjectMapping &table) { table.renameKey(QStringLiteral("rootId"), QStringLiteral("rootid")); }
    QString key() const override { return QString::number(integer(videoId)); }
};

class VideoListOperation : public PhoneJsonPageableData
{
    Q_GADGET
    RECORD(VideoListOperation, PhoneJsonPageableData)
    VALUE(ver)
    VALUE(reqid)
    DATA_MANY(VideoListObject, QStringLiteral("ver"), QStringLiteral("reqid"))
    PAGES_DATA
    // `url` is that of the tab, a VideoListCategory.
    static OperationPtr getVideosListByParams(const QString &url, const QVariantMap &params);
};

class DownloadCheckData : public PhoneRestAutoMappingObject    // a definition that may be downloaded
{
    Q_GADGET
    RECORD(DownloadCheckData, PhoneRestAutoMappingObject)
    VALUE(name)
    VALUE(short_name)
    VALUE(needPay)                                      // 1: members only
    VALUE(definition)
    VALUE(tips)
};

class DownloadListData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(DownloadListData, PhoneRestAutoMappingObject)
    MANY(VideoListObject, list)
    LIST(videoDomains)                                  // texts
    MANY(DownloadCheckData, definitionList)
};

class DownloadListOperation : public PhoneJsonPageableData
{
    Q_GADGET
    RECORD(DownloadListOperation, PhoneJsonPageableData)
    VALUE(ver)
    VALUE(reqid)
    DATA_ONE(DownloadListData, QStringLiteral("ver"), QStringLiteral("reqid"))
    PAGES_LIST(DownloadListData, list)
    static OperationPtr getDownloadListByParams(const QVariantMap &params);
};

class InteractionTipsModel : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(InteractionTipsModel, PhoneRestAutoMappingObject)
    VALUE(tips)
    VALUE(iconUrl)
    VALUE(pUrl)                                         // the page it opens in the portrait player
    VALUE(lUrl)                                         // and in the full-screen one
    VALUE(fire)                                         // seconds of play time
    VALUE(last)                                         // seconds
public:
    static void map(RestObjectMapping &table);          // either name counts
};

class InteractionTipsOperation : public JsonData
{
    Q_GADGET
    RECORD(InteractionTipsOperation, JsonData)
    DATA_MANY(InteractionTipsModel)
    static OperationPtr getInteractionDataWith(const QVariant &videoId);
};

class VideoDetailData : public PhoneRestAutoMappingObject      // a film of the members' list
{
    Q_GADGET
    RECORD(VideoDetailData, PhoneRestAutoMappingObject)
    VALUE(name)
    VALUE(image)
    VALUE(tag)
    VALUE(icon)
    VALUE(videoId)
    VALUE(publishTime)
};

class ListDetailData : public RestAutoMappingObject     // an entry of a member's purchases
{
    Q_GADGET
    RECORD(ListDetailData, RestAutoMappingObject)
    VALUE(mainTitle)
    VALUE(subTitle)
    VALUE(status)
    VALUE(time)
};
