#include "PlayRecords/FavoriteWishes.h"
#include "NetworkModel/Ask.h"
#include "PlayRecords/LocalStores.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "platform/NotificationCenter.h"

namespace {
// A video whose request is on its way.
struct FavoriteWish
{
    bool isWanted = false;                              // by the latest tap
    bool isStored = false;                              // by the service or the device, as far as is known
    FavoriteLost lost;
};
QHash<std::pair<QString, QString>, FavoriteWish> wishes;       // by the account's ticket and the video
constexpr auto noRoomMessage = "收藏未能保存，请检查手机的剩余空间";
constexpr auto signedOutMessage = "收藏未能保存，请登录后再试";

OperationPtr request(const UserFavoritesData &video, bool isFavorite)
{
    return UserFavoritesConn::favoriteOperation(qint32(integer(video.videoId)), isFavorite);
}

void send(const std::shared_ptr<UserFavoritesData> &video, const QString &ticket, bool isAgain = false)
{
    const std::pair key(ticket, video->key());
    const bool isAsked = wishes[key].isWanted;
    const auto isSignedIn = [ticket] { return UserInfoAccesser::getUserTicket() == ticket; };
    const auto next = [=](const QString &message) {
        if (wishes[key].isWanted != isAsked && isSignedIn())
            return send(video, ticket);
        const FavoriteWish last = wishes.take(key);
        if (last.isStored == last.isWanted)
            NotificationCenter::post(recordsChangedNotification);
        else
            last.lost(last.isStored, isSignedIn() ? message : signedOutMessage);
    };
    ask<JsonData>(request(*video, isAsked), [=](const auto &) {
        wishes[key].isStored = isAsked;
        next(networkBusyMessage);
    }, [=](const NoAnswer &why) {
        if (!isSignedIn())
            return next(networkBusyMessage);
        if (!why.refusal)                               // it may have arrived or not: once more does no harm
            return isAgain ? next(networkBusyMessage) : send(video, ticket, true);
        FavoriteWish &wish = wishes[key];
        if (ZodeRIMyFavorites::singleton().keep(video, wish.isWanted))
            wish.isStored = wish.isWanted;
        next(noRoomMessage);
    });
}
}

void tellFavorite(const std::shared_ptr<UserFavoritesData> &video, bool isFavorite, FavoriteLost lost)
{
    const QString ticket = UserInfoAccesser::getUserTicket();
    const bool isGuest = ticket.isEmpty();
    const bool isKept = (isGuest || !isFavorite) && ZodeRIMyFavorites::singleton().keep(video, isFavorite);
    if (isGuest) {
        ask<JsonData>(request(*video, isFavorite), {}, {});
        return isKept ? NotificationCenter::post(recordsChangedNotification) : lost(!isFavorite, noRoomMessage);
    }
    const std::pair key(ticket, video->key());
    const bool isOnItsWay = wishes.contains(key);       // the next one might overtake it
    FavoriteWish &wish = wishes[key];
    wish.isWanted = isFavorite;
    wish.lost = std::move(lost);
    if (isOnItsWay)
        return;
    wish.isStored = !isFavorite;
    send(video, ticket);
}
