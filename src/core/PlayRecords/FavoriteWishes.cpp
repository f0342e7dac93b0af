#include "PlayRecords/FavoriteWishes.h"
#include "NetworkModel/Ask.h"
#include "PlayRecords/LocalStores.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "platform/NotificationCenter.h"

namespace {
// A video whose request is on its way.
struct FavoriteWish
{
    bool isWanted = false;                              // by the latest tap
    bool isStored = false;                              // by the service or the device, as far as is known
    FavoriteLost lost;
};
QHash<QString, FavoriteWish> wishes;

void send(const std::shared_ptr<UserFavoritesData> &video)
{
    const bool isAsked = wishes[video->key()].isWanted;
    const auto end = [=](const QString &message) {
        const FavoriteWish last = wishes.take(video->key());
        if (last.isStored == last.isWanted)
            NotificationCenter::post(recordsChangedNotification);
        else
            last.lost(last.isStored, message);
    };
    const auto next = [=] { wishes[video->key()].isWanted == isAsked ? end(networkBusyMessage) : send(video); };
    ask<JsonData>(UserFavoritesConn::favoriteOperation(qint32(integer(video->videoId)), isAsked), [=](const auto &) {
        wishes[video->key()].isStored = isAsked;
        next();
    }, [=](const NoAnswer &why) {
        if (!why.refusal && UserInfoAccesser::isLogin())
            return next();                              // it may have arrived all the same
        FavoriteWish &wish = wishes[video->key()];
        if (ZodeRIMyFavorites::singleton().keep(video, wish.isWanted))
            wish.isStored = wish.isWanted;
        end("收藏未能保存，请检查手机的剩余空间");
    });
}
}

void tellFavorite(const std::shared_ptr<UserFavoritesData> &video, bool isFavorite, FavoriteLost lost)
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
