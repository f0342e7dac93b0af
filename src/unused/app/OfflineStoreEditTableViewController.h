#pragma once
#include "OfflinePages/List/OfflineStoreTableViewController.h"

// A presented list that is always in edit mode: downloads of one kind to tick and delete.
class OfflineStoreEditTableViewController : public OfflineStoreTableViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(OfflineStoreEditTableViewController, bool, wasAllSelectedAtOnce)      // and not row by row
public:
    enum ContentType { Finished = 1, Unfinished = 2 };
    static void presentWithType(ContentType type);      // over the tabs
    explicit OfflineStoreEditTableViewController(ContentType type = Finished, QObject *parent = nullptr);
    const ContentType contentType;

    void viewDidLoad() override;
    void editAction(int row) override;
    void selectAllAction() override;
    void deleteAction() override;

protected:
    void leave() override { dismissViewController(); }
};
