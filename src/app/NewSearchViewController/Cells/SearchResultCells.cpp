#include "NewSearchViewController/Cells/SearchResultCells.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "UIHelpper/Ways.h"
#include "platform/UserDefaults.h"

// The service's word never names a file.
static QString logoOfSource(const QString &name)
{
    static const QHash<QString, QString> logos{{"nanwan", "source-nanwan"}, {"beiqiao", "source-beiqiao"}};
    return logos.value(name);
}

void SearchResultCell::setCellContentWithData(const QVariant &data)
{
    const auto hit = record<SearchResultItem>(data);
    if (!hit)
        return;
    resultItem = hit;
    iconImageView = text(hit->image);
    nameLabel = text(hit->name);
    descLabel = text(hit->videoType);
    deirectorLabel = text(hit->desc);
    totalPlayCountLabel = text(hit->playCount);
    seriesCountLabel = text(hit->updateDesc);
    videoTimeLabel = text(hit->playTime);
    vipIconImage = text(hit->vipIcon);
    isPlayable = text(hit->jumpType).compare("videoplayer", Qt::CaseInsensitive) == 0;
    const auto source = hit->sources.all().value(0);
    sourceLogoImage = source ? logoOfSource(text(source->name)) : QString();

    const auto group = hit->videos.all().value(0);
    m_videos = videosToOffer(group ? group->list.all() : Videos());
    QVariantList buttons;
    for (const auto &video : std::as_const(m_videos))
        buttons << QVariantMap{{"name", text(video->name)}, {"icon", text(video->icon)}};
    videoButtons = buttons;
}

void SearchResultCell::report(const char *searchNew)
{
    if (baseCellDelegate)
        baseCellDelegate->buttonInCollectionCellClickWithData(resultItem, indexPathRow + 1, 0);
    if (searchNew)
        UserDefaults::set(QStringLiteral("SEARCHNEW"), QString::fromLatin1(searchNew));
}

void SearchResultCell::open(const char *searchNew)
{
    if (!resultItem)
        return;
    report(searchNew);
    if (baseCellDelegate)
        baseCellDelegate->searchPlayButtonAction(resultItem);
}

void SearchResultCell::buttonAction(int index)
{
    const auto video = m_videos.value(index);
    if (!video)
        return;
    report("3");
    if (baseCellDelegate)
        baseCellDelegate->searchSmallVideoButtonAction(video);
}

void SearchSmallVideoCell::playVideo()
{
    if (resultItem && baseCellDelegate)
        baseCellDelegate->searchPlayButtonAction(resultItem);
}

void SearchGussLikeCell::setCellContentWithData(const QVariant &data)
{
    if (data.typeId() != QMetaType::QVariantList)
        return;
    m_dataArray = records<SearchGussLikeDataItem>(data).mid(0, 3);
    QVariantList shownGuesses;
    for (const auto &video : std::as_const(m_dataArray))
        shownGuesses << QVariantMap{{"name", text(video->name)}, {"image", text(video->image)}};
    guesses = shownGuesses;
}

void SearchGussLikeCell::buttonAction(int slot)
{
    const auto video = m_dataArray.value(slot);
    if (!video)
        return;
    SourceStatisticsConn::sharedInstance().setVVSourceWithDic({{"VS4", "3"}});
    SourceStatisticsConn::sharedInstance().setPVSourceWithDic({{"PS4", "3"}});
    if (baseCellDelegate)
        baseCellDelegate->searchGussLikeCellClickActionWithData(video, slot);
    Ways::openVideo(integer(video->videoId));
}

#include "moc_SearchResultCells.cpp"
