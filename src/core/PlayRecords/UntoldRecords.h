#pragma once
#include "NetworkModel/Ask.h"
#include "ServiceApi/PlayHistory.h"

// Tells the signed-in viewer's account where they are in a film, and what they like. What gets no answer waits on the device
// for that user.
void tellPlace(const std::shared_ptr<UserPlayRecordVideo> &play);

// What the service refuses is kept on this device, and so is all of a guest's, at once. `lost` hears what to tell the viewer
// when there was no room; maybe before this returns.
using FavoriteLost = std::function<void(const QString &message)>;
void tellFavorite(const std::shared_ptr<UserFavoritesData> &video, bool isFavorite, const FavoriteLost &lost);
bool favoriteAsTapped(const QVariant &videoId, bool isFavorite);       // what is given, when no tap waits

// From the account, once what was told before is answered; `isAll`: also what it hasn't got yet. `deleted` hears which are gone:
// what is told from now on stays.
using Deleted = std::function<void(const QList<qint64> &videoIds)>;
void deletePlaces(const QList<qint64> &videoIds, bool isAll, const Deleted &deleted, const Failed &failed);
void deleteFavorites(const QList<qint64> &videoIds, bool isAll, const Deleted &deleted, const Failed &failed);

void tellUntoldRecords();                               // at launch and before a sign-out; else whenever somebody signs in
