#include "ServiceApi/Votes.h"

OperationPtr SupportOperation::getSupport(JsonHttpOperationDelegate *delegate, qint64 videoId)
{
    return freshCall<SupportOperation>(delegate, "video.getSupport", {{QStringLiteral("videoId"), QString::number(videoId)}});
}

OperationPtr SupportOperation::postSupport(JsonHttpOperationDelegate *delegate, qint64 videoId, const QString &support)
{
    return freshCall<SupportOperation>(delegate, "video.support",
                                       {{QStringLiteral("videoId"), QString::number(videoId)}, {QStringLiteral("op"), support}});
}

OperationPtr UserVotesOperation::buildOperationWithParams(const QVariantMap &params, JsonHttpOperationDelegate *delegate)
{
    return freshCall<UserVotesOperation>(delegate, "funs.query", params);
}

OperationPtr StarVotesOperation::buildOperationWithParams(const QVariantMap &params, JsonHttpOperationDelegate *delegate)
{
    return freshCall<StarVotesOperation>(delegate, "star.query", params);
}

OperationPtr VoteOperation::buildOperationWithBody(const QVariantMap &body, const QVariantMap &header, JsonHttpOperationDelegate *delegate)
{
    return serviceCall<VoteOperation>(delegate, QStringLiteral("vote.add"), {}, ReplyCache::Off, TestTwin::No, CallBody{body, header});
}
