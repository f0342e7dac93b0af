#include "BrowsingPages/AceCards/TrumpCardView.h"
#include "NetworkModel/Ask.h"
#include "PlayRecords/LocalStores.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/Clock.h"
#include "platform/NotificationCenter.h"
#include <QPointer>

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

// Tells the service of the card's favourite. What it refuses stays on the device, and so does all of a guest's.
static void tellFavorite(TrumpCardView *tapped, bool add)
{
    const auto entry = tapped->trumpChannelData;
    const auto told = [](const auto &) { NotificationCenter::post(recordsChangedNotification); };
    ask<JsonData>(UserFavoritesConn::favoriteOperation(qint32(integer(entry->videoId)), add), told,
                  [=, before = entry->isFavorite, card = QPointer(tapped)](const NoAnswer &why) {
        if (add != (integer(entry->isFavorite) == 1))
            return;                                     // overtaken by the viewer's next tap
        if (why.refusal || !UserInfoAccesser::isLogin()) {
            keepLocally(*entry, add);
            return told(why);
        }
        entry->isFavorite = before;                     // the account's list is as it was
        if (card)
            card->isFavoriteShown = card->isReadyFavorite();
        showToastWithMessage(&KeyWindow::shared(), networkBusyMessage);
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
    tellFavorite(this, add);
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
