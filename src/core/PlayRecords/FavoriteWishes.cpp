#include "PlayRecords/FavoriteWishes.h"
#include "NetworkModel/Ask.h"
#include "PlayRecords/LocalStores.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "platform/Clock.h"
#include "platform/NotificationCenter.h"

namespace {
// The taps on one video whose replies are still to come.
struct FavoriteWish
{
    bool isWanted = false;                              // by the latest tap
    bool isStored = false;                              // by the service or the device, as far as is known
    bool hasFailed = false;
    int unanswered = 0;
};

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
}

void tellFavorite(const std::shared_ptr<UserFavoritesData> &video, bool isFavorite, std::function<void(bool isFavorite)> lost)
{
    static QHash<QString, FavoriteWish> wishes;
    FavoriteWish &wish = wishes[video->key()];
    if (wish.unanswered++ == 0)
        wish.isStored = !isFavorite;
    wish.isWanted = isFavorite;

    const auto answered = [=] {
        if (--wishes[video->key()].unanswered > 0)
            return;
        const FavoriteWish last = wishes.take(video->key());
        if (!last.hasFailed || last.isStored == last.isWanted)
            NotificationCenter::post(recordsChangedNotification);
        else
            lost(last.isStored);
    };
    ask<JsonData>(UserFavoritesConn::favoriteOperation(qint32(integer(video->videoId)), isFavorite), [=](const auto &) {
        wishes[video->key()].isStored = isFavorite;
        answered();
    }, [=](const NoAnswer &why) {
        FavoriteWish &open = wishes[video->key()];
        if (why.refusal || !UserInfoAccesser::isLogin())
            storeOnDevice(video, open.isStored = open.isWanted);
        else
            open.hasFailed = true;
        answered();
    });
}
