#pragma once
#include "NetworkModel/ServiceCall.h"

// Likes of a video, and the votes that fans give to a star in an anchor's room.

class SupportObject : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(SupportObject, PhoneRestAutoMappingObject)
    VALUE(up)
    VALUE(down)
    VALUE(playCount)
};

class SupportOperation : public JsonData
{
    Q_GADGET
    RECORD(SupportOperation, JsonData)
    DATA_ONE(SupportObject)
    static OperationPtr getSupport(qint64 videoId);
    static OperationPtr postSupport(qint64 videoId, const QString &support);    // "1" likes, "0" dislikes
};

class UserVotesData : public PhoneRestAutoMappingObject // what the viewer has left
{
    Q_GADGET
    RECORD(UserVotesData, PhoneRestAutoMappingObject)
    VALUE(votes)
    VALUE(msg)
};

// The two queries are signed in their parameters, a vote in its header.
class UserVotesOperation : public JsonData
{
    Q_GADGET
    RECORD(UserVotesOperation, JsonData)
    DATA_ONE(UserVotesData)
    static OperationPtr buildOperationWithParams(const QVariantMap &params);
    static OperationPtr ofSignedInUser();               // none without a uuid
};

class StarVotesData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(StarVotesData, PhoneRestAutoMappingObject)
    VALUE(votesNum)
    VALUE(votesAniNum)
    VALUE(rank)
    VALUE(status)
};

class StarVotesOperation : public JsonData
{
    Q_GADGET
    RECORD(StarVotesOperation, JsonData)
    DATA_ONE(StarVotesData)
    static OperationPtr buildOperationWithParams(const QVariantMap &params);
    static OperationPtr ofStar(qint64 sid);
};

class VoteData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(VoteData, PhoneRestAutoMappingObject)
    VALUE(result)
};

class VoteOperation : public JsonData
{
    Q_GADGET
    RECORD(VoteOperation, JsonData)
    DATA_ONE(VoteData)
    static OperationPtr buildOperationWithBody(const QVariantMap &body, const QVariantMap &header);
    static OperationPtr forStar(qint64 sid);            // by the signed-in user
};
