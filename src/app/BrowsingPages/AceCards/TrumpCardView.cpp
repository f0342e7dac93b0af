/*
 * Keeps what one featured card shows and hands its taps to the delegate. The record behind it is
 * shared with the page, which writes likes and favourites into it, while the card changes its own
 * display first so that a tap shows at once. A favourite is put back in the callback of
 * tellFavorite, a like by a new call of setContentWithData.
 */
#include "BrowsingPages/AceCards/TrumpCardView.h"
#include "PlayRecords/LocalStores.h"
#include "PlayRecords/UntoldRecords.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include <QPointer>

static std::shared_ptr<UserFavoritesData> favoriteOf(const TrumpChannelData &entry)
{
    const auto favorite = std::make_shared<UserFavoritesData>();
    favorite->videoId = entry.videoId;
    favorite->name = entry.name;
    favorite->image = entry.image;
    return favorite;
}

void TrumpCardView::setContentWithData(const std::shared_ptr<TrumpChannelData> &entry, bool isAdmired)
{
    trumpChannelData = entry;
    // Compared before the new address is stored. A card that keeps its picture stays marked as
    // loaded; one with a new picture has to report through pictureDidLoad again.
    if (backgroundImg != text(entry->picUrl))
        isImgComplete = false;
    backgroundImg = text(entry->picUrl);
    iconImage = text(entry->icon);
    videoName = text(entry->name);
    videoDesc = text(entry->desc);
    videoAdmireCount = QString::number(integer(entry->admireCount));
    isVideo = integer(entry->videoId) > 0;
    isAreadyAdmire = isAdmired;
    isFavoriteShown = isReadyFavorite();
}

bool TrumpCardView::isReadyFavorite() const
{
    const QVariant &videoId = trumpChannelData->videoId;
    const bool isKept = ZodeRIMyFavorites::singleton().isFavorited(text(videoId));
    return favoriteAsTapped(videoId, isKept || integer(trumpChannelData->isFavorite) == 1);
}

void TrumpCardView::favoriteAction()
{
    const bool add = !isFavoriteShown;
    if (add)
        emit bounceFavorite();
    isFavoriteShown = add;
    if (trumpDelegate)
        trumpDelegate->faviroteAction(this, add);
    // The callback undoes the tap. It holds the tapped record itself, since by then the card may
    // show another one or be gone.
    tellFavorite(favoriteOf(*trumpChannelData), add, [=, entry = trumpChannelData, self = QPointer(this)](const QString &message) {
        entry->isFavorite = int(!add);
        if (self)
            self->isFavoriteShown = self->isReadyFavorite();
        showToastWithMessage(&KeyWindow::shared(), message);
    });
}

void TrumpCardView::admireAction()
{
    if (isAreadyAdmire)
        return;
    isAreadyAdmire = true;
    // Reckoned before the delegate is called, because the delegate raises the record's count
    // itself: from 41 both arrive at 42, while the other order would show 43.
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
