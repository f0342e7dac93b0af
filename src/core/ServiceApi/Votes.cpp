#include "ServiceApi/Votes.h"

OperationPtr SupportOperation::getSupport(JsonHttpOperationDelegate *delegate, qint64 videoId)
{
    return serviceCall<SupportOperation>(delegate, QStringLiteral("video.getSupport"),
                                         {{QStringLiteral("videoId"), QString::number(videoId)}}, ReplyCache::Off);
}

OperationPtr SupportOperation::postSupport(JsonHttpOperationDelegate *delegate, qint64 videoId, const QString &support)
{
    return serviceCall<SupportOperation>(delegate, QStringLiteral("video.support"),
                                         {{QStringLiteral("videoId"), QString::number(videoId)}, {QStringLiteral("op"), support}},
                                         ReplyCache::Off);
}

OperationPtr UserVotesOperation::buildOperationWithParams(const QVariantMap &params, JsonHttpOperationDelegate *delegate)
{
    return serviceCall<UserVotesOperation>(delegate, QStringLiteral("funs.query"), params, ReplyCache::Off);
}

OperationPtr StarVotesOperation::buildOperationWithParams(const QVariantMap &params, JsonHttpOperationDelegate *delegate)
{
    return serviceCall<StarVotesOperation>(delegate, QStringLiteral("star.query"), params, ReplyCache::Off);
}

OperationPtr VoteOperation::buildOperationWithBody(const QVariantMap &body, const QVariantMap &header, JsonHttpOperationDelegate *delegate)
{
    return serviceCall<VoteOperation>(delegate, QStringLiteral("vote.add"), {}, ReplyCache::Off, TestTwin::No, CallBody{body, header});
}
