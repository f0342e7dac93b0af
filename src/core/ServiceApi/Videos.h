#pragma once
#include "NetworkModel/ServiceCall.h"

// What playing a video starts with: what it is, and whether and from where this viewer may play it.

class VideoListCategory : public PhoneRestAutoMappingObject    // a tab of episodes
{
    Q_GADGET
    RECORD(VideoListCategory, PhoneRestAutoMappingObject)
    VALUE(count)
    VALUE(title)
    VALUE(dataType)                                     // 0 comes in pages, 2 from the collection's own address
    VALUE(displayType)                                  // the layout of its cells
    VALUE(downloadType)
    VALUE(url)
    VALUE(playPvid)
};

class VideoActivityInfo : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(VideoActivityInfo, PhoneRestAutoMappingObject)
    VALUE(title)
    VALUE(img)
    VALUE(url)
};

class DownloadTips : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(DownloadTips, PhoneRestAutoMappingObject)
    VALUE(tag)                                          // 1001: no download, `tips` says why
    VALUE(tips)
};

class PhoneVideoInfo : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(PhoneVideoInfo, PhoneRestAutoMappingObject)
    VALUE(reviewState)
    VALUE(years)
    VALUE(pcUrl)
    VALUE(videoId)
    VALUE(director)
    VALUE(player)                                       // the cast
    VALUE(imageUrl)
    VALUE(publishTime)
    VALUE(videoName)
    VALUE(favorite)
    VALUE(collectionId)
    VALUE(collectionName)
    VALUE(collectionDesc)
    VALUE(collectionImage)
    VALUE(downloadable)
    VALUE(typeName)
    VALUE(pageCount)                                    // the page of the episode list that holds this video
    VALUE(time)                                         // seconds
    MANY(VideoListCategory, categoryList)
    ONE(VideoActivityInfo, videoActivityInfo)           // "hudong"
    VALUE(interactionInfoSwitch)                        // "videoHudong"
    ONE(DownloadTips, downloadTips)
public:
    static void map(RestObjectMapping &table);
};

class PhoneVideoUrlOperation : public JsonData
{
    Q_GADGET
    RECORD(PhoneVideoUrlOperation, JsonData)
    DATA_ONE(PhoneVideoInfo)
    static OperationPtr getVideoInfo(qint64 videoId);
};

class AuthFailedButtonData : public PhoneRestAutoMappingObject // a button or tip of the refusal panel
{
    Q_GADGET
    RECORD(AuthFailedButtonData, PhoneRestAutoMappingObject)
    VALUE(tag)                                          // what it does
    VALUE(title)
    VALUE(desc)
    VALUE(info)
};

class PhoneVideoSource : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(PhoneVideoSource, PhoneRestAutoMappingObject)
    VALUE(sourceId)
    VALUE(definition)
    VALUE(name)
    VALUE(url)                                          // for a dispatcher: follows one of `videoDomains`
};

class DLNAVideoSource : public PhoneRestAutoMappingObject      // the same for a renderer
{
    Q_GADGET
    RECORD(DLNAVideoSource, PhoneRestAutoMappingObject)
    VALUE(sourceId)
    VALUE(definition)
    VALUE(name)
    VALUE(url)
};

class VideoAuthentication : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(VideoAuthentication, PhoneRestAutoMappingObject)
    MANY(PhoneVideoSource, videoSources)
    LIST(videoDomains)                                  // texts, to be tried in order
    MANY(DLNAVideoSource, DLNASources)                  // "shadowSources"
    VALUE(reviewState)                                  // not 0: plays on Wi-Fi only
    VALUE(videoName)
    VALUE(typeName)
    VALUE(imageUrl)
    VALUE(adParams)
    VALUE(videoId)
    VALUE(pcUrl)
    MANY(AuthFailedButtonData, middle)
    VALUE(collectionId)
    VALUE(rootid)
    VALUE(isfull)
    VALUE(cid)
    VALUE(plid)
    VALUE(ispayment)
    VALUE(duration)                                     // "time", seconds
    VALUE(sovid)
    VALUE(soplid)
    ONE(AuthFailedButtonData, bottom)
    ONE(AuthFailedButtonData, freeTryTips)
    VALUE(info)
public:
    static void map(RestObjectMapping &table);
};

// A refusal (`err_code` isn't 200) has its `data` too: the panel, and the sources of the free trial if there is one.
class PhoneVideoSourceOperation : public JsonData
{
    Q_GADGET
    RECORD(PhoneVideoSourceOperation, JsonData)
    DATA_ONE(VideoAuthentication)
    static OperationPtr getSourceWithVideoId(qint64 videoId, const QString &guid);
};

class PostVVDataOperation : public JsonData             // counts a play; nobody reads the reply
{
    Q_GADGET
    RECORD(PostVVDataOperation, JsonData)
public:
    static void map(RestObjectMapping &table) { table = RestObjectMapping(staticRecordClass()); }
    static OperationPtr postVVDataById(const QVariantMap &params);
};
