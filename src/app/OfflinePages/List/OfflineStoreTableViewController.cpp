/*
 * Provides the frame the offline list pages build on: following the downloads while visible, an
 * edit mode with ticks, deletion, and leaving the page. A tap either opens a row or goes to
 * `editAction`, depending on `isTableViewEditing`. Appearing and disappearing must stay paired, as
 * they attach and detach both the engine's delegate and the list.
 */
#include "OfflinePages/List/OfflineStoreTableViewController.h"
#include "DownloadModel/DownloadModel.h"
#include "MainView/SubPage.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/RunLoop.h"

OfflineStoreTableViewController::OfflineStoreTableViewController(QObject *parent) : PhoneTableViewController(parent)
{
    replaceView<decltype(bottomRefreshView), CustomPullToRefreshView>(bottomRefreshView, nullptr);
    connect(rows, &OfflineList::reloaded, this, [this] { rowsDidReload(); });
}

void OfflineStoreTableViewController::viewWillAppear(bool)
{
    DownloadModel::sharedModel().setDownloadDelegate(this);
    rows->isFollowing = true;
    // Changes weren't followed while the page was out of sight, so the rows are fetched anew.
    rows->reloadData();
}

void OfflineStoreTableViewController::viewWillDisappear(bool)
{
    DownloadModel::sharedModel().setDownloadDelegate(nullptr);
    rows->isFollowing = false;
}

void OfflineStoreTableViewController::didSelectRow(int row)
{
    // A row number that no longer exists is ignored.
    if (row >= 0 && row < rows->count)
        isTableViewEditing ? editAction(row) : openRow(row);
}

// Edit mode

void OfflineStoreTableViewController::setRightButtonWithTarget()
{
    setRightButtonImage("downdelete-icon", {}, [this] { modifyAction(); });
}

void OfflineStoreTableViewController::modifyAction()
{
    if (isModifyButtonEnable)
        setupEditButton(!isTableViewEditing);
}

void OfflineStoreTableViewController::setupEditButton(bool isEditing)
{
    // Ticks are cleared on entering and on leaving, so none carries over into the next round of
    // editing.
    rows->selectAll(false);
    isTableViewEditing = isEditing;
    navigationBar->rightButton->image = isEditing ? "" : "downdelete-icon";
    navigationBar->rightButton->title = isEditing ? "取消" : "";
    KeyWindow::shared().setPanelOpen(this, isEditing, [this] { setupEditButton(false); });
}

void OfflineStoreTableViewController::deleteSelectedFinishedFiles()
{
    // The loop runs over a list of its own, so deleting can't disturb it. Saving once afterwards
    // covers all the deletions.
    for (const FileModelPtr &record : rows->selectedRecords())
        DownloadModel::sharedModel().deleteFinishFile(record);
    DownloadModel::sharedModel().saveFinishedFile();
    rows->reloadData();
}

// Leaving

void OfflineStoreTableViewController::back()
{
    // Only the first call leaves; without this, a second one could pop twice.
    if (!std::exchange(m_hasLeft, true))
        leave();
}

void OfflineStoreTableViewController::leave() { SubPage::popSelf(this); }

// Not from within its own appearing, nor from under another page.
void OfflineStoreTableViewController::leaveWhenEmpty()
{
    // The count and the appearance are read on the next turn, so rows that have come back by then
    // keep the page open.
    onNextTurn(this, [this] {
        if (rows->count == 0 && (appearance() == Appearing || appearance() == Appeared))
            back();
    });
}

bool OfflineStoreTableViewController::setAllPaused(bool paused)
{
    DownloadModel &engine = DownloadModel::sharedModel();
    // Only starting needs permission; pausing always goes through. False means that nothing was
    // changed here.
    if (!paused && !engine.ensureDownloadIsAllowed())
        return false;
    paused ? engine.stopAllRquests() : engine.startAllRquests();
    return true;
}

#include "moc_OfflineStoreTableViewController.cpp"
