/*
 * Lists unfinished downloads, either as a page pushed by itself or as a child within a container.
 * `isChildPage` decides whose navigation bar gets the edit button and whether an emptied list
 * closes the page. Taps go to the download model, while `pauseAllTask` acts on all downloads
 * together.
 */
#include "unused/app/OfflineStoreDownloadTableViewController.h"
#include "DownloadModel/DownloadModel.h"
#include "MainView/SubPage.h"
#include "unused/app/OfflineStoreEditTableViewController.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"

void OfflineStoreDownloadTableViewController::viewDidLoad()
{
    setNavigationBarTitle("离线缓存");
    setBackButton([this] { back(); });
    NotificationCenter::observe(this, "NetworkStatusChanged", [this](const Notification &) {
        // The rows are read again 2 s after the network changed, not at the moment of the change.
        DelayedCalls::after(2, this, "updateDownloadStatus", [this] { rows->reloadData(); });
    });
}

void OfflineStoreDownloadTableViewController::viewWillAppear(bool animated)
{
    // A child page puts its button on the container, which is the page the navigation controller
    // shows.
    if (navigationController())
        (isChildPage() ? parentViewController() : this)->setRightButtonImage("downdelete-icon", {}, [this] { modifyAction(); });
    OfflineStoreTableViewController::viewWillAppear(animated);
}

void OfflineStoreDownloadTableViewController::viewDidAppear(bool)
{
    // Two or more pages on the stack mean that this one lies above another; as the root it skips
    // the step for sub pages.
    if (navigationController() && navigationController()->viewControllers().size() >= 2)
        SubPage::viewWillAppear();
}

void OfflineStoreDownloadTableViewController::viewWillDisappear(bool animated)
{
    OfflineStoreTableViewController::viewWillDisappear(animated);
    if (navigationController())
        SubPage::viewWillDisappear(this);
}

void OfflineStoreDownloadTableViewController::rowsDidReload()
{
    // An emptied child page stays, because leaving is up to its container.
    if (!isChildPage())
        leaveWhenEmpty();
}

void OfflineStoreDownloadTableViewController::finishedDownload(const FileModelPtr &)
{
    if (completionBlock)
        completionBlock(true);
}

void OfflineStoreDownloadTableViewController::modifyAction()
{
    OfflineStoreEditTableViewController::presentWithType(OfflineStoreEditTableViewController::Unfinished);
}

void OfflineStoreDownloadTableViewController::pauseAllTask()
{
    // While the button offers to start all, `isPauseButtonSelected` is true and `setAllPaused`
    // gets false. The button turns over only if that call reports success, so it doesn't offer the
    // opposite of what was done.
    if (setAllPaused(!isPauseButtonSelected))
        isPauseButtonSelected = !isPauseButtonSelected;
}

void OfflineStoreDownloadTableViewController::openRow(int row) { DownloadModel::sharedModel().changeRequestStatus(rows->fileModelAt(row)); }

#include "moc_OfflineStoreDownloadTableViewController.cpp"
