#pragma once
#include "ServiceApi/PlayHistory.h"

// Tells the signed-in viewer's account where they are in a film, and what they like. What gets no answer waits on the device
// for that user.
void tellPlace(const std::shared_ptr<UserPlayRecordVideo> &play);

// What the service refuses is kept on this device, and so is all of a guest's, at once. `lost` hears what to tell the viewer
// when there was no room; maybe before this returns.
using FavoriteLost = std::function<void(const QString &message)>;
void tellFavorite(const std::shared_ptr<UserFavoritesData> &video, bool isFavorite, const FavoriteLost &lost);
bool favoriteAsTapped(const QVariant &videoId, bool isFavorite);       // what is given, when no tap waits

// Posted as a viewer deletes records, with the same content, before the service answers: what they take from then on stays.
inline QString deletionOf(const char *deletedNotification) { return QLatin1String(deletedNotification) + QLatin1String(".asked"); }
void tellUntoldRecords();                               // at launch and before a sign-out; else whenever somebody signs in
