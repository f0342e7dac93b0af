#pragma once
#include "ServiceApi/PlayHistory.h"
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// Makes a video a favourite, or no longer one: with the service, and on this device where the service refuses.
class LikeButton : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(LikeButton, bool, isSelect)
public:
    using QObject::QObject;
    using LikeBlock = std::function<void(bool isFavorite)>;
    void setUserFavoritesData(const std::shared_ptr<UserFavoritesData> &video) { userFavoritesData = video; }
    void getIsLike(LikeBlock block) { likeBlock = std::move(block); }  // may be called after the button has gone
    void setIsFavorites(bool isFavorite);               // as the service says; a guest's favourites are on the device
    void setIsSelect(bool isFavorite);
    Q_INVOKABLE void click();
signals:
    void swell();
private:
    std::shared_ptr<UserFavoritesData> userFavoritesData;
    LikeBlock likeBlock;
};
