#pragma once
#include "NetworkModel/ServiceCall.h"

// Pages that the service lays out: a list of sections, each with a kind of cell and what its cells show.

class UpdateListItem : public PhoneRestAutoMappingObject       // one of the newest episodes
{
    Q_GADGET
    RECORD(UpdateListItem, PhoneRestAutoMappingObject)
    VALUE(index)
    VALUE(videoId)
};

class TemplateData : public PhoneRestAutoMappingObject  // a cell, and where a tap leads
{
    Q_GADGET
    RECORD(TemplateData, PhoneRestAutoMappingObject)
    VALUE(name)
    VALUE(jumpType)                                     // "videoplayer", "liveplayer", "concertliveplayer", "subjectpage",
                                                        // "videolibrary", "webview", "browser" or "otherapp"
    VALUE(subjectId)
    VALUE(picUrl)
    VALUE(playUrl)
    VALUE(icon)
    VALUE(tag)
    VALUE(desc)
    VALUE(videoId)
    VALUE(hotDegree)
    VALUE(hotType)                                      // the trend in a list of ranks
    VALUE(playTimeIconUrl)
    VALUE(webUrl)
    VALUE(splitItem)                                    // what the library is filtered by
    VALUE(ext)
    VALUE(canShare)
    VALUE(libId)
    VALUE(channelId)
    VALUE(jumpChannel)                                  // 1: switches to the channel's tab
    VALUE(activityId)
    VALUE(cid)
    VALUE(rootId)
    VALUE(ended)
    VALUE(isFormal)                                     // a full episode
    MANY(UpdateListItem, updateList)
};

class TemplateItem : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(TemplateItem, RestAutoMappingObject)
    VALUE(type)
    MANY(TemplateData, templateData)
};

class Template : public JsonData
{
    Q_GADGET
    RECORD(Template, JsonData)
    DATA_MANY(TemplateItem)
    QList<std::shared_ptr<TemplateItem>> items() const { return dataRecords(); }
    static OperationPtr buildOperation(qint64 channelId, const QString &type);
    static OperationPtr buildSubOperation(qint64 subjectId);
};

class TrumpChannelData : public TemplateData            // a featured card
{
    Q_GADGET
    RECORD(TrumpChannelData, TemplateData)
    VALUE(isFavorite)
    VALUE(admireCount)
    VALUE(image)
};

class TrumpChannelList : public JsonData
{
    Q_GADGET
    RECORD(TrumpChannelList, JsonData)
    DATA_MANY(TrumpChannelData)
    static OperationPtr buildOperation();
};
