#pragma once
#include "OfflinePages/List/OfflineStoreTableViewController.h"
#include <memory>

// The tab "离线": what is being downloaded in one row, then the collections and single videos, over the free space.
class OfflineStoreHomeTableViewController : public OfflineStoreTableViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(OfflineStoreHomeTableViewController, QString, diskSpaceLabel)
    SHOWS(OfflineStoreHomeTableViewController, double, diskAvailableView)   // the share that is used
public:
    explicit OfflineStoreHomeTableViewController(QObject *parent = nullptr);
    void viewDidLoad() override;
    void deleteAction() override;

protected:
    void openRow(int row) override;
    void rowsDidReload() override;
    void setupEditButton(bool isEditing) override;

private:
    void updateDiskSpaceInfo();
};
