#pragma once
#include "NetworkModel/ServiceCall.h"
#include "NetworkModel/ZoderiJsonPageableData.h"

class OriginComment : public RestAutoMappingObject      // what a comment replies to
{
    Q_GADGET
    RECORD(OriginComment, RestAutoMappingObject)
    VALUE(commentId)
    VALUE(commentBy)
    VALUE(commentAvatar)
    VALUE(comment)
    VALUE(date)
    VALUE(videoId)
    VALUE(videoName)
    VALUE(up)
};

class CommentData : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(CommentData, RestAutoMappingObject)
    VALUE(commentId)
    VALUE(commentBy)
    VALUE(comment)
    VALUE(date)
    VALUE(commentAvatar)
    ONE(OriginComment, originComment)
    VALUE(videoId)
    VALUE(from)                                         // "pad", "phone", else a computer
    VALUE(videoName)
    VALUE(up)
    VALUE(upStatus)                                     // whether the viewer liked it here; not from the service
public:
    static void map(RestObjectMapping &table) { table.removeKey(QStringLiteral("upStatus")); }
    QString key() const override { return QString::number(integer(commentId)); }
};

class CommentConn : public ZoderiJsonPageableData
{
    Q_GADGET
    RECORD(CommentConn, ZoderiJsonPageableData)
    DATA_MANY(CommentData)
    PAGES_DATA
    static OperationPtr buildGetVideoCommentsOperation(const QVariantMap &params);
    static OperationPtr buildGetTopCommentsOperation(const QVariantMap &params);
    static OperationPtr buildSubmitCommentOperation(const QVariantMap &params);
    static OperationPtr buildUpVideoCommentsOperation(const QVariantMap &params);
    static OperationPtr buildGetMyCommentsOperation(const QVariantMap &params);
};
