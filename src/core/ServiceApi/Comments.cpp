#include "ServiceApi/Comments.h"

static OperationPtr call(JsonHttpOperationDelegate *delegate, const char *key, const QVariantMap &params)
{
    return serviceCall<CommentConn>(delegate, QString::fromLatin1(key), params, ReplyCache::Off);
}

OperationPtr CommentConn::buildGetVideoCommentsOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return call(delegate, "comment.read", params);
}

OperationPtr CommentConn::buildGetTopCommentsOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return call(delegate, "comment.top", params);
}

OperationPtr CommentConn::buildSubmitCommentOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return call(delegate, "comment.write", params);
}

OperationPtr CommentConn::buildUpVideoCommentsOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return call(delegate, "comment.up", params);
}

OperationPtr CommentConn::buildGetMyCommentsOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return call(delegate, "comment.myComments", params);
}
