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

// The records of the signed-in viewer's account.
class AccountRecords
{
public:
    using Removed = std::function<void(const QList<qint64> &videoIds)>;
    virtual QList<qint64> untold() const = 0;           // videos whose record it may not have yet
    // Once what was told before is answered. `removed` hears which are gone: what is told from now on stays.
    virtual void remove(const QList<qint64> &videoIds, const Removed &removed, const Failed &failed) = 0;
};
AccountRecords &accountPlaces();
AccountRecords &accountFavorites();

void tellUntoldRecords();                               // at launch and before a sign-out; else whenever somebody signs in
