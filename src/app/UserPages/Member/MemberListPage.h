#pragma once
#include "NetworkModel/Ask.h"
#include "UIHelpper/Pages/PhoneTableViewController.h"
#include "UserPages/IAPUtil.h"
#include "UserPages/Member/MemberCells.h"

// What the member's three pages share: rows that are views, loaded whenever the page appears, by requests of which each kind
// runs once.
class MemberListPage : public PhoneTableViewController, public IAPResultDelegate
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *rows READ shownRows CONSTANT)
    SHOWS(MemberListPage, bool, isLoadFailed)           // and there are no records from before
public:
    explicit MemberListPage(QObject *parent = nullptr);
    ViewList *const rows = new ViewList(this);
    QAbstractItemModel *shownRows() const { return rows; }
    int tableViewStyle() const override { return Grouped; }
    void viewWillAppear(bool) override { loadData(topRefreshView); }
    void iapSuccess() override { if (isOnDisplay) loadData(topRefreshView); }
protected:
    // Asks for tickets or orders. A guest is shown none.
    void askForRecords(OperationPtr (*build)(), const std::function<void(const VIPRecordData &records)> &show);
    static QString emptyText(const QString &none);      // nobody knows whether a guest has none
    void showFailure(const NoAnswer &why);              // in the records' place, or over those from before
    void showRecords(const VIPRecordData &data, VIPInfoListCell::Type type);
private:
    Ask<VIPRecordConn> m_recordsRequest;
    bool m_hasRecords = false;                          // a list has come, if only an empty one
};
