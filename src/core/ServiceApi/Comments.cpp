#include "ServiceApi/Comments.h"

OperationPtr CommentConn::buildGetVideoCommentsOperation(const QVariantMap &params)
{
    return freshCall<CommentConn>("comment.read", params);
}

OperationPtr CommentConn::buildGetTopCommentsOperation(const QVariantMap &params)
{
    return freshCall<CommentConn>("comment.top", params);
}

OperationPtr CommentConn::buildSubmitCommentOperation(const QVariantMap &params)
{
    return freshCall<CommentConn>("comment.write", params);
}

OperationPtr CommentConn::buildUpVideoCommentsOperation(const QVariantMap &params)
{
    return freshCall<CommentConn>("comment.up", params);
}

OperationPtr CommentConn::buildGetMyCommentsOperation(const QVariantMap &params)
{
    return freshCall<CommentConn>("comment.myComments", params);
}
