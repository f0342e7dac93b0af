#include "PlayRecords/UntoldPlaces.h"
#include "NetworkModel/Ask.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/UserDefaults.h"
#include <QCoreApplication>
#include <QJsonArray>
#include <QJsonDocument>

namespace {

// The latest place goes at once. The others go as a list with their times, as another device may have told a later one.
class PlaceTeller : public QObject
{
    Ask<JsonData> m_telling;

    // In the defaults, the signed-in user's alone.
    static QString key() { return QStringLiteral("UntoldPlaces.") + text(UserInfoAccesser::getUserInfo()->uid); }
    static void keep(const QVariantList &places)
    {
        if (!text(UserInfoAccesser::getUserInfo()->uid).isEmpty())
            UserDefaults::set(key(), places.isEmpty() ? QVariant() : places);
    }
    static QVariantList untoldWithout(const QList<qint64> &videoIds)
    {
        QVariantList places = untold();
        places.removeIf([&](const QVariant &place) { return videoIds.contains(integer(place.toMap()["videoId"])); });
        return places;
    }

    void told(const QVariantList &rest)
    {
        keep(rest);
        NotificationCenter::post(recordsChangedNotification);
        tellUntold();
    }
    void failed(const NoAnswer &why)
    {
        if (!why.refusal)                               // else it waits for the next place, start or sign-in
            DelayedCalls::after(10, this, "tell", [this] { tellUntold(); });
    }

public:
    static QVariantList untold() { return UserDefaults::value(key()).toList(); }

    PlaceTeller() : QObject(qApp)
    {
        NotificationCenter::observe(this, QStringLiteral("turnOnUpload"), [this](const Notification &) { tellUntold(); });
        NotificationCenter::observe(this, playRecordsDeletedNotification, [this](const Notification &deleted) {
            keep(untoldWithout(deleted.object.value<QList<qint64>>()));
            tellUntold();
        });
    }

    void tell(const UserPlayRecordVideo &play)
    {
        DelayedCalls::cancel(this);
        const qint64 videoId = integer(play.videoId);
        keep(untoldWithout({videoId}) << play.toDictionary());
        m_telling.ask(UserPlayRecordConn::addRecord(qint32(videoId), text(play.playTime), flag(play.isEnd)),
                      [=, this](const auto &) { told(untoldWithout({videoId})); }, [this](const NoAnswer &why) { failed(why); });
    }

    void tellUntold()
    {
        DelayedCalls::cancel(this);
        m_telling.cancel();
        const QVariantList places = untold();
        if (places.isEmpty() || !UserInfoAccesser::isLogin())
            return;
        const QVariantList batch = places.mid(0, 15);
        const QByteArray list = QJsonDocument(QJsonArray::fromVariantList(batch)).toJson();
        m_telling.ask(UserSynchronize::buildPlayRecordSyncOperation(list), [=, this](const auto &reply) {
            const auto taken = record<UserSynchronizeResult>(reply->data);
            if (taken && integer(taken->result) == 1)
                told(places.mid(batch.size()));
        }, [this](const NoAnswer &why) { failed(why); });
    }
};

PlaceTeller &teller()
{
    static auto *const one = new PlaceTeller;
    return *one;
}

}

void tellPlace(const std::shared_ptr<UserPlayRecordVideo> &play) { teller().tell(*play); }
void tellUntoldPlaces() { teller().tellUntold(); }

QList<qint64> videosOfUntoldPlaces()
{
    QList<qint64> videoIds;
    for (const QVariant &place : PlaceTeller::untold())
        videoIds << integer(place.toMap()["videoId"]);
    return videoIds;
}
