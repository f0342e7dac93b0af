#include "BrowsingPages/AceCards/TrumpCardView.h"
#include "NetworkModel/Ask.h"
#include "PlayRecords/LocalStores.h"
#include "platform/Clock.h"
#include "platform/NotificationCenter.h"

static void removeLocally(const TrumpChannelData &entry)
{
    ZodeRIMyFavorites::singleton().removeFavorite(text(entry.videoId));
    ZodeRIMyFavorites::singleton().save();              // the program may end at any time
}

static void keepLocally(const TrumpChannelData &entry, bool isFavorite)
{
    if (!isFavorite)
        return removeLocally(entry);
    if (!isPresent(entry.videoId))
        return;
    const auto favorite = std::make_shared<UserFavoritesData>();
    favorite->favoriteTime = QString::number(Clock::now(), 'f', 6);
    favorite->videoId = entry.videoId;
    favorite->name = entry.name;
    favorite->image = entry.image;
    ZodeRIMyFavorites::singleton().addFavorite(favorite);
    ZodeRIMyFavorites::singleton().save();
}

// Tells the service of one entry's favourite; what the service doesn't take stays on the device.
static void tellFavorite(const std::shared_ptr<TrumpChannelData> &entry, bool add)
{
    const auto told = [](const auto &) { NotificationCenter::post(recordsChangedNotification); };
    ask<JsonData>(UserFavoritesConn::favoriteOperation(qint32(integer(entry->videoId)), add), told, [=](const auto &why) {
        const bool isOvertaken = add != (integer(entry->isFavorite) == 1);      // by the viewer's next tap
        if (!isOvertaken)
            keepLocally(*entry, add);
        told(why);
    });
}

void TrumpCardView::setContentWithData(const std::shared_ptr<TrumpChannelData> &entry, bool isAdmired)
{
    trumpChannelData = entry;
    if (backgroundImg != text(entry->picUrl))
        isImgComplete = false;
    backgroundImg = text(entry->picUrl);
    iconImage = text(entry->icon);
    videoName = text(entry->name);
    videoDesc = text(entry->desc);
    videoAdmireCount = QString::number(integer(entry->admireCount));
    isAreadyAdmire = isAdmired;
    isFavoriteShown = isReadyFavorite();
}

bool TrumpCardView::isReadyFavorite() const
{
    return integer(trumpChannelData->isFavorite) == 1 || ZodeRIMyFavorites::singleton().isFavorited(text(trumpChannelData->videoId));
}

void TrumpCardView::favoriteAction()
{
    const bool add = !isReadyFavorite();
    if (add)
        emit bounceFavorite();
    else
        removeLocally(*trumpChannelData);
    tellFavorite(trumpChannelData, add);
    isFavoriteShown = add;
    if (trumpDelegate)
        trumpDelegate->faviroteAction(this, add);
}

void TrumpCardView::admireAction()
{
    if (isAreadyAdmire)
        return;
    isAreadyAdmire = true;
    videoAdmireCount = QString::number(integer(trumpChannelData->admireCount) + 1);
    emit bounceAdmire();
    if (trumpDelegate)
        trumpDelegate->admireAction(this);
}

void TrumpCardView::backgroundBtnAction()
{
    if (trumpDelegate)
        trumpDelegate->touchAction(this);
}

void TrumpCardView::pictureDidLoad()
{
    isImgComplete = true;
    if (trumpDelegate)
        trumpDelegate->pictureDidLoad(this);
}

#include "moc_TrumpCardView.cpp"
