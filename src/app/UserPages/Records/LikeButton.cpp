#include "UserPages/Records/LikeButton.h"
#include "MainView/MainViewController.h"
#include "PlayRecords/FavoriteWishes.h"
#include "PlayRecords/LocalStores.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/Toast.h"
#include <QPointer>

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
    const auto video = userFavoritesData;
    const bool isAsked = !isSelect;
    setIsSelect(isAsked);
    showToastWithMessage(MainViewController::singleton(), isAsked ? "加入收藏!" : "取消收藏!");
    tellFavorite(video, isAsked, [video, tell = likeBlock, self = QPointer(this)](bool isFavorite, const QString &message) {
        if (tell)
            tell(isFavorite);
        if (self && self->userFavoritesData && self->userFavoritesData->key() == video->key())
            self->isSelect = isFavorite;
        showToastWithMessage(MainViewController::singleton(), message);
    });
}
