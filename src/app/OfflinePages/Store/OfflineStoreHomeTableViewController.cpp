/*
 * Fills the offline tab with a summary of the running downloads, then the collections, then the
 * single videos. Each reload also settles whether the edit button shows and measures the disk
 * again. A tap opens the page or player that suits the kind of row. Deleting asks first when an
 * unwatched episode of a collection is selected.
 */
#include "OfflinePages/Store/OfflineStoreHomeTableViewController.h"
#include "DownloadModel/DownloadLists.h"
#include "DownloadModel/utils/DownloadUtils.h"
#include "MainView/MainViewController.h"
#include "MoviePlayerView/OfflinePlayer/OfflinePlayerViewController.h"
#include "OfflinePages/List/FinishedVideos.h"
#include "OfflinePages/Store/OfflineStoreDownloadedTableViewController.h"
#include "OfflinePages/Store/OfflineStoreDownloadingTableViewController.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "platform/Device.h"
#include <QPointer>

static QList<OfflineRow> offlineHomeRows()
{
    QList<OfflineRow> rows;
    // One row stands for all unfinished downloads, however many there are.
    if (DownloadList::singleton().count() > 0)
        rows << OfflineRow::summary();
    const FinishedVideos videos = FinishedVideos::classifyFinishList();
    for (const auto &[id, episodes] : videos.collections.asKeyValueRange())
        rows << OfflineRow::collection(id, episodes);
    return rows << OfflineRow::each(OfflineRow::Finished, videos.singles);
}

OfflineStoreHomeTableViewController::OfflineStoreHomeTableViewController(QObject *parent) : OfflineStoreTableViewController(parent)
{
    rows->source = offlineHomeRows;
}

void OfflineStoreHomeTableViewController::viewDidLoad()
{
    setNavigationBarTitle("离线缓存");
    setRightButtonWithTarget();
}

void OfflineStoreHomeTableViewController::rowsDidReload()
{
    // When the last row goes during editing, edit mode has to end here, because the button that
    // would end it is hidden next. This also brings the tabs back.
    if (rows->count == 0 && isTableViewEditing)
        setupEditButton(false);
    navigationBar->rightButton->isHidden = rows->count == 0;
    updateDiskSpaceInfo();
}

void OfflineStoreHomeTableViewController::updateDiskSpaceInfo()
{
    const QString videos = DownloadUtils::getTargetPathWithBasepath("DownLoad", "Movie");      // maybe on another disk
    // Gigabytes are decimal here: 12,340,000,000 bytes are shown as 12.3GB.
    const double free = double(Device::freeDiskSpace(videos)) / 1e9, total = double(Device::totalDiskSpace(videos)) / 1e9;
    diskSpaceLabel = QString::asprintf("当前可用:%.1fGB/%.1fGB", free, total);
    // With 16 of 64 GB free, this is 1 - 0.25 = 0.75. A total of 0 gives 0 instead of a division
    // by zero.
    diskAvailableView = total > 0 ? 1 - free / total : 0;
}

// The edit bar stands where the tabs do.
void OfflineStoreHomeTableViewController::setupEditButton(bool isEditing)
{
    OfflineStoreTableViewController::setupEditButton(isEditing);
    // The tabs return only when this page is alone on its stack, so ending edit mode under a
    // pushed page doesn't bring them up there. The controller may be null and is checked first.
    if (isEditing)
        MainViewController::singleton()->hideTabBar(true);
    else if (navigationController() && navigationController()->viewControllers().size() == 1)
        MainViewController::singleton()->showTabBar(true);
}

void OfflineStoreHomeTableViewController::openRow(int row)
{
    // A copy keeps the tapped row valid even if the list reloads while the next page opens.
    const OfflineRow tapped = rows->all()[row];
    if (tapped.isSummary())
        navigationController()->pushViewController(new OfflineStoreDownloadingTableViewController);
    else if (tapped.cellType == OfflineRow::Collection)
        navigationController()->pushViewController(new OfflineStoreDownloadedTableViewController(text(tapped.fileModel()->collectionId)));
    else
        OfflinePlayerViewController::open(this, tapped.fileModel());
}

void OfflineStoreHomeTableViewController::deleteAction()
{
    // Both conditions must hold, so a video outside any collection never raises the question.
    const auto isUnwatchedEpisode = [](const FileModelPtr &record) { return isPresent(record->collectionId) && !flag(record->dotShowed); };
    if (std::ranges::none_of(rows->selectedRecords(), isUnwatchedEpisode))
        return deleteSelectedFinishedFiles();
    auto *const alert = new AlertView({}, "还有未观看的视频,确定要删除吗？", "删除", "再看看", nullptr, -1);
    // Deleting sits on the cancel button here, so cancelling must not pass for harmless. The other
    // button has no handler and leaves the files alone.
    alert->isCancelHarmless = false;
    // The page may have gone by the time the viewer answers.
    alert->cancelHandler = [self = QPointer(this)] {
        if (self)
            self->deleteSelectedFinishedFiles();
    };
    alert->show();
}

#include "moc_OfflineStoreHomeTableViewController.cpp"
