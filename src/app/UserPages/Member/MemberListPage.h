#pragma once
#include "NetworkModel/RequestSlot.h"
#include "UIHelpper/Pages/PhoneTableViewController.h"
#include "UserPages/Member/MemberCells.h"

class UserInfoData;

// What the member's three pages share: rows that are views, loaded by requests of which each kind runs once.
class MemberListPage : public PhoneTableViewController, public JsonHttpOperationDelegate
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *rows READ shownRows CONSTANT)
    SHOWS(MemberListPage, bool, isLoadFailed)           // and there are no records from before
public:
    using PhoneTableViewController::PhoneTableViewController;
    ViewList *const rows = new ViewList(this);
    QAbstractItemModel *shownRows() const { return rows; }
    int tableViewStyle() const override { return Grouped; }
protected:
    static bool isFailure(const QVariant &reply, const Error &error);
    void showFailure();                                 // in the records' place, or over those from before
    void showRecords(const std::shared_ptr<VIPRecordData> &data, VIPInfoListCell::Type type);
    static std::shared_ptr<VIPRecordData> recordsIn(const QVariant &reply);
private:
    bool m_hasRecords = false;                          // a list has come, if only an empty one
};
