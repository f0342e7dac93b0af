#pragma once
#include "NetworkModel/ServiceCall.h"

// The bullet comments of an anchor's room, which polls the service for them like for anything else.

class Barrage : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(Barrage, PhoneRestAutoMappingObject)
    VALUE(nickName)
    VALUE(avatar)
    VALUE(createTime)
    VALUE(pos)
    VALUE(barrageContent)
};

class BarrageData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(BarrageData, PhoneRestAutoMappingObject)
    MANY(Barrage, datas)
    VALUE(total)
    VALUE(interval)                                     // seconds until the next poll
    VALUE(currentTimeKey)                               // its cursor
};

class BarrageOperation : public JsonData
{
    Q_GADGET
    RECORD(BarrageOperation, JsonData)
    DATA_ONE(BarrageData)
    // "videoId", "category" and "currentTimeKey", which is "0" at first.
    static OperationPtr buildOperationWithParams(const QVariantMap &params)
    {
        return freshCall<BarrageOperation>("barrage.read", params);
    }
};
