/*
 * Builds the rows of the media library: the category decides the kind of row and its height, and
 * setContent turns two library items into the cards that the shared tiles can show.
 */
#include "BrowsingPages/MediaLibrary/MediaCell.h"
#include "platform/Device.h"

// The poster's height on a screen 320 wide grows with the width, while the rest is fixed: 79 and
// 54 at a width of 400 give 98 + 54 = 152.
static int mediaRowHeight(int posterAt320, int rest) { return int(Device::screenSize().width() * posterAt320 / 320) + rest; }

MediaCellLargeH::MediaCellLargeH(QObject *parent) : MediaCell(parent) { height = mediaRowHeight(79, 54); }
MediaCellLargeV::MediaCellLargeV(QObject *parent) : MediaCell(parent) { height = mediaRowHeight(203, 54); }
MediaCellBlackV::MediaCellBlackV(QObject *parent) : MediaCell(parent, Item::Icon | Item::NameOnPicture) { height = mediaRowHeight(203, 16); }

MediaCell *MediaCell::forType(qint64 typeId, QObject *parent)
{
    if (typeId == 2 || typeId == 7)
        return new MediaCellLargeV(parent);
    if (typeId == 3)
        return new MediaCellBlackV(parent);
    return new MediaCellLargeH(parent);
}

void MediaCell::setContent(const Items &items, qsizetype index, std::function<void(qint64)> action)
{
    if (items.isEmpty())
        return;
    QVariantList cards;
    // Row 2 of five items starts at item 4 and gets one card, as mid stops at the end.
    for (const auto &item : items.mid(2 * index, 2)) {
        const auto card = std::make_shared<TemplateData>();
        card->name = item->name;
        card->desc = item->desc;
        card->tag = item->tag;
        card->picUrl = item->image;
        card->icon = item->icon;
        card->videoId = item->videoId;
        cards << objectOf(card);
    }
    TileCell::setContent(std::make_shared<YRSafeMutableArray>(cards),
                         [action = std::move(action)](const Card &card) { action(integer(card->videoId)); });
}

#include "moc_MediaCell.cpp"
