#pragma once
#include "OfflinePages/List/OfflineStoreTableViewController.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"

// The older list of downloads that aren't finished, under a button for all of them. Pushed, it leaves with the last one;
// as a child page it waits for its container to replace it.
class OfflineStoreDownloadTableViewController : public OfflineStoreTableViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(OfflineStoreDownloadTableViewController, bool, isPauseButtonSelected)     // it offers to start all
public:
    explicit OfflineStoreDownloadTableViewController(QObject *parent = nullptr) : OfflineStoreTableViewController(parent) {}
    std::function<void(bool)> completionBlock;          // told yes after each download that finishes

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void modifyAction() override;
    Q_INVOKABLE void pauseAllTask();
    void finishedDownload(const FileModelPtr &) override;

protected:
    void openRow(int row) override;
    void rowsDidReload() override;

private:
    bool isChildPage() const { return parentViewController() != navigationController(); }
};
