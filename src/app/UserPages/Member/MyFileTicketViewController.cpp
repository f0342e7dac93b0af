/*
 * Shows the user's tickets under a header that offers to buy or renew a membership. Each load
 * sends two requests: one for the user, which sets the header's offer, and one for the tickets,
 * which fills the list and the header's labels. The header's click comes back as a signal and
 * opens the purchase.
 */
#include "UserPages/Member/MyFileTicketViewController.h"
#include "MainView/SubPage.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UserPages/IAPCommonUtil.h"

void TicketHeaderView::showMembership(bool isMember)
{
    memberPromtLabel = isMember ? "续费会员可免费获取观影券！" : "开通会员可免费获取观影券！";
    continueFeeBtn = isMember ? "续费" : "开通";
}

MyFileTicketViewController::MyFileTicketViewController(QObject *parent) : MemberListPage(parent)
{
    headerView = tableHeaderView;
    connect(tableHeaderView, &TicketHeaderView::continueFeeClicked, this, &MyFileTicketViewController::continueFeeAction);
}

void MyFileTicketViewController::viewDidLoad()
{
    SubPage::viewDidLoad(this, "我的观影券");
    // The stored user decides the wording until the service answers.
    tableHeaderView->showMembership(integer(UserInfoAccesser::getUserInfo()->isVip) != 0);
    initLoadingView();
}

void MyFileTicketViewController::loadData(CustomPullToRefreshView *)
{
    getUserInfo();
    startMyTicketOperation();
}

void MyFileTicketViewController::getUserInfo()
{
    // A missing user or a refusal counts as no membership. Any other failure leaves the wording as
    // it was and just ends the refresh.
    m_userInfoConnOperation.askTillAnswered(UserInfoConn::buildUserInfoOperation, keepsUser([this](const auto &user) {
        tableHeaderView->showMembership(user && integer(user->isVip) != 0);
    }), [this](const NoAnswer &why) { why.refusal ? tableHeaderView->showMembership(false) : topRefreshView->didLoadComplete(); });
}

void MyFileTicketViewController::startMyTicketOperation()
{
    askForRecords(VIPRecordConn::buildFilmTicketOperation, [this](const VIPRecordData &tickets) {
        // The rows have to be replaced first, because the label below depends on whether there are
        // any.
        showRecords(tickets, VIPInfoListCell::Ticket);
        const QString expiry = text(tickets.lastExpirdTime);
        // The number is the service's own count, not the length of the list.
        tableHeaderView->ticketCountLabel = QString::number(integer(tickets.ticketCount));
        // Without rows, or without an expiry date, the label says that there are no tickets, or
        // asks a guest to sign in.
        tableHeaderView->lastExpireTimeLabel = rows->views().isEmpty() || expiry.isEmpty() ? emptyText("你还没有观影券") : "最近过期日期：" + expiry;
        topRefreshView->didLoadComplete();
    });
}

void MyFileTicketViewController::continueFeeAction()
{
    IAPCommonUtil::openVIPWithUserId(text(UserInfoAccesser::getUserInfo()->uid), 3, this);
}

#include "moc_MyFileTicketViewController.cpp"
