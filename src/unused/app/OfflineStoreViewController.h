#pragma once
#include "OfflinePages/List/OfflineStoreTableViewController.h"

// The older offline store: a page that holds the finished downloads, or while there are none the unfinished ones.
class OfflineStoreViewController : public PhoneCategoryViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(OfflineStoreViewController, OfflineStoreTableViewController *, contentViewController)
    SHOWS(OfflineStoreViewController, QObject *, noCacheView)   // its owner's, in the middle of the page
public:
    using PhoneCategoryViewController::PhoneCategoryViewController;
    void viewDidLoad() override { setNavigationBarTitle("离线缓存"); }
    void viewWillAppear(bool) override { configUI(); }
    void processMemeoryWarning() override;

private:
    enum ContentType { Nothing, Finished, Unfinished };
    void configUI();
    OfflineStoreTableViewController *createContentViewController(ContentType type);
    void clearMemory();

    ContentType m_contentType = Nothing;
};
