#pragma once
#include "ServiceApi/Account.h"
#include "UserPages/Member/MemberListPage.h"

// "会员中心": the time that is left, the ways to tickets and orders, and six films of the members' library.
class MemberCenterViewController : public MemberListPage
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(MemberCenterViewController, bool, isMember)
public:
    explicit MemberCenterViewController(QObject *parent = nullptr);
    IAPHeaderView *const header = new IAPHeaderView(this);
    MemberCenterCell *const timeRow = new MemberCenterCell(this), *const ticketRow = new MemberCenterCell(this),
                     *const orderRow = new MemberCenterCell(this), *const libraryRow = new MemberCenterCell(this);
    VIPThreeVerticalCell *const posterRows[2] = {new VIPThreeVerticalCell(this), new VIPThreeVerticalCell(this)};
    static QString remainingTime(const QString &vipExpiretime);

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void loadData(CustomPullToRefreshView *) override { startGetVipFilmOperation(); }

private:
    void startGetVipFilmOperation();
    void loadTableData();
    void showUser(const std::shared_ptr<UserInfoData> &user);
    void showFilms();
    void becomeMemberAction();
    Ask<VipfilmConn> m_httpOperation;
    Ask<UserInfoConn> m_userInfoConnOperation;
    std::shared_ptr<VipfilmConnData> m_vipfilmConnData; // none until it has come
    std::shared_ptr<UserInfoData> m_userInfoData;       // none: the stored one
    qint64 m_ticketCount = 0;
};
