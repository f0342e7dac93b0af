/*
 * Presents a list of finished or unfinished downloads in a navigation stack of its own, with
 * editing switched on from construction. The content type given there picks both the list to read
 * and the way of deleting. Ticking is left to the base class; the code here only notes whether the
 * last selection was made all at once.
 */
#include "unused/app/OfflineStoreEditTableViewController.h"
#include "DownloadModel/DownloadModel.h"
#include "MainView/MainViewController.h"

void OfflineStoreEditTableViewController::presentWithType(ContentType type)
{
    MainViewController::singleton()->presentViewController(new PhoneNavigationViewController(new OfflineStoreEditTableViewController(type)));
}

OfflineStoreEditTableViewController::OfflineStoreEditTableViewController(ContentType type, QObject *parent)
    : OfflineStoreTableViewController(parent), contentType(type)
{
    rows->source = type == Finished ? OfflineList::finished : OfflineList::unfinished;
    isTableViewEditing = true;
}

void OfflineStoreEditTableViewController::viewDidLoad()
{
    setNavigationBarTitle("离线缓存");
    setCloseButton([this] { back(); });
}

void OfflineStoreEditTableViewController::editAction(int row)
{
    wasAllSelectedAtOnce = false;
    OfflineStoreTableViewController::editAction(row);
}

void OfflineStoreEditTableViewController::selectAllAction()
{
    wasAllSelectedAtOnce = true;
    OfflineStoreTableViewController::selectAllAction();
}

void OfflineStoreEditTableViewController::deleteAction()
{
    if (contentType == Finished)
        return deleteSelectedFinishedFiles();
    // The loop runs over a copy, so changes that a deletion makes to the rows don't disturb it.
    const QList<FileModelPtr> records = rows->selectedRecords();
    // With all rows ticked this is false: the next download to start would be one that the loop is
    // about to delete.
    const bool isAutoStartNext = !rows->isAllSelected;
    for (const FileModelPtr &record : records)
        DownloadModel::sharedModel().deleteRequest(record, isAutoStartNext);
    rows->reloadData();
}

#include "moc_OfflineStoreEditTableViewController.cpp"
