/*
 * Declares the replies about live broadcasts and the operations that ask for them. The three
 * operations that fetch information or addresses share one reply record, so a caller reads an
 * event, a room or a channel in the same way. Viewer counts come through two operations of their
 * own with small records. The static builders only return an operation, and the answer is read
 * from its typed data afterwards.
 */
#pragma once
#include "ServiceApi/Videos.h"

// Live events with their cameras, anchors' rooms and television channels.

class LiveCameraData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(LiveCameraData, PhoneRestAutoMappingObject)
    VALUE(cameraId)
    VALUE(cameraName)
    VALUE(cameraDesc)
    VALUE(cameraIcon)
    VALUE(cameraPic)
};

// Renaming or dropping a field here changes what the event, room and plain live operations can all
// read, since each declares this record as its data.
class PhoneLiveUrlObject : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(PhoneLiveUrlObject, PhoneRestAutoMappingObject)
    MANY(PhoneVideoSource, videoSources)
    VALUE(name)
    VALUE(desc)
    VALUE(commentType)                                  // of its bullet comments, when it has any
    VALUE(commentId)
    VALUE(reviewState)                                  // not 0: plays on Wi-Fi only
    VALUE(redirectUrl)
    VALUE(imageUrl)
    VALUE(pcUrl)
    MANY(AuthFailedButtonData, middle)
    VALUE(info)
    VALUE(shareImageUrl)
    VALUE(shareTitle)
    VALUE(shareUrl)
    VALUE(shareDesc)
    ONE(AuthFailedButtonData, bottom)
    VALUE(speakUrl)
    MANY(VideoActivityInfo, hudong)
    MANY(LiveCameraData, cameraList)
    ONE(VideoActivityInfo, cameraButton)
    VALUE(countdown)                                    // seconds until it starts
    VALUE(sourceId)
    VALUE(defaultCameraId)
};

// Both calls fill the same record, so the reply's type doesn't tell which of them was made. The
// second needs a camera; a caller without one passes actId twice.
class phoneActivityLiveOperation : public JsonData
{
    Q_GADGET
    RECORD(phoneActivityLiveOperation, JsonData)
    DATA_ONE(PhoneLiveUrlObject)
    static OperationPtr getActivityLiveInfoById(qint64 actId);
    // The event's own id as the camera stands for the service's choice.
    static OperationPtr getActivityLiveUrlById(qint64 actId, qint64 cameraId);
};

// For a room, isNeedPay selects the "Auth" variant of the method both for the information and for
// the address.
class PhoneAncLiveUrlOperation : public JsonData
{
    Q_GADGET
    RECORD(PhoneAncLiveUrlOperation, JsonData)
    DATA_ONE(PhoneLiveUrlObject)
    static OperationPtr getAncLiveInfoById(qint64 liveId, bool isNeedPay);
    static OperationPtr getAncLiveUrlById(qint64 liveId, qint64 cameraId, bool isNeedPay);
    // Uses the same service method as an unpaid room, but sends liveType where the room sends
    // cameraId. There is no paid variant.
    static OperationPtr getTVLiveUrlById(qint64 liveId, qint64 liveType);
};

// The two flags only choose the service method; the request itself carries nothing but liveId.
class PhoneLiveUrlOperation : public JsonData
{
    Q_GADGET
    RECORD(PhoneLiveUrlOperation, JsonData)
    DATA_ONE(PhoneLiveUrlObject)
    static OperationPtr getLiveUrlByID(qint64 liveId, bool isCheck, bool isNeedPay);
};

// An entry of the `camera` list in LiveOnLineData. The figure for the whole event is a separate
// field there, `total`, and isn't summed up from these entries here.
class LiveCameraOnLineData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(LiveCameraOnLineData, PhoneRestAutoMappingObject)
    VALUE(cid)
    VALUE(num)
};

class LiveOnLineData : public PhoneRestAutoMappingObject       // the viewers of an event
{
    Q_GADGET
    RECORD(LiveOnLineData, PhoneRestAutoMappingObject)
    VALUE(total)
    MANY(LiveCameraOnLineData, camera)
};

class LiveOnLineOperation : public JsonData
{
    Q_GADGET
    RECORD(LiveOnLineOperation, JsonData)
    DATA_ONE(LiveOnLineData)
    static OperationPtr liveOnLine(qint64 actId);
};

class OnLineData : public PhoneRestAutoMappingObject    // the viewers and likes of an anchor's room
{
    Q_GADGET
    RECORD(OnLineData, PhoneRestAutoMappingObject)
    VALUE(num)
    VALUE(likeNum)
};

// The caller supplies the complete parameter map, names included, and it is sent unchanged.
class OnLineOperation : public JsonData
{
    Q_GADGET
    RECORD(OnLineOperation, JsonData)
    DATA_ONE(OnLineData)
    static OperationPtr buildOperationWithParams(const QVariantMap &params);
};
