#pragma once
#include "NetworkModel/RIVORequestOperation.h"

// What the bullet-comment service and its broker say. A record that lacks a field fails to map, unless it is OPTIONAL.

class BarrageReply : public RestAutoMappingObject, public RIVOReplyModelProtocol
{
    Q_GADGET
    RECORD(BarrageReply, RestAutoMappingObject)
    VALUE(err_code)
    VALUE(err_msg)
public:
    bool validate() const override { return integer(err_code) == 200; }
};

class BarrageAuthTokenData : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(BarrageAuthTokenData, RestAutoMappingObject)
    VALUE(clientId)
    VALUE(account)
    VALUE(password)
    VALUE(topic)
    OPTIONAL(tryCount)                                  // push retries before polling; 0: no limit
    VALUE(ping)                                         // seconds
    OPTIONAL(tryInterval)
    VALUE(syringe_addr)                                 // the broker
    VALUE(syringe_port)
    OPTIONAL(c)                                         // 1: poll
public:
    qint32 secondsBetweenTries() const { return integer(tryInterval) > 0 ? qint32(std::min<qint64>(integer(tryInterval), INT_MAX)) : 10; }
};

class BarrageAuthToken : public BarrageReply
{
    Q_GADGET
    RECORD(BarrageAuthToken, BarrageReply)
    ONE(BarrageAuthTokenData, data)
};

class BarrageLiveBody : public RestAutoMappingObject    // one comment
{
    Q_GADGET
    RECORD(BarrageLiveBody, RestAutoMappingObject)
    OPTIONAL(uuid)
    OPTIONAL(nickName)
    OPTIONAL(createTime)
    OPTIONAL(barrageContent)
    OPTIONAL(avatar)
    OPTIONAL(fontSize)
    OPTIONAL(fontColor)
    OPTIONAL(showType)
    OPTIONAL(userLevel)
    OPTIONAL(isVip)
    OPTIONAL(type)                                      // 0 plain, 1 of a high level unless it says otherwise, 3 a product's notice
    OPTIONAL(grade)
    OPTIONAL(productId)
    OPTIONAL(count)
    OPTIONAL(tip)                                       // the text of a notice
    OPTIONAL(targetUuid)
};

class BarrageLiveReadResponse : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(BarrageLiveReadResponse, RestAutoMappingObject)
    MANY(BarrageLiveBody, datas)
    VALUE(total)
    VALUE(interval)                                     // seconds until the next poll
    VALUE(currentTimeKey)                               // its cursor
    OPTIONAL(c)                                         // 2: go over to push
};

class BarrageLiveReadResponseData : public BarrageReply
{
    Q_GADGET
    RECORD(BarrageLiveReadResponseData, BarrageReply)
    ONE(BarrageLiveReadResponse, data)
};

class BarrageLiveRead : public RestAutoMappingObject    // a pushed message
{
    Q_GADGET
    RECORD(BarrageLiveRead, RestAutoMappingObject)
    VALUE(id)
    OPTIONAL(online)
    OPTIONAL(total)
    ONE(BarrageLiveBody, datas)                         // on the wire, JSON inside a text
};

class BarrageLiveWriteData : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(BarrageLiveWriteData, RestAutoMappingObject)
    VALUE(uuid)
    VALUE(channel)
    VALUE(category)
    OPTIONAL(clientId)
    VALUE(videoId)
    VALUE(videoName)
    OPTIONAL(pos)
    VALUE(barrageContent)
    OPTIONAL(fontSize)
    OPTIONAL(fontColor)
    VALUE(device)
    OPTIONAL(displayPosition)
    OPTIONAL(showType)
public:
    QString ticket;                                     // no field of the form: it travels as a header
};

class BarrageLiveWriteResponse : public BarrageReply
{
    Q_GADGET
    RECORD(BarrageLiveWriteResponse, BarrageReply)
    OPTIONAL(sendInterval)
};
