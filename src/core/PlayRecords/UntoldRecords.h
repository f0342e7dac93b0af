#pragma once
#include "ServiceApi/PlayHistory.h"
#include <functional>

// Tells the signed-in viewer's account where they are in a film, and what they like, one after another. What gets no answer
// waits on the device for that user.
void keepPlace(const std::shared_ptr<UserPlayRecordVideo> &play);      // while a film plays: the program may end at any time
void tellUntoldRecords();                               // when it stops, and at launch; else whenever somebody signs in

// A guest's favourites are kept on this device. `refused` hears why all stays as it was, maybe before this returns.
using FavoriteRefused = std::function<void(const QString &message)>;
void tellFavorite(const std::shared_ptr<UserFavoritesData> &video, bool isFavorite, const FavoriteRefused &refused);
bool favoriteAsTapped(const QVariant &videoId, bool isFavorite);       // what is given, when no tap waits

enum class Untold { Place, Favorite };
void forgetUntold(Untold kind, const QList<qint64> &videoIds);         // they are being deleted
