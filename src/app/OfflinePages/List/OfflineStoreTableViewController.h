#pragma once
#include "DownloadModel/DownloadDelegates.h"
#include "OfflinePages/List/OfflineList.h"
#include "UIHelpper/Pages/PhoneTableViewController.h"

// The base of the offline lists: their rows, which follow the downloads while the page is on display, and edit mode.
class OfflineStoreTableViewController : public PhoneTableViewController, public DownloadDelegate
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(OfflineList, rows)
    SHOWS(OfflineStoreTableViewController, bool, isTableViewEditing)
public:
    explicit OfflineStoreTableViewController(QObject *parent = nullptr);
    bool isModifyButtonEnable = true;

    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;

    Q_INVOKABLE void didSelectRow(int row);             // ticks it in edit mode
    virtual void modifyAction();
    virtual void editAction(int row) { rows->toggleSelection(row); }
    Q_INVOKABLE virtual void selectAllAction() { rows->selectAll(!rows->isAllSelected); }
    Q_INVOKABLE virtual void deleteAction() {}
    void back();                                        // once, whoever asks again

protected:
    virtual void openRow(int /*row*/) {}
    virtual void rowsDidReload() {}
    virtual void leave();
    virtual void setupEditButton(bool isEditing);
    void setRightButtonWithTarget();                    // the edit button
    void leaveWhenEmpty();
    void deleteSelectedFinishedFiles();
    static bool setAllPaused(bool paused);              // false, with an alert, where downloads may not start

private:
    bool m_hasLeft = false;
};
