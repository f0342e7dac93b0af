/*
 * Shows finished downloads and runs the life of a title bar that tells of the pending ones. Each
 * appearance of the page checks the pending count and either inserts the bar or folds it away.
 * Once unfolded, the bar refreshes its text by a repeating timer while the page is in view. The
 * delayed steps are tied to the bar, and `m_isRemovingTitleView` marks the time between the start
 * of folding and `clearMemory`.
 */
#include "unused/app/OfflineStoreCompelteTableViewController.h"
#include "DownloadModel/DownloadModel.h"
#include "MainView/MainViewController.h"
#include "MoviePlayerView/OfflinePlayer/OfflinePlayerViewController.h"
#include "unused/app/OfflineStoreDownloadTableViewController.h"
#include "unused/app/OfflineStoreEditTableViewController.h"

OfflineStoreCompelteTableViewController::OfflineStoreCompelteTableViewController(QObject *parent) : OfflineStoreTableViewController(parent)
{
    rows->source = OfflineList::finished;
}

void OfflineStoreCompelteTableViewController::viewDidAppear(bool animated)
{
    configUI();
    if (MainViewController *const root = MainViewController::singleton(); root->isHideTabBar())
        root->showTabBar(animated);
}

void OfflineStoreCompelteTableViewController::viewWillDisappear(bool animated)
{
    // Only the refreshing stops; an unfolding under way goes on. `configUI` starts the timer again
    // when the page reappears.
    if (tableTitleView)
        tableTitleView->stopUpdateTimer();
    OfflineStoreTableViewController::viewWillDisappear(animated);
}

void OfflineStoreCompelteTableViewController::clearMemory()
{
    // Reset here, as otherwise the next bar could never be removed.
    m_isRemovingTitleView = false;
    if (tableTitleView)
        DelayedCalls::cancel(tableTitleView);
    replaceView<decltype(tableTitleView), OfflineStoreCompleteTitleView>(tableTitleView, nullptr);
}

void OfflineStoreCompelteTableViewController::modifyAction()
{
    OfflineStoreEditTableViewController::presentWithType(OfflineStoreEditTableViewController::Finished);
}

void OfflineStoreCompelteTableViewController::playOfflineVideo(int row) { OfflinePlayerViewController::open(this, rows->fileModelAt(row)); }

void OfflineStoreCompelteTableViewController::commitDeletion(int row)
{
    // The file is looked up by row, so the reload has to come after the deletion.
    DownloadModel::sharedModel().deleteFinishFile(rows->fileModelAt(row));
    rows->reloadData();
}

// The title bar. What waits for its time is the bar's own, and ends with it.

void OfflineStoreCompelteTableViewController::configUI() { DownloadList::singleton().count() > 0 ? insertTitleView() : removeTitleView(); }

void OfflineStoreCompelteTableViewController::insertTitleView()
{
    // A bar that is folding away is dropped at once and a new one made; otherwise the old one
    // would be kept here and vanish a moment later.
    if (m_isRemovingTitleView)
        clearMemory();
    if (tableTitleView)
        return keepTitleViewUpdated();
    auto *const bar = new OfflineStoreCompleteTitleView(this);
    connect(bar, &OfflineStoreCompleteTitleView::downloadDetailAction, this, [this] { toOfflineStoreDownloadView(); });
    connect(bar, &OfflineStoreCompleteTitleView::selectAllAction, this, [this] { selectAllAction(); });
    connect(bar, &OfflineStoreCompleteTitleView::deleteAction, this, [this] { deleteAction(); });
    tableTitleView = bar;
    // Counted from the insertion, room is made at 1 s and the bar unfolds at 1.25 s.
    DelayedCalls::after(1, bar, "unfold", [bar] { bar->stage = OfflineStoreCompleteTitleView::MakingRoom; });
    DelayedCalls::after(1.25, bar, "unfold", [bar, this] {
        bar->stage = OfflineStoreCompleteTitleView::Unfolded;
        // If the page isn't in view by then, no timer starts; the next `viewDidAppear` finds the
        // bar and starts it.
        if (appearance() == Appeared)
            keepTitleViewUpdated();
    });
}

void OfflineStoreCompelteTableViewController::keepTitleViewUpdated()
{
    // Called directly as well, since the timer's first round comes only after 2 s. Starting a
    // timer that already runs changes nothing.
    updateTitleView();
    tableTitleView->startUpdateTimer([this] { updateTitleView(); });
}

void OfflineStoreCompelteTableViewController::updateTitleView()
{
    const DownloadList &pending = DownloadList::singleton();
    // The count is looked at again 2 s later, so a download added in between keeps the bar. Until
    // then it shows its last text.
    if (pending.count() == 0)
        return DelayedCalls::after(2, tableTitleView, "remove", [this] {
            if (DownloadList::singleton().count() == 0)
                removeTitleView();
        });
    const FileModelPtr running = pending.getDownloadingModel();
    const QString speed = running ? text(running->downLoadSpeed) : QString();
    tableTitleView->downloadStateButton = QStringLiteral("共有%1个缓存任务").arg(pending.count());
    // No running download and one without a speed both read as paused.
    tableTitleView->downloadStateLabel = speed.isEmpty() ? "已暂停" : speed;
}

void OfflineStoreCompelteTableViewController::removeTitleView()
{
    OfflineStoreCompleteTitleView *const bar = tableTitleView;
    // Further calls while the bar folds do nothing, so the steps below aren't started over.
    if (!bar || std::exchange(m_isRemovingTitleView, true))
        return;
    // Cancelled first, or a waiting "unfold" could set the stage back after the folding has begun.
    // The bar then folds at 0.5 s and is dropped at 0.75 s.
    DelayedCalls::cancel(bar);
    DelayedCalls::after(0.5, bar, "fold", [bar] { bar->stage = OfflineStoreCompleteTitleView::FoldingAway; });
    DelayedCalls::after(0.75, bar, "fold", [this] { clearMemory(); });
}

void OfflineStoreCompelteTableViewController::toOfflineStoreDownloadView()
{
    if (navigationController())
        navigationController()->pushViewController(new OfflineStoreDownloadTableViewController);
}

#include "moc_OfflineStoreCompelteTableViewController.cpp"
