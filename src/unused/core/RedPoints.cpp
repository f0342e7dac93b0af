/*
 * Decides whether a red point is due, from marks in UserDefaults and the counts of the local
 * stores. Opening a list writes "1" under its own key, and nothing here takes it back, so that
 * list stops asking for a point.
 */
#include "unused/core/RedPoints.h"
#include "PlayRecords/LocalStores.h"
#include "ServiceApi/ApplicationConfig.h"
#include "platform/Bundle.h"
#include "platform/UserDefaults.h"

static void open(const char *list)
{
    UserDefaults::set(ApplicationConfig::applicationKey(QString::fromLatin1(list)), QStringLiteral("1"));
    UserDefaults::synchronize();
}

static bool isOpened(const char *list)
{
    return text(UserDefaults::value(ApplicationConfig::applicationKey(QString::fromLatin1(list)))) == u'1';
}

namespace RedPoints {

void savePlayRecordsClick() { open("playrecordsclick"); }
bool getPlayRecordsClick() { return isOpened("playrecordsclick"); }
void saveUserFavoritesClick() { open("userfavoritesclick"); }
bool getUserFavoritesClick() { return isOpened("userfavoritesclick"); }
void saveDownloadsClick() { open("downloadsclick"); }
bool getDownloadsClick() { return isOpened("downloadsclick"); }
bool havePlayRecords() { return ZodeRIPlayRecords::singleton().count() > 0; }
bool haveUserFavorites() { return ZodeRIMyFavorites::singleton().count() > 0; }

bool isShowUserPoint()
{
    // With all three opened the stores aren't asked. Otherwise an unopened list counts only if it
    // holds something: opened records and one unopened favourite give true.
    if (getPlayRecordsClick() && getUserFavoritesClick() && getDownloadsClick())
        return false;
    if (!getPlayRecordsClick() && havePlayRecords())
        return true;
    return !getUserFavoritesClick() && haveUserFavorites();
}

bool isNeedAddRedPointWithCompareVersion(const QString &version, const QString &userDefaultTag)
{
    // An empty version fits every version. Any value under the tag ends the point, and writing it
    // is left to the caller.
    return (version.isEmpty() || version == Bundle::shortVersion()) && !UserDefaults::value(userDefaultTag).isValid();
}

}
