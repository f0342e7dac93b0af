#include "UserPages/Records/LikeButton.h"
#include "MainView/MainViewController.h"
#include "PlayRecords/LocalStores.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/Toast.h"
#include "platform/Clock.h"
#include "platform/NotificationCenter.h"
#include <QPointer>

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

void LikeButton::setIsFavorites(bool isFavorite)
{
    if (isFavorite
        || (!UserInfoAccesser::isLogin() && userFavoritesData && ZodeRIMyFavorites::singleton().isFavorited(userFavoritesData->key())))
        isSelect = true;
    else
        setIsSelect(false);
}

void LikeButton::setIsSelect(bool isFavorite)
{
    isSelect = isFavorite;
    if (isFavorite)
        emit swell();
    if (likeBlock)
        likeBlock(isFavorite);
}

void LikeButton::click()
{
    if (!userFavoritesData)
        return;
    static QHash<QString, FavoriteWish> wishes;
    const auto video = userFavoritesData;
    const bool isAsked = !isSelect;
    FavoriteWish &wish = wishes[video->key()];
    if (wish.unanswered++ == 0)
        wish.isStored = isSelect;
    wish.isWanted = isAsked;
    setIsSelect(isAsked);

    const auto answered = [video, tell = likeBlock, self = QPointer(this)] {
        if (--wishes[video->key()].unanswered > 0)
            return;
        const FavoriteWish last = wishes.take(video->key());
        if (!last.hasFailed || last.isStored == last.isWanted)
            return NotificationCenter::post(recordsChangedNotification);
        if (tell)
            tell(last.isStored);
        if (self && self->userFavoritesData && self->userFavoritesData->key() == video->key())
            self->isSelect = last.isStored;
        showToastWithMessage(MainViewController::singleton(), networkBusyMessage);
    };
    ask<JsonData>(UserFavoritesConn::favoriteOperation(qint32(integer(video->videoId)), isAsked), [=](const auto &) {
        wishes[video->key()].isStored = isAsked;
        answered();
    }, [=](const NoAnswer &why) {
        FavoriteWish &open = wishes[video->key()];
        if (why.refusal)
            storeOnDevice(video, open.isStored = open.isWanted);
        else
            open.hasFailed = true;
        answered();
    });
    showToastWithMessage(MainViewController::singleton(), isAsked ? "加入收藏!" : "取消收藏!");
}
