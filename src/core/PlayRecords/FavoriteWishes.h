#pragma once
#include "ServiceApi/PlayHistory.h"

using FavoriteLost = std::function<void(bool isFavorite, const QString &message)>;

// Tells the service that the viewer made a video a favourite, or no longer one. What it refuses is kept on this device, and
// so is all of a guest's, at once. Of several taps in a row the last one counts: when it got nowhere, `lost` hears what
// holds, and what to tell the viewer; maybe before this returns.
void tellFavorite(const std::shared_ptr<UserFavoritesData> &video, bool isFavorite, FavoriteLost lost);
