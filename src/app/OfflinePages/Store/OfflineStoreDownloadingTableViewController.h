#pragma once
#include "OfflinePages/List/OfflineStoreTableViewController.h"
#include "PlayerState/Holds.h"

// The downloads that aren't finished, to pause, resume, retry and delete. It leaves with the last of them.
class OfflineStoreDownloadingTableViewController : public OfflineStoreTableViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(OfflineStoreDownloadingTableViewController, bool, isPauseButtonSelected)      // it offers to start all
public:
    enum PresentType { Pushed, OverPlayer };
    explicit OfflineStoreDownloadingTableViewController(QObject *parent = nullptr) : OfflineStoreTableViewController(parent) {}
    void setPresentType(int type) { m_presentType = type; }     // before it is shown

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    Q_INVOKABLE void pauseAllTask();
    void deleteAction() override;

protected:
    void openRow(int row) override;
    void rowsDidReload() override;
    void leave() override;

private:
    bool beginChangingRequestStatus();                  // false within half a second of the last change
    void refreshPauseButton();

    int m_presentType = Pushed;
    Holds::Hold m_hold;                                 // on the player below
    bool m_isChangingRequestStatus = false;
};
