/*
 * Builds the requests for the play history and the favourites, and prepares this device's records
 * for handing over to the account. Local records become one JSON text through recordsAsJson, which
 * the synchronising operations send with a type naming the list. Ids and the end flag are sent as
 * decimal text. The records themselves fill in a time when they are created, and a favourite can
 * word its own age.
 */
#include "ServiceApi/PlayHistory.h"
#include "platform/Clock.h"
#include <QJsonArray>
#include <QJsonDocument>

static const QString dateFormat = QStringLiteral("yyyy-MM-dd HH:mm");

// The fixed format matters: the default one keeps six significant digits and would turn 1700000000
// into "1.7e+09".
UserPlayRecordVideo::UserPlayRecordVideo() : saveTime(QString::number(Clock::now(), 'f', 6)) {}

// The service tells the progress as a text; the rest belongs to records of this device.
void UserPlayRecordVideo::map(RestObjectMapping &table)
{
    // Starts from a new table instead of adding to the given one, so a further field wanted from
    // the service has to be named in the list below.
    table = RestObjectMapping(staticRecordClass());
    table.mapOneProperties({QStringLiteral("videoId"), QStringLiteral("title"), QStringLiteral("time"), QStringLiteral("from"),
                            QStringLiteral("image")});
}

UserFavoritesData::UserFavoritesData() : favoriteTime(Clock::dateTime().toString(dateFormat)) {}

QString UserFavoritesData::returnUploadTime() const
{
    const double added = number(favoriteTime);
    const double ago = Clock::now() - added;
    // Under an hour, whole minutes are shown, at least one: 30 seconds give 1, 300 give 5, 3599
    // give 59. A time in the future, as after a clock change, also counts as one minute.
    if (ago < 3600)
        return QStringLiteral("%1分钟前").arg(std::max(1, int(std::max(0., ago) / 60)));
    // Hours are rounded down: 7300 seconds give 2, 86399 give 23. From 86400 on the date is shown,
    // in local time.
    if (ago < 86400)
        return QStringLiteral("%1小时前").arg(int(ago / 3600));
    return QDateTime::fromSecsSinceEpoch(integer(added)).toString(dateFormat);
}

static std::pair<QString, QVariant> id(qint32 videoId) { return {QStringLiteral("videoId"), QString::number(videoId)}; }

OperationPtr UserPlayRecordConn::buildOperation()
{
    return freshCall<UserPlayRecordConn>("user.playHistory");
}

OperationPtr UserPlayRecordConn::addRecord(qint32 videoId, const QString &playTime, int isEnd)
{
    return freshCall<UserPlayRecordConn>("user.heartbeat", {id(videoId), {QStringLiteral("playTime"), playTime},
                                                            {QStringLiteral("isEnd"), QString::number(isEnd)}});
}

OperationPtr UserPlayRecordRemoveConn::buildOperation(const QVariantMap &params)
{
    return freshCall<UserPlayRecordRemoveConn>("user.removePlayHistory", params);
}

OperationPtr UserLastPlayRecord::buildOperation()
{
    return freshCall<UserLastPlayRecord>("user.lastestPlayHistory");
}

OperationPtr UserFavoritesConn::buildOperation()
{
    return freshCall<UserFavoritesConn>("user.favorites");
}

OperationPtr UserFavoritesConn::favoriteOperation(qint32 videoId, bool add)
{
    // Removing uses the same service method as UserFavoritesRemoveConn, here for one video and
    // with the reply read as a list of favourites.
    return freshCall<UserFavoritesConn>(add ? "user.addFavorite" : "user.removeFavorite", {id(videoId)});
}

OperationPtr UserFavoritesRemoveConn::buildOperation(const QVariantMap &params)
{
    return freshCall<UserFavoritesRemoveConn>("user.removeFavorite", params);
}

static OperationPtr synchronise(const QString &type, const QByteArray &json)
{
    const QString list = QString::fromUtf8(json);
    // No text means nothing to hand over, so the caller gets a null operation and must check for
    // it before starting one.
    if (list.isEmpty())
        return nullptr;
    return freshCall<UserSynchronize>("user.sync", {{QStringLiteral("type"), type}, {QStringLiteral("list"), list}});
}

OperationPtr UserSynchronize::buildPlayRecordSyncOperation(const QByteArray &playRecordData)
{
    return synchronise(QStringLiteral("playhistory"), playRecordData);
}

OperationPtr UserSynchronize::buildFavoriteSyncOperation(const QByteArray &favoriteData)
{
    return synchronise(QStringLiteral("favorite"), favoriteData);
}

QByteArray recordsAsJson(const QList<RecordPtr> &records)
{
    QJsonArray list;
    // The pointers are used unchecked, so the list must not contain a null record.
    for (const RecordPtr &record : records)
        list << QJsonObject::fromVariantMap(record->toDictionary());
    // An empty list becomes empty bytes rather than "[]", which is what lets synchronise recognise
    // that there is nothing to send.
    return list.isEmpty() ? QByteArray() : QJsonDocument(list).toJson(QJsonDocument::Indented);
}

#include "moc_PlayHistory.cpp"
