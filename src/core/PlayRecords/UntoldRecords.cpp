#include "PlayRecords/UntoldRecords.h"
#include "NetworkModel/Ask.h"
#include "PlayRecords/LocalStores.h"
#include "ServiceApi/Template.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/UserDefaults.h"
#include <QCoreApplication>
#include <QJsonArray>
#include <QJsonDocument>

namespace {

constexpr auto noRoomMessage = "收藏未能保存，请检查手机的剩余空间";

qint64 videoIdOf(const QVariant &record) { return integer(record.toMap()["videoId"]); }

// The latest of each video. In the defaults, each user's own.
class UntoldRecords : public QObject
{
    const QString m_name;
    void keep(const QString &key, const QVariantList &records)
    {
        UserDefaults::set(key, records.isEmpty() ? QVariant() : records);
        UserDefaults::synchronize();                    // or, after a kill, what was deleted would be told
    }
    virtual void send(const QVariantList &records) = 0; // some of them; the others follow
    virtual QVariant afterDeletion(QVariantMap) const { return {}; }

protected:
    Ask<JsonData> m_telling;

    QString key() const { return m_name + text(UserInfoAccesser::getUserInfo()->uid); }
    UntoldRecords(const QString &name, const char *deletedNotification) : QObject(qApp), m_name(name)
    {
        m_telling.isChange = true;
        NotificationCenter::observe(this, QStringLiteral("turnOnUpload"), [this](const Notification &) { tellAll(); });
        NotificationCenter::observe(this, deletionOf(deletedNotification), [this](const Notification &deleted) {
            QVariantList records = all();
            const auto videoIds = deleted.object.value<QList<qint64>>();
            for (QVariant &record : records)
                if (deleted.userInfo["isAll"].toBool() || videoIds.contains(videoIdOf(record)))
                    record = afterDeletion(record.toMap());
            records.removeIf([](const QVariant &record) { return !record.isValid(); });
            if (UserInfoAccesser::isLogin())
                keep(key(), records);
        });
    }
    QVariantList without(const QList<qint64> &videoIds) const
    {
        QVariantList records = all();
        records.removeIf([&](const QVariant &record) { return videoIds.contains(videoIdOf(record)); });
        return records;
    }
    void add(const QVariantMap &record) { keep(key(), without({videoIdOf(record)}) << record); }
    void told(const QString &key, const QVariantList &records)
    {
        QVariantList rest = UserDefaults::value(key).toList();
        rest.removeIf([&](const QVariant &record) { return records.contains(record); });
        keep(key, rest);
        NotificationCenter::post(recordsChangedNotification);
        tellAll();
    }
    void failed(const NoAnswer &why)
    {
        if (!why.refusal || why.refusal->refusesTicket())      // else it waits for the next one, start or sign-in
            DelayedCalls::after(10, this, "tell", [this] { tellAll(); });
    }

public:
    QVariantList all() const { return UserInfoAccesser::isLogin() ? UserDefaults::value(key()).toList() : QVariantList(); }
    void tellAll()
    {
        if (m_telling.operation() && !m_telling.operation()->isFinished())
            return;                                     // they follow. Who has just signed out still gets his answer
        DelayedCalls::cancel(this);
        if (const QVariantList records = all(); !records.isEmpty())
            send(records);
    }
};

// The latest place goes at once. The others go as a list with their times, as another device may have told a later one.
class UntoldPlaces : public UntoldRecords
{
    void send(const QVariantList &places) override
    {
        const QVariantList batch = places.mid(0, 15);
        const QByteArray list = QJsonDocument(QJsonArray::fromVariantList(batch)).toJson();
        m_telling.ask(UserSynchronize::buildPlayRecordSyncOperation(list), [=, this, key = key()](const auto &reply) {
            const auto taken = record<UserSynchronizeResult>(reply->data);
            if (taken && integer(taken->result) == 1)
                arrived(key, batch);
        }, [this](const NoAnswer &why) { failed(why); });
    }

    // What was deleted while its place was on its way has come back by that.
    void arrived(const QString &key, const QVariantList &places)
    {
        for (const QVariant &place : places)
            if (key == this->key() && without({videoIdOf(place)}).size() == all().size())
                ask<JsonData>(UserPlayRecordRemoveConn::buildOperation({{"videoId", QString::number(videoIdOf(place))}}),
                              [](const auto &) { NotificationCenter::post(recordsChangedNotification); }, {});
        told(key, places);
    }

public:
    UntoldPlaces() : UntoldRecords("UntoldPlaces.", playRecordsDeletedNotification) {}
    void tell(const UserPlayRecordVideo &play)
    {
        DelayedCalls::cancel(this);
        const QVariantMap place = play.toDictionary();
        add(place);
        m_telling.ask(UserPlayRecordConn::addRecord(qint32(integer(play.videoId)), text(play.playTime), flag(play.isEnd)),
                      [=, this, key = key()](const auto &) { arrived(key, {place}); }, [this](const NoAnswer &why) { failed(why); });
    }
};

// They go one by one, as the second tap might overtake the first.
class UntoldFavorites : public UntoldRecords
{
    QHash<qint64, FavoriteLost> m_lost;                 // of the taps since the start
    qsizetype m_turn = 0;

    void send(const QVariantList &wishes) override
    {
        const QVariantMap wish = wishes[m_turn++ % wishes.size()].toMap();     // one without an answer doesn't hold up the others
        m_telling.ask(UserFavoritesConn::favoriteOperation(qint32(videoIdOf(wish)), flag(wish["isFavorite"])),
                      [=, this, key = key()](const auto &) { answered(key, wish, true); }, [=, this, key = key()](const NoAnswer &why) {
            why.refusal && !why.refusal->refusesTicket() ? answered(key, wish, false) : failed(why);
        });
    }
    QVariant afterDeletion(QVariantMap wish) const override
    {
        wish["isFavorite"] = false;                     // the service may take the last one only now
        return wish;
    }
    void answered(const QString &key, const QVariantMap &wish, bool isTaken)
    {
        const auto video = std::make_shared<UserFavoritesData>();
        video->decode(wish);
        const bool isFavorite = flag(wish["isFavorite"]), isLatest = all().contains(wish);
        // Of who has signed out, nothing is taken off that a guest may have starred since.
        const bool isStored = isFavorite ? isTaken || ZodeRIMyFavorites::singleton().keep(video, true)
            : key != this->key() || ZodeRIMyFavorites::singleton().keep(video, false);
        told(key, {wish});
        if (isTaken && key == this->key())
            TrumpChannelList::keepFavorites({videoIdOf(wish)}, isFavorite);
        if (const FavoriteLost lost = m_lost.value(videoIdOf(wish)); lost && isLatest && !isStored)
            lost(noRoomMessage);
    }

public:
    UntoldFavorites() : UntoldRecords("UntoldFavorites.", "FavoritesDeleted")
    {
        NotificationCenter::observe(this, "FavoritesDeleted", [](const Notification &deleted) {
            TrumpChannelList::keepFavorites(deleted.object.value<QList<qint64>>(), false);
        });
    }
    void tell(const UserFavoritesData &video, bool isFavorite, const FavoriteLost &lost)
    {
        QVariantMap wish = video.toDictionary();
        wish["isFavorite"] = isFavorite;
        add(wish);
        m_lost[videoIdOf(wish)] = lost;
        tellAll();
    }
};

template<class Records> Records &untold()
{
    static auto *const one = new Records;
    return *one;
}

}

void tellPlace(const std::shared_ptr<UserPlayRecordVideo> &play) { untold<UntoldPlaces>().tell(*play); }

void tellFavorite(const std::shared_ptr<UserFavoritesData> &video, bool isFavorite, const FavoriteLost &lost)
{
    if (UserInfoAccesser::isLogin())
        return untold<UntoldFavorites>().tell(*video, isFavorite, lost);
    ask<JsonData>(UserFavoritesConn::favoriteOperation(qint32(integer(video->videoId)), isFavorite), {}, {});
    const bool isKept = ZodeRIMyFavorites::singleton().keep(video, isFavorite);
    isKept ? NotificationCenter::post(recordsChangedNotification) : lost(noRoomMessage);
}

bool favoriteAsTapped(const QVariant &videoId, bool isFavorite)
{
    for (const QVariant &wish : untold<UntoldFavorites>().all())
        if (videoIdOf(wish) == integer(videoId))
            return flag(wish.toMap()["isFavorite"]);
    return isFavorite;
}

void tellUntoldRecords()
{
    untold<UntoldPlaces>().tellAll();
    untold<UntoldFavorites>().tellAll();
}
