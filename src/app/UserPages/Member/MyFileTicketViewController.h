/*
 * Declares the tickets page and the header above its list. The page writes the header's labels as
 * answers come in; QML shows them and reports a press through click(), whose signal the page turns
 * into a purchase.
 */
#pragma once
#include "ServiceApi/Account.h"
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
    // Sets prompt and button together, so that both speak of either renewing or joining.
    void showMembership(bool isMember);
    Q_INVOKABLE void click() { emit continueFeeClicked(); }
signals:
    void continueFeeClicked();
};

// "我的观影券"
class MyFileTicketViewController : public MemberListPage
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit MyFileTicketViewController(QObject *parent = nullptr);
    // A child of the page, so it lives as long as the page does.
    TicketHeaderView *const tableHeaderView = new TicketHeaderView(this);

    void viewDidLoad() override;
    // Runs on each appearance as well as on a pull.
    void loadData(CustomPullToRefreshView *) override;

private:
    void getUserInfo();
    void startMyTicketOperation();
    void continueFeeAction();
    Ask<UserInfoConn> m_userInfoConnOperation;
};
