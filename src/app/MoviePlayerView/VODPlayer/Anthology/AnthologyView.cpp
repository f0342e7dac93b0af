#include "MoviePlayerView/VODPlayer/Anthology/AnthologyView.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "platform/Log.h"
#include "platform/RunLoop.h"
#include "platform/UserDefaults.h"

static QString cacheKey(const QString &title, qint64 displayType) { return QString::number(displayType) + ' ' + title; }

// A video chosen from a list of type 1 keeps the lists that it was chosen from.
void AnthologyView::loadData(const std::shared_ptr<PhoneVideoInfo> &info)
{
    if (!info)
        return;
    if (std::exchange(isWebViewChange, false)) {
        rows->replace({});
        for (AnthologyBaseCell *cell : std::exchange(m_cache, {})) {
            cell->cleanMemory();
            cell->deleteLater();
        }
        m_currentCell = nullptr;
        m_selectType = 0;
    }
    m_videoInfo = std::make_shared<PhoneVideoInfo>(*info);
    m_videoId = integer(info->videoId);
    if (m_selectType == 1) {
        m_videoInfo->collectionId = m_collectionId;
    } else {
        m_collectionId = info->collectionId;
        m_categories = info->categoryList.all();
    }
    isLoading = isLoadFailed = isOfVideoBefore = false;
    detailCell->freshData(m_videoInfo);
    reloadAnthology();
    for (const Category &category : QList(m_categories)) {
        AnthologyBaseCell *cell = getCellbyCategory(category);
        cell->dataType = int(integer(category->dataType));
        cell->downloadType = int(integer(category->downloadType));
        cell->freshData(category, m_videoId, integer(m_videoInfo->collectionId), cell->tag, m_selectType,
                        integer(m_videoInfo->pageCount));
    }
}

void AnthologyView::setCurrentVideoID(qint64 videoId)
{
    m_videoId = videoId;
    isOfVideoBefore = m_videoInfo && integer(m_videoInfo->videoId) != videoId;
    if (m_currentCell)
        m_currentCell->markPlaying();
}

void AnthologyView::reloadAnthology()
{
    DelayedCalls::cancel(this, "relayout");
    for (AnthologyBaseCell *cell : std::as_const(m_cache))
        cell->isHidden = true;
    QList<QObject *> cells;
    for (const Category &category : QList(m_categories)) {
        AnthologyBaseCell *cell = getCellbyCategory(category);
        if (!cell->isHidden)                            // the same list twice
            continue;
        cell->isHidden = false;
        cell->tag = int(cells.size());
        if (!cell->isMissing)
            cells << cell;
    }
    for (AnthologyBaseCell *cell : std::as_const(m_cache))
        if (cell->isHidden)
            cell->cleanMemory();
    if (m_currentCell && m_currentCell->isHidden)       // what comes next is chosen from the lists in view
        m_currentCell = nullptr;
    for (QObject *cell : QList(rows->views()))
        if (!cells.contains(cell))
            rows->remove(cell);
    if (cells.first(rows->rowCount()) != rows->views())
        rows->replace(cells);
    for (QObject *cell : cells.mid(rows->rowCount()))
        rows->append(cell);
}

AnthologyBaseCell *AnthologyView::getCellbyCategory(const Category &category)
{
    const qint64 displayType = integer(category->displayType);
    AnthologyBaseCell *&cell = m_cache[cacheKey(text(category->title), displayType)];
    if (!cell) {
        cell = displayType == 0 ? static_cast<AnthologyBaseCell *>(new AnthologyTVCell(this))
             : displayType == 2 ? static_cast<AnthologyBaseCell *>(new AnthologyVPCell(this)) : new AnthologyHPCell(this);
        cell->anthologyDelegate = this;
        cell->isHidden = true;
    }
    return cell;
}

void AnthologyView::makeCurrent(AnthologyBaseCell *cell)
{
    if (m_currentCell && m_currentCell != cell)
        m_currentCell->disSelect();
    m_currentCell = cell;
}

// What a list reports by itself doesn't take the mark from one further up.
void AnthologyView::selectAnthology(qint64 videoId, const QString &title, bool isManual, int playPvid, int displayType)
{
    AnthologyBaseCell *cell = m_cache.value(cacheKey(title, displayType));
    if (!cell)
        return;
    AnthologyBaseCell *before = m_currentCell;
    if (!isManual && before && before != cell && !before->isHidden && before->tag < cell->tag && before->selectedIndex >= 0)
        return cell->disSelect();
    if (isManual && title == "猜你喜欢")
        emit scrollToTop();
    makeCurrent(cell);
    m_selectType = cell->dataType;
    detailCell->downloadType = cell->downloadType;
    m_videoId = videoId;
    if (isManual && m_videoInfo && videoId != integer(m_videoInfo->videoId)) {
        LogDebug("SelectAnthology|", QStringLiteral("SelectVideoId:%1,CellTag:%2,isManualSelect:1").arg(videoId).arg(cell->tag));
        noteADLeft(playPvid, displayType, before);
        SourceStatisticsConn::sharedInstance().reSetAutoPlayPar();
    }
    if (delegate && m_videoInfo)
        delegate->selectAnthology({{"category", objectOf(cell->videoListCategory)}, {"pageCount", m_videoInfo->pageCount},
                                   {"videoId", videoId}, {"collectionId", m_collectionId},
                                   {"listVideoId", cell->listVideoId()}});
}

// Why the viewer left, should an ad be playing.
void AnthologyView::noteADLeft(int playPvid, int displayType, AnthologyBaseCell *before)
{
    if (text(UserDefaults::value("ADOUT")) == "out-download")
        return;
    if (const qint64 left = before ? integer(before->videoListCategory->playPvid) : 0; left > 0)
        playPvid = int(left);
    const int isAuto = SourceStatisticsConn::sharedInstance().isAutoPlayNext;
    UserDefaults::set("ADOUT", QStringLiteral("change-%1-%2-%3").arg(playPvid).arg(displayType).arg(isAuto));
    UserDefaults::set("ADOUTSTATISTICS", QStringLiteral("change-%1").arg(playPvid));
}

bool AnthologyView::getNextUrl()
{
    if (isOfVideoBefore && (!m_currentCell || m_currentCell->playingRow() < 0))
        return false;                                   // these lists don't know what follows
    if (!m_currentCell && !m_categories.isEmpty() && getCellbyCategory(m_categories.first())->isMissing) {
        getCellbyCategory(m_categories.first())->load();
        return false;                                   // a trailer isn't the next episode
    }
    const QList<QObject *> cells = rows->views();
    if (!m_currentCell && !cells.isEmpty())
        m_currentCell = static_cast<AnthologyBaseCell *>(cells.first());
    if (!m_currentCell)
        return false;
    autoPlayReport();
    if (m_currentCell->getNextUrl())
        return true;
    if (m_currentCell->asksForMissingPage())
        return false;
    for (int row = int(cells.indexOf(m_currentCell)) + 1; row > 0 && row < cells.size(); ++row) {
        auto *next = static_cast<AnthologyBaseCell *>(cells[row]);
        if (next->videoList->rowCount() == 0)           // on its way in or out
            continue;
        makeCurrent(next);
        return next->getNextUrl();
    }
    return false;
}

void AnthologyView::autoPlayReport()
{
    SourceStatisticsConn &source = SourceStatisticsConn::sharedInstance();
    if (!source.isAutoPlayNext) {
        source.autoPlayCount = 0;
        source.reportStr.clear();
        return;
    }
    source.autoPlayCount = std::min(source.autoPlayCount + 1, 30);
    static const QStringList kinds{"formal", "segment", "recommend", "guess"};
    const auto &category = m_currentCell->videoListCategory;
    const QString kind = category ? kinds.value(integer(category->playPvid)) : QString();
    const QString area = source.rootId == 1 ? "ent" : source.rootId == 2 ? "tv" : "other";
    source.reportStr = QStringLiteral("%1-%2-%3").arg(area, kind).arg(source.autoPlayCount);
}

void AnthologyView::nullAnthologyList(const QString &url)
{
    const auto found = std::find_if(m_categories.begin(), m_categories.end(), [&](const Category &category) { return text(category->url) == url; });
    if (found == m_categories.end())
        return;
    if (AnthologyBaseCell *cell = getCellbyCategory(*found); cell->isMissing)
        return rows->remove(cell);
    m_categories.erase(found);
    DelayedCalls::cancel(this, "relayout");
    DelayedCalls::after(0.2, this, "relayout", [this] { reloadAnthology(); });
}

#include "moc_AnthologyView.cpp"
