#include "PlayRecords/UntoldRecords.h"
#include "NetworkModel/Ask.h"
#include "PlayRecords/LocalStores.h"
#include "ServiceApi/Template.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "platform/Clock.h"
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
class UntoldRecords : public QObject, public AccountRecords
{
    const QString m_name;
    bool m_isTelling = false, m_hasNews = false;        // since it tells
    QList<std::function<void()>> m_deletions;           // that wait
    void keep(const QString &key, const QVariantList &records)
    {
        UserDefaults::set(key, records.isEmpty() ? QVariant() : records);
        UserDefaults::synchronize();                    // or, after a kill, what was deleted would be told
    }
    virtual void send(const QVariantList &records) = 0; // some of them; the others follow
    virtual OperationPtr buildRemoveOperation(const QVariantMap &params) const = 0;

protected:
    QString key() const { return m_name + text(UserInfoAccesser::getUserInfo()->uid); }
    explicit UntoldRecords(const QString &name) : QObject(qApp), m_name(name)
    {
        NotificationCenter::observe(this, QStringLiteral("turnOnUpload"), [this](const Notification &) { tellAll(); });
    }
    void add(const QVariantMap &record)
    {
        QVariantList records = all();
        records.removeIf([&](const QVariant &other) { return videoIdOf(other) == videoIdOf(record); });
        keep(key(), records << record);
    }
    // One at a time, as the service may take the second first, and takes what is called off all the same.
    void ask(const OperationPtr &call, const Answered<JsonData> &answered, const Failed &failed)
    {
        m_isTelling = true;
        const auto end = [this](const auto &hear, const auto &answer) {
            m_isTelling = false;
            const bool hadNews = std::exchange(m_hasNews, false);
            hear(answer);
            if (hadNews && !m_isTelling)                // they don't wait for what has failed
                tellAll();
        };
        ::ask<JsonData>(call, [=](const auto &reply) { end(answered, reply); }, [=](const NoAnswer &why) { end(failed, why); });
    }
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
        if (m_isTelling) {                              // they follow. Who has just signed out still gets his answer
            m_hasNews = true;
            return;
        }
        DelayedCalls::cancel(this);
        if (!m_deletions.isEmpty())
            m_deletions.takeFirst()();
        else if (const QVariantList records = all(); !records.isEmpty())
            send(records);
    }
    QList<qint64> untold() const override
    {
        QList<qint64> videoIds;
        for (const QVariant &record : all())
            if (record.toMap().value("isFavorite", true).toBool())     // or the star was taken off again
                videoIds << videoIdOf(record);
        return videoIds;
    }
    void remove(const QList<qint64> &videoIds, const Removed &removed, const Failed &failed) override
    {
        QVariantList untold = all();
        untold.removeIf([&](const QVariant &record) { return !videoIds.contains(videoIdOf(record)); });
        QStringList ids;
        for (const qint64 videoId : videoIds)
            ids << QString::number(videoId);
        m_deletions << [=, this, key = key(), call = buildRemoveOperation({{"videoId", ids.join(u',')}})] {
            ask(call, [=, this](const auto &) {
                QList<qint64> gone = videoIds;
                for (const QVariant &record : UserDefaults::value(key).toList())
                    if (!untold.contains(record))       // taken anew meanwhile
                        gone.removeOne(videoIdOf(record));
                told(key, untold);
                removed(gone);
            }, [=, this](const NoAnswer &why) {
                failed(why);
                tellAll();
            });
        };
        tellAll();
    }
};

// A place goes at first as the present one; if that fails, in a list with its time: another device may have told a later one.
class UntoldPlaces : public UntoldRecords
{
    QVariantList m_present;                             // not sent yet

    void send(const QVariantList &places) override
    {
        const auto notTold = [this](const NoAnswer &why) { failed(why); };
        while (!m_present.isEmpty()) {
            QVariantMap place = m_present.takeFirst().toMap();
            if (!places.contains(place))                // deleted, or told anew
                continue;
            place["saveTime"] = UserPlayRecordVideo().saveTime;        // the service puts it down as of now
            add(place);
            return ask(UserPlayRecordConn::addRecord(qint32(videoIdOf(place)), text(place["playTime"]), flag(place["isEnd"])),
                       [=, this, key = key()](const auto &) { told(key, {place}); }, notTold);
        }
        const QVariantList batch = places.mid(0, 15);
        const QByteArray list = QJsonDocument(QJsonArray::fromVariantList(batch)).toJson();
        ask(UserSynchronize::buildPlayRecordSyncOperation(list), [=, this, key = key()](const auto &reply) {
            const auto taken = record<UserSynchronizeResult>(reply->data);
            if (taken && integer(taken->result) == 1)
                told(key, batch);
        }, notTold);
    }
    OperationPtr buildRemoveOperation(const QVariantMap &params) const override
    {
        return UserPlayRecordRemoveConn::buildOperation(params);
    }

public:
    UntoldPlaces() : UntoldRecords("UntoldPlaces.") {}
    void tell(const UserPlayRecordVideo &play)
    {
        const QVariantMap place = play.toDictionary();
        m_present << place;
        add(place);
        tellAll();
    }
};

class UntoldFavorites : public UntoldRecords
{
    QHash<qint64, FavoriteLost> m_lost;                 // of the taps since the start
    qsizetype m_turn = 0;

    void send(const QVariantList &wishes) override
    {
        const QVariantMap wish = wishes[m_turn++ % wishes.size()].toMap();     // one without an answer doesn't hold up the others
        ask(UserFavoritesConn::favoriteOperation(qint32(videoIdOf(wish)), flag(wish["isFavorite"])),
            [=, this, key = key()](const auto &) { answered(key, wish, true); }, [=, this, key = key()](const NoAnswer &why) {
                why.refusal && !why.refusal->refusesTicket() ? answered(key, wish, false) : failed(why);
            });
    }
    OperationPtr buildRemoveOperation(const QVariantMap &params) const override
    {
        return UserFavoritesRemoveConn::buildOperation(params);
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
    UntoldFavorites() : UntoldRecords("UntoldFavorites.")
    {
        NotificationCenter::observe(this, "FavoritesDeleted", [](const Notification &deleted) {
            TrumpChannelList::keepFavorites(deleted.object.value<QList<qint64>>(), false);
        });
    }
    void tell(const UserFavoritesData &video, bool isFavorite, const FavoriteLost &lost)
    {
        QVariantMap wish = video.toDictionary();
        wish["isFavorite"] = isFavorite;
        wish["favoriteTime"] = Clock::now();            // no tap is taken for an earlier one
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

AccountRecords &accountPlaces() { return untold<UntoldPlaces>(); }
AccountRecords &accountFavorites() { return untold<UntoldFavorites>(); }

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
