#pragma once
#include <QString>

// Red points for what the viewer hasn't opened yet: the lists of the user centre, and what is new in a version.
namespace RedPoints {
void savePlayRecordsClick();                            // the viewer has opened them in the user centre
bool getPlayRecordsClick();
void saveUserFavoritesClick();
bool getUserFavoritesClick();
void saveDownloadsClick();
bool getDownloadsClick();
bool havePlayRecords();
bool haveUserFavorites();
bool isShowUserPoint();                                 // at the user centre
bool isNeedAddRedPointWithCompareVersion(const QString &version, const QString &userDefaultTag);
}
