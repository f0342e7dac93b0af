#include "BrowsingPages/AceCards/TrumpCardView.h"
#include "PlayRecords/LocalStores.h"
#include "platform/Clock.h"

namespace {

// Tells the service of one entry's favourite; what the service doesn't take stays on the device. It ends with its answer.
class CardFavoriteRequest : JsonHttpOperationDelegate
{
public:
    CardFavoriteRequest(const std::shared_ptr<TrumpChannelData> &entry, bool add) : m_entry(entry), m_add(add)
    {
        UserFavoritesConn::favoriteOperation(this, qint32(integer(entry->videoId)), add)->startOperation();
    }

private:
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &, const QVariant &object, const Error &error) override
    {
        const auto reply = record<JsonData>(object);
        const bool isOvertaken = m_add != (integer(m_entry->isFavorite) == 1);      // by the viewer's next tap
        if ((!reply || error || integer(reply->err_code) != 200) && !isOvertaken)
            saveLocalFaviroteImg();
        delete this;
    }
    void saveLocalFaviroteImg() const
    {
        if (!m_add)
            return ZodeRIMyFavorites::singleton().removeFavorite(QString::number(integer(m_entry->videoId)));
        if (!isPresent(m_entry->videoId))
            return;
        const auto favorite = std::make_shared<UserFavoritesData>();
        favorite->favoriteTime = QString::number(Clock::now(), 'f', 6);
        favorite->videoId = m_entry->videoId;
        favorite->name = m_entry->name;
        favorite->image = m_entry->image;
        ZodeRIMyFavorites::singleton().addFavorite(favorite);
    }
    const std::shared_ptr<TrumpChannelData> m_entry;
    const bool m_add;
};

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
        ZodeRIMyFavorites::singleton().removeObjectForKey(text(trumpChannelData->videoId));
    new CardFavoriteRequest(trumpChannelData, add);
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
