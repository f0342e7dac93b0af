#pragma once
#include "ServiceApi/Account.h"
#include "UserPages/IAPUtil.h"
#include "UserPages/Member/MemberListPage.h"

// What stands above the tickets.
class TicketHeaderView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(TicketHeaderView, QString, ticketCountLabel, "--")    // until it is known
    SHOWS(TicketHeaderView, QString, lastExpireTimeLabel)
    SHOWS(TicketHeaderView, QString, memberPromtLabel)
    SHOWS(TicketHeaderView, QString, continueFeeBtn)
public:
    using QObject::QObject;
    void showMembership(bool isMember);
    Q_INVOKABLE void click() { emit continueFeeClicked(); }
signals:
    void continueFeeClicked();
};

// "我的观影券"
class MyFileTicketViewController : public MemberListPage, public IAPResultDelegate
{
    Q_OBJECT
    QML_ELEMENT
public:
    // Told as the page is left whether the membership has changed meanwhile.
    explicit MyFileTicketViewController(std::function<void(bool isNeedUpdate)> ticketCloseBlock = {});
    TicketHeaderView *const tableHeaderView = new TicketHeaderView(this);

    void viewDidLoad() override;
    void viewDidAppear(bool) override { IAPUtil::sharedHelper().iapDelegate = this; }       // a proof may still come
    void loadData(CustomPullToRefreshView *) override { startMyTicketOperation(); }
    void iapSuccess() override;

private:
    void getUserInfo();
    void startMyTicketOperation();
    void continueFeeAction();
    void backAction();
    const std::function<void(bool)> m_ticketCloseBlock;
    bool m_isNeedUpdate = false;
    Ask<UserInfoConn> m_userInfoConnOperation;
};
