#include "PlayRecords/FavoriteWishes.h"
#include "NetworkModel/Ask.h"
#include "PlayRecords/LocalStores.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "platform/Clock.h"
#include "platform/NotificationCenter.h"

namespace {
// A video whose request is on its way.
struct FavoriteWish
{
    bool isWanted = false;                              // by the latest tap
    bool isStored = false;                              // by the service or the device, as far as is known
    std::function<void(bool isFavorite)> lost;
};
QHash<QString, FavoriteWish> wishes;

void storeOnDevice(const std::shared_ptr<UserFavoritesData> &video, bool isFavorite)
{
    ZodeRIMyFavorites &store = ZodeRIMyFavorites::singleton();
    if (!isFavorite) {
        store.removeFavorite(video->key());
    } else if (isPresent(video->videoId)) {
        video->favoriteTime = QString::number(Clock::now(), 'f', 6);
        store.addFavorite(video);
    }
    store.save();                                       // the program may end at any time
}

void send(const std::shared_ptr<UserFavoritesData> &video)
{
    const bool isAsked = wishes[video->key()].isWanted;
    const auto end = [=] {
        const FavoriteWish last = wishes.take(video->key());
        if (last.isStored == last.isWanted)
            NotificationCenter::post(recordsChangedNotification);
        else
            last.lost(last.isStored);
    };
    const auto next = [=] { wishes[video->key()].isWanted == isAsked ? end() : send(video); };
    ask<JsonData>(UserFavoritesConn::favoriteOperation(qint32(integer(video->videoId)), isAsked), [=](const auto &) {
        wishes[video->key()].isStored = isAsked;
        next();
    }, [=](const NoAnswer &why) {
        if (!why.refusal && UserInfoAccesser::isLogin())
            return next();                              // it may have arrived all the same
        FavoriteWish &wish = wishes[video->key()];
        storeOnDevice(video, wish.isStored = wish.isWanted);
        end();
    });
}
}

void tellFavorite(const std::shared_ptr<UserFavoritesData> &video, bool isFavorite, std::function<void(bool isFavorite)> lost)
{
    const bool isOnItsWay = wishes.contains(video->key());      // the next one might overtake it
    FavoriteWish &wish = wishes[video->key()];
    wish.isWanted = isFavorite;
    wish.lost = std::move(lost);
    if (isOnItsWay)
        return;
    wish.isStored = !isFavorite;
    send(video);
}
