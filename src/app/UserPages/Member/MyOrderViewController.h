/*
 * Declares the page of the user's orders, which adds a text and a picture for an empty list to the
 * shared loading.
 */
#pragma once
#include "UserPages/Member/MemberListPage.h"

// "我的订单"
class MyOrderViewController : public MemberListPage
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(MyOrderViewController, QString, noOrderTips)
    SHOWS(MyOrderViewController, bool, isNoOrderImageShown)
public:
    using MemberListPage::MemberListPage;
    void viewDidLoad() override;
    void loadData(CustomPullToRefreshView *) override;
};
