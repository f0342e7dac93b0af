#pragma once
#include "OfflinePages/List/OfflineStoreTableViewController.h"
#include "unused/app/OfflineStoreCompleteTitleView.h"

// The older list of finished downloads. While others are pending, a bar unfolds above it that leads to them.
class OfflineStoreCompelteTableViewController : public OfflineStoreTableViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(OfflineStoreCompelteTableViewController, OfflineStoreCompleteTitleView *, tableTitleView)
public:
    explicit OfflineStoreCompelteTableViewController(QObject *parent = nullptr);
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void clearMemory() override;
    void modifyAction() override;
    void selectAllAction() override {}

    // No tap leads to these.
    void playOfflineVideo(int row);
    static QString titleForDeleteConfirmationButton() { return QStringLiteral("删除"); }
    void commitDeletion(int row);

private:
    void configUI();
    void insertTitleView();
    void keepTitleViewUpdated();
    void updateTitleView();
    void removeTitleView();
    void toOfflineStoreDownloadView();

    bool m_isRemovingTitleView = false;
};
