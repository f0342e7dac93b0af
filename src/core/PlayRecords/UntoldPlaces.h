#pragma once
#include "ServiceApi/PlayHistory.h"

// Tells the signed-in viewer's account where they are in a film. What doesn't arrive waits on the device for that user.
void tellPlace(const std::shared_ptr<UserPlayRecordVideo> &play);

// At launch; from then on whenever somebody signs in.
void tellUntoldPlaces();

QList<qint64> videosOfUntoldPlaces();                   // the signed-in user's
