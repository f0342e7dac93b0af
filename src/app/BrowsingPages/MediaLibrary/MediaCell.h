#pragma once
#include "BrowsingPages/TemplateCells/TileCells.h"
#include "ServiceApi/MediaLibrary.h"

using MediaCellItemView = TemplateCellItemView;

// A row of the media library: two posters side by side, in the tiles of the other pages.
class MediaCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    using Items = QList<std::shared_ptr<MediaVideoObject>>;
    explicit MediaCell(QObject *parent = nullptr, int parts = Item::All) : TileCell(parent, 2, parts) {}
    static MediaCell *forType(qint64 typeId, QObject *parent);      // of the kind and the height that the category has

    // Shows the items at 2 × index and the next. A tap on one tells its video.
    void setContent(const Items &items, qsizetype index, std::function<void(qint64 videoId)> action);
};

class MediaCellLargeH : public MediaCell                // landscape
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit MediaCellLargeH(QObject *parent = nullptr);
};

class MediaCellLargeV : public MediaCell                // portrait
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit MediaCellLargeV(QObject *parent = nullptr);
};

class MediaCellBlackV : public MediaCell                // portrait, with nothing but the name on the poster
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit MediaCellBlackV(QObject *parent = nullptr);
};
