#include "UserPages/Records/LikeButton.h"
#include "MainView/MainViewController.h"
#include "PlayRecords/LocalStores.h"
#include "PlayRecords/UntoldRecords.h"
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
    tellFavorite(video, isAsked, [=, tell = likeBlock, self = QPointer(this)](const QString &message) {
        if (tell)
            tell(!isAsked);
        if (self && self->userFavoritesData && self->userFavoritesData->key() == video->key())
            self->isSelect = !isAsked;
        showToastWithMessage(MainViewController::singleton(), message);
    });
}
