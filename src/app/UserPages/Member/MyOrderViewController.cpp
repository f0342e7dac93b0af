/*
 * Loads the user's orders into the shared list and sets the hint for an empty one.
 */
#include "UserPages/Member/MyOrderViewController.h"
#include "MainView/SubPage.h"

void MyOrderViewController::viewDidLoad()
{
    SubPage::viewDidLoad(this, "我的订单");
    initLoadingView();
}

void MyOrderViewController::loadData(CustomPullToRefreshView *)
{
    askForRecords(VIPRecordConn::buildOrderOperation, [this](const VIPRecordData &orders) {
        // Goes first, since the picture for an empty list depends on the new rows.
        showRecords(orders, VIPInfoListCell::Order);
        // A guest reads that he should sign in instead.
        noOrderTips = emptyText("还没有订单");
        isNoOrderImageShown = rows->views().isEmpty();
        topRefreshView->didLoadComplete();
    });
}

#include "moc_MyOrderViewController.cpp"
