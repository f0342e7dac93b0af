#include "ServiceApi/Comments.h"

OperationPtr CommentConn::buildGetVideoCommentsOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return freshCall<CommentConn>(delegate, "comment.read", params);
}

OperationPtr CommentConn::buildGetTopCommentsOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return freshCall<CommentConn>(delegate, "comment.top", params);
}

OperationPtr CommentConn::buildSubmitCommentOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return freshCall<CommentConn>(delegate, "comment.write", params);
}

OperationPtr CommentConn::buildUpVideoCommentsOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return freshCall<CommentConn>(delegate, "comment.up", params);
}

OperationPtr CommentConn::buildGetMyCommentsOperation(JsonHttpOperationDelegate *delegate, const QVariantMap &params)
{
    return freshCall<CommentConn>(delegate, "comment.myComments", params);
}
