#pragma once
#include "UserPages/Member/MemberListPage.h"

// "我的订单"
class MyOrderViewController : public MemberListPage
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(MyOrderViewController, bool, isNoOrderImageShown)
public:
    using MemberListPage::MemberListPage;
    void viewDidLoad() override;
    void viewWillAppear(bool) override { startMyOrderOperation(); }
    void loadData(CustomPullToRefreshView *) override { startMyOrderOperation(); }
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &error) override;
private:
    void startMyOrderOperation() { m_httpOperation.start(VIPRecordConn::buildOrderOperation(this)); }
    RequestSlot m_httpOperation;
};
