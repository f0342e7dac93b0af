#include "ServiceApi/Votes.h"
#include "BaseKit/Digest.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "platform/Bundle.h"
#include "platform/Clock.h"

OperationPtr SupportOperation::getSupport(qint64 videoId)
{
    return freshCall<SupportOperation>("video.getSupport", {{QStringLiteral("videoId"), QString::number(videoId)}});
}

OperationPtr SupportOperation::postSupport(qint64 videoId, const QString &support)
{
    return freshCall<SupportOperation>("video.support",
                                       {{QStringLiteral("videoId"), QString::number(videoId)}, {QStringLiteral("op"), support}});
}

OperationPtr UserVotesOperation::buildOperationWithParams(const QVariantMap &params)
{
    return freshCall<UserVotesOperation>("funs.query", params);
}

OperationPtr StarVotesOperation::buildOperationWithParams(const QVariantMap &params)
{
    return freshCall<StarVotesOperation>("star.query", params);
}

OperationPtr VoteOperation::buildOperationWithBody(const QVariantMap &body, const QVariantMap &header)
{
    return serviceCall<VoteOperation>(QStringLiteral("vote.add"), {}, ReplyCache::Off, TestTwin::No, CallBody{body, header});
}

// Signed calls

static QString voteSetting(const char *key)
{
    static const QVariantMap settings = Bundle::propertyList(QStringLiteral("VoteConfig"));
    return text(settings[key]);
}

static QVariantMap signedForVoting(const QString &identifier, QVariantMap params)
{
    const QString timestamp = QString::number(qint64(Clock::now() * 1000));
    params["timestamp"] = timestamp;
    params["X-HTTP-TOKEN"] = md5StringFromString(identifier + voteSetting("tokenConstant") + timestamp);
    return params;
}

OperationPtr UserVotesOperation::ofSignedInUser()
{
    const QString uuid = text(UserInfoAccesser::getUserInfo()->uuid);
    return uuid.isEmpty() ? nullptr : buildOperationWithParams(signedForVoting(uuid, {{"uuid", uuid}}));
}

OperationPtr StarVotesOperation::ofStar(qint64 sid)
{
    return buildOperationWithParams(signedForVoting(voteSetting("serviceWord"), {{"sid", QString::number(sid)}}));
}

OperationPtr VoteOperation::forStar(qint64 sid)
{
    const auto user = UserInfoAccesser::getUserInfo();
    QVariantMap body = signedForVoting(text(user->uuid), {{"sid", sid}, {"uuid", text(user->uuid)}, {"ticket", text(user->ticket)}});
    const QVariantMap header{{"X-HTTP-TOKEN", body.take("X-HTTP-TOKEN")}};
    return buildOperationWithBody(body, header);
}
