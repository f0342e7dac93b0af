/*
 * Fills a page with one child list, chosen anew each time the page is about to appear: finished
 * downloads first, unfinished ones if there are none, and no child if both lists are empty.
 * configUI compares the wanted kind with the present one and, if they differ, clears the old child
 * before it makes the new.
 */
#include "unused/app/OfflineStoreViewController.h"
#include "DownloadModel/DownloadLists.h"
#include "MainView/MainViewController.h"
#include "unused/app/OfflineStoreCompelteTableViewController.h"
#include "unused/app/OfflineStoreDownloadTableViewController.h"

void OfflineStoreViewController::configUI()
{
    const ContentType wanted = FinishList::singleton().count() > 0 ? Finished : DownloadList::singleton().count() > 0 ? Unfinished : Nothing;
    if (wanted == m_contentType)
        return;
    // This sets the type to Nothing, so the wanted type must be stored after it.
    clearMemory();
    m_contentType = wanted;
    if (OfflineStoreTableViewController *const page = createContentViewController(wanted)) {
        addChildViewController(page);
        contentViewController = page;
    }
}

OfflineStoreTableViewController *OfflineStoreViewController::createContentViewController(ContentType type)
{
    if (type != Unfinished)
        return type == Finished ? new OfflineStoreCompelteTableViewController : nullptr;
    auto *const page = new OfflineStoreDownloadTableViewController;
    page->completionBlock = [this](bool isFinished) {
        // Once the finished list has an entry, configUI replaces this very page; the delay keeps
        // that out of the page's own callback.
        if (isFinished)
            DelayedCalls::after(0.2, this, "configUI", [this] { configUI(); });
    };
    return page;
}

void OfflineStoreViewController::processMemeoryWarning()
{
    // A page still on the stack keeps its child; another gets a new one in its next
    // viewWillAppear.
    if (!MainViewController::singleton()->contentController()->viewControllers().contains(this))
        clearMemory();
}

void OfflineStoreViewController::clearMemory()
{
    m_contentType = Nothing;
    navigationBar->rightButton->isHidden = true;        // it was the child's
    if (!contentViewController)
        return;
    contentViewController->clearMemory();
    contentViewController->removeFromParentViewController();
    replaceView<decltype(contentViewController), OfflineStoreTableViewController>(contentViewController, nullptr);
}

#include "moc_OfflineStoreViewController.cpp"
