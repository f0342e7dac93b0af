/*
 * Shows the unfinished downloads and changes their state. The page is either pushed onto the
 * navigation stack or laid over a player, and the present type picks the branch for appearing,
 * disappearing and leaving. Over a player it takes a hold and posts notifications on loading, then
 * undoes both on disappearing. Pausing all and tapping a row share one gate that limits how often
 * states change.
 */
#include "OfflinePages/Store/OfflineStoreDownloadingTableViewController.h"
#include "DownloadModel/DownloadModel.h"
#include "MainView/SubPage.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"

void OfflineStoreDownloadingTableViewController::viewDidLoad()
{
    setNavigationBarTitle("正在缓存");
    setBackButton([this] { back(); });
    setRightButtonWithTarget();
    refreshPauseButton();
    // The button also has to follow changes that start elsewhere, not just those made on this
    // page.
    connect(&DownloadChanges::shared(), &DownloadChanges::recordChanged, this, &OfflineStoreDownloadingTableViewController::refreshPauseButton);
    if (m_presentType == OverPlayer) {
        // The hold lasts until viewWillDisappear() resets it. The present type must be set before
        // this point, or the player below isn't held.
        m_hold = OrvoPlayerUtils::players().hold(Holds::PageOver);
        NotificationCenter::post("enter_fake_background");
        NotificationCenter::post("notify_ad_pause_downloadingView");
    }
}

void OfflineStoreDownloadingTableViewController::viewWillAppear(bool animated)
{
    OfflineStoreTableViewController::viewWillAppear(animated);
    if (m_presentType == Pushed)
        SubPage::viewWillAppear();
}

void OfflineStoreDownloadingTableViewController::viewWillDisappear(bool animated)
{
    OfflineStoreTableViewController::viewWillDisappear(animated);
    // A pushed page took no hold and posted nothing, so it has nothing to undo.
    if (m_presentType == Pushed)
        return SubPage::viewWillDisappear(this);
    m_hold.reset();
    NotificationCenter::post("exit_fake_background");
    NotificationCenter::post("notify_ad_resume_downloadingView");
}

void OfflineStoreDownloadingTableViewController::leave()
{
    if (m_presentType == Pushed)
        return OfflineStoreTableViewController::leave();
    dismissViewController();
    NotificationCenter::post("backFromDownloadingTableViewNotification");
}

bool OfflineStoreDownloadingTableViewController::beginChangingRequestStatus()
{
    // The exchange sets the flag and returns its old value. A refused call doesn't prolong the
    // wait: of taps at 0, 0.3 and 0.6 seconds, the first and third pass.
    if (std::exchange(m_isChangingRequestStatus, true))
        return false;
    DelayedCalls::after(0.5, this, "allowChanges", [this] { m_isChangingRequestStatus = false; });
    return true;
}

void OfflineStoreDownloadingTableViewController::refreshPauseButton()
{
    // One download that neither runs nor waits is enough: two running and one paused give true. An
    // empty list gives false.
    isPauseButtonSelected = std::ranges::any_of(DownloadList::singleton().array(), [](const FileModelPtr &record) {
        return !flag(record->isDownloading) && !flag(record->willDownloading);
    });
}

void OfflineStoreDownloadingTableViewController::pauseAllTask()
{
    // A selected button offers to start, so true becomes setAllPaused(false).
    if (beginChangingRequestStatus())
        setAllPaused(!isPauseButtonSelected);
}

void OfflineStoreDownloadingTableViewController::openRow(int row)
{
    if (beginChangingRequestStatus())
        DownloadModel::sharedModel().changeRequestStatus(rows->fileModelAt(row));   // retries one that has failed
}

void OfflineStoreDownloadingTableViewController::rowsDidReload()
{
    refreshPauseButton();
    leaveWhenEmpty();
}

void OfflineStoreDownloadingTableViewController::deleteAction()
{
    for (const FileModelPtr &record : rows->selectedRecords())
        DownloadModel::sharedModel().deleteRequest(record, false);      // the next may be among them
    // The queue moves on once, after the whole selection is gone.
    DownloadModel::sharedModel().startLoad();
    // This ends in rowsDidReload(), which leaves the page if nothing remains.
    rows->reloadData();
}

#include "moc_OfflineStoreDownloadingTableViewController.cpp"
