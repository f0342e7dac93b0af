#include "NewSearchViewController/Cells/SearchResultCells.h"
#include "NewSearchViewController/Cells/SearchTopCells.h"
#include "NewSearchViewController/NewSearchViewController.h"
#include "NewSearchViewController/SearchJump.h"
#include "platform/Device.h"

template<class Cell>
static SearchBaseCell *newSearchCell(QObject *parent) { return new Cell(parent); }

static SearchBaseCell *searchCellFor(const QString &layoutKey, QObject *parent)
{
    static const QHash<QString, SearchBaseCell *(*)(QObject *)> makers{
        {"searchtitle", newSearchCell<SearchTopTitleCell>}, {"searchrank", newSearchCell<SearchTopRankCell>},
        {"1", newSearchCell<SearchSeriesCell>}, {"2", newSearchCell<SearchTitleCell>}, {"3", newSearchCell<SearchFilmCell>},
        {"4", newSearchCell<SearchLivingCell>}, {"5", newSearchCell<SearchSmallVideoCell>},
        {"imgstyle", newSearchCell<SearchSuggestImageCell>}, {"titstyle", newSearchCell<SearchSuggestTitleCell>},
        {"noresult", newSearchCell<SearchGussLikeCell>}};
    return makers.value(layoutKey.toLower(), newSearchCell<SearchBaseCell>)(parent);
}

static double heightOfHit(const SearchResultItem &hit)
{
    const auto group = hit.videos.all().value(0);
    const qsizetype videos = group ? group->list.all().size() : 0;
    switch (integer(hit.layoutId)) {
    case 1: return videos >= 2 ? 210 : 165;
    case 2: return videos >= 1 ? 210 : 165;
    case 3: return 165;
    case 4: return 250;
    case 5: return 83;
    default: return 0;
    }
}

// Heights mind the letters' case, the cells don't.
static std::pair<QString, double> layoutOfSearchRow(const QVariant &datum)
{
    if (const auto hit = record<SearchResultItem>(datum))
        return {text(hit->layoutId), heightOfHit(*hit)};
    if (const auto suggestion = record<SearchItem>(datum)) {
        const QString type = text(suggestion->type);
        return {type, !isPresent(suggestion->videoType) ? 0 : type == u"titStyle" ? 40 : type == u"imgStyle" ? 105 : 0};
    }
    if (const auto section = record<TemplateItem>(datum))
        return {text(section->type), text(section->type) == u"searchTitle" ? 41 : 210};
    return {QStringLiteral("noresult"), float(Device::screenSize().width() - 12) / 3 * 1.4214876f + 35};
}

SearchBaseCell *NewSearchViewController::makeCell(const QVariant &datum)
{
    const auto [key, height] = layoutOfSearchRow(datum);
    SearchBaseCell *cell = searchCellFor(key, this);
    cell->height = height;
    cell->setCellContentWithData(datum);
    cell->baseCellDelegate = static_cast<SearchBaseCellDelegate *>(this);
    cell->indexPathRow = int(m_cells.size());
    return cell;
}

void NewSearchViewController::showRows(SearchRowView *header, const QVariantList &data)
{
    m_table.replace({});
    for (SearchBaseCell *cell : std::exchange(m_cells, {}))
        cell->deleteLater();
    replaceView(m_header, header);
    if (header && header->height > 0)
        m_table.append(header);
    m_rowData.clear();
    m_isScrolledDown = false;
    appendRows(data);
}

void NewSearchViewController::appendRows(const QVariantList &data)
{
    m_rowData += data;
    for (const QVariant &datum : data) {
        m_cells << makeCell(datum);
        if (m_cells.last()->height > 0)
            m_table.append(m_cells.last());
    }
}

void NewSearchViewController::didSelectRow(int row)
{
    if (const auto hit = record<SearchResultItem>(m_rowData.value(row))) {
        const qint64 layout = integer(hit->layoutId);
        SearchReports::searchResultViewClickWithQwid(text(hit->qwid), row + 1, layout == 5,
                                                     layout == 4 ? SearchReports::Live : SearchReports::Hit, fieldText());
        searchPlayButtonAction(hit);
        log(QStringLiteral("relatedVideoJump: ") + text(hit->videoId));
    } else if (const auto suggestion = record<SearchItem>(m_rowData.value(row))) {
        const bool isVideo = qobject_cast<SearchSuggestImageCell *>(m_cells[row]);
        const QString name = text(suggestion->name);
        searchBar->field->resignFirstResponder();
        reportSearch(name, row + 1);
        isVideo ? SearchJump(this, fieldText()).jumpWithSuggestion(*suggestion) : search(name);
        log(isVideo ? QStringLiteral("suggestJumpToPlayer: ") + text(suggestion->videoId) : QStringLiteral("suggestSearchText: ") + name);
    }
}

void NewSearchViewController::buttonInCollectionCellClickWithData(const std::shared_ptr<SearchResultItem> &hit, int index, int tp)
{
    SearchReports::searchResultViewClickWithQwid(text(hit->qwid), index, tp,
                                                 integer(hit->layoutId) == 4 ? SearchReports::Live : SearchReports::Hit, fieldText());
    log(QStringLiteral("collectionVideoClick: %1").arg(integer(hit->cid)));
}

void NewSearchViewController::searchSmallVideoButtonAction(const std::shared_ptr<SearchResultVideosItemInfo> &video)
{
    SearchJump(this, fieldText()).searchResultClickWithData(*video);
}

void NewSearchViewController::searchPlayButtonAction(const std::shared_ptr<SearchResultItem> &hit)
{
    SearchJump(this, fieldText()).searchResultClickWithData(*hit);
}

void NewSearchViewController::searchTopRankCellClickActionWithList(const QList<std::shared_ptr<TemplateData>> &list, int index)
{
    SearchReports::recommendHotWithList(*m_rankJsonData, list, index);
    SearchJump(this, fieldText()).jumpWithData(list[index]);
}

void NewSearchViewController::searchGussLikeCellClickActionWithData(const std::shared_ptr<SearchGussLikeDataItem> &video, int index)
{
    SearchReports::searchResultViewClickWithQwid(text(video->videoId), index + 1, 0, SearchReports::Recommend, fieldText());
    SearchReports::recommendUserWithData(*m_gussLikeJsonData, *video);
}

void NewSearchViewController::clickWithIndex(int index, const std::shared_ptr<SearchResultItem> &video)
{
    SearchReports::searchResultViewClickWithQwid(text(video->qwid), index, 0, SearchReports::Star, fieldText());
    searchPlayButtonAction(video);
    log(QStringLiteral("starCollectionVideoClick: ") + text(video->videoId));
}
