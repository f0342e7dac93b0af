#pragma once
#include "NetworkModel/Ask.h"
#include "ServiceApi/PlayHistory.h"
#include "platform/NotificationCenter.h"

QString progressText(const UserPlayRecordVideo &record);        // "已看完", "观看至12分钟"
QString deviceIconOf(const UserPlayRecordVideo &record);

// The records that a list or its editor shows: the service's for a signed-in user, else, or when the service doesn't
// answer for the user, those of this device.
class RecordSource
{
public:
    virtual ~RecordSource() = default;
    struct Group { QString typeName; QList<QVariantMap> rows; };        // a row: "videoId", "title", "time", "image"
    QList<Group> groups;
    bool isLocalData = false;
    bool hasFailed = false;                             // the account's records didn't come
    std::function<void()> loaded;

    void updateData();
    void loadFromService();
    void loadLocalData();
    void callOff() { m_request.cancel(); }
    void drop(const Notification &deleted);
    bool haveData() const;
    virtual const char *deletedNotification() const = 0;        // its object: the videos
    virtual bool removeFromDevice(const QList<qint64> &videoIds) = 0;  // false, as on a full disk: they are still there
    virtual OperationPtr removeFromAccount(const QList<qint64> &videoIds) const = 0;       // unstarted; nothing of theirs is told any more

private:
    virtual OperationPtr buildListOperation() const = 0;
    virtual QList<Group> groupsOf(const QVariant &data) const = 0;
    virtual QList<Group> localGroups() const = 0;
    Ask<JsonData> m_request;
    QString m_ticket;                                   // of the user whose records came last
};

std::unique_ptr<RecordSource> makePlayRecordSource();   // today, within a week, earlier; "image" is the device's icon
std::unique_ptr<RecordSource> makeFavoriteSource();     // one group without a name
