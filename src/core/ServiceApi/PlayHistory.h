#pragma once
#include "NetworkModel/ServiceCall.h"

// What the viewer watched and likes. A signed-in user's records lie with the service, the others on the device;
// both places share these.
inline constexpr auto recordsChangedNotification = "RecordsChanged";       // there; maybe long after the tap, or the film
inline constexpr auto playRecordsDeletedNotification = "PlayRecordsDeleted";        // its object: the videos, QList<qint64>
inline const QString lastPlayKey = QStringLiteral("UserPlayRecordVideo");           // in the defaults: the home page offers it

class UserPlayRecordVideo : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(UserPlayRecordVideo, PhoneRestAutoMappingObject)
    VALUE(videoId)
    VALUE(title)
    VALUE(time)                                         // the progress as the history shows it
    VALUE(from)                                         // "phone" for this device
    VALUE(playTime)                                     // whole seconds, as text
    VALUE(saveTime)                                     // seconds since 1970, with six decimals
    VALUE(duration)                                     // whole seconds, as text
    VALUE(isEnd)
    VALUE(image)
public:
    UserPlayRecordVideo();
    static void map(RestObjectMapping &table);
    QString key() const override { return QString::number(qint32(integer(videoId))); }
};

class UserPlayRecordData : public PhoneRestAutoMappingObject   // one group of the history
{
    Q_GADGET
    RECORD(UserPlayRecordData, PhoneRestAutoMappingObject)
    VALUE(type)
    VALUE(typeName)
    MANY(UserPlayRecordVideo, videos)
};

class UserFavoritesData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(UserFavoritesData, PhoneRestAutoMappingObject)
    VALUE(name)
    VALUE(videoId)
    VALUE(favoriteTime)                                 // seconds since 1970 from whoever makes one on this device
    VALUE(image)
public:
    UserFavoritesData();
    QString key() const override { return QString::number(qint32(integer(videoId))); }
    QString returnUploadTime() const;                   // "5分钟前", "3小时前" or the date
};

class UserPlayRecordConn : public JsonData
{
    Q_GADGET
    RECORD(UserPlayRecordConn, JsonData)
    DATA_MANY(UserPlayRecordData)
    static OperationPtr buildOperation();
    static OperationPtr addRecord(qint32 videoId, const QString &playTime, int isEnd);
};

class UserPlayRecordRemoveConn : public JsonData
{
    Q_GADGET
    RECORD(UserPlayRecordRemoveConn, JsonData)
public:
    // "videoId": the ids joined by ","
    static OperationPtr buildOperation(const QVariantMap &params);
};

class UserLastPlayRecord : public JsonData
{
    Q_GADGET
    RECORD(UserLastPlayRecord, JsonData)
    DATA_MANY(UserPlayRecordVideo)
    QVariant items() const { return data; }
    static OperationPtr buildOperation();
};

class UserFavoritesConn : public JsonData
{
    Q_GADGET
    RECORD(UserFavoritesConn, JsonData)
    DATA_MANY(UserFavoritesData)
    static OperationPtr buildOperation();
    static OperationPtr favoriteOperation(qint32 videoId, bool add);
};

class UserFavoritesRemoveConn : public JsonData
{
    Q_GADGET
    RECORD(UserFavoritesRemoveConn, JsonData)
public:
    // "videoId": the ids joined by ","
    static OperationPtr buildOperation(const QVariantMap &params);
};

class UserSynchronizeResult : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(UserSynchronizeResult, PhoneRestAutoMappingObject)
    VALUE(result)                                       // 1: the records are taken over
};

// Hands the records of this device to the account. Each takes `recordsAsJson`; without any there is no operation.
class UserSynchronize : public JsonData
{
    Q_GADGET
    RECORD(UserSynchronize, JsonData)
    DATA_ONE(UserSynchronizeResult)
    static OperationPtr buildPlayRecordSyncOperation(const QByteArray &playRecordData);
    static OperationPtr buildFavoriteSyncOperation(const QByteArray &favoriteData);
};

// A list of records as the service takes it: their present fields, indented. Empty when there are none.
QByteArray recordsAsJson(const QList<RecordPtr> &records);
template<class R>
QByteArray recordsAsJson(const QList<std::shared_ptr<R>> &records)
{
    return recordsAsJson(QList<RecordPtr>(records.begin(), records.end()));
}
