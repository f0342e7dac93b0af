/*
 * Fills the member centre from three independent requests: the library's films with the banner,
 * the number of tickets, and the user. Each answer stores its part and redraws what depends on it,
 * so they may come in any order. The rows themselves are created once and only change their
 * contents. Loading starts whenever the page appears, on a pull, after a purchase, and from the
 * library row while its record is missing.
 */
#include "UserPages/Member/MemberCenterViewController.h"
#include "MainView/AppLinks.h"
#include "MainView/SubPage.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "UIHelpper/Ways.h"
#include "UserPages/IAPCommonUtil.h"
#include "UserPages/Member/MyFileTicketViewController.h"
#include "UserPages/Member/MyOrderViewController.h"
#include <QRegularExpression>

MemberCenterViewController::MemberCenterViewController(QObject *parent) : MemberListPage(parent)
{
    headerView = header;
    rows->replace({timeRow, ticketRow, orderRow, libraryRow, posterRows[0], posterRows[1]});
    timeRow->tapped = [this] { becomeMemberAction(); };
    ticketRow->tapped = [this] { navigationController()->pushViewController(new MyFileTicketViewController); };
    orderRow->tapped = [this] { navigationController()->pushViewController(new MyOrderViewController); };
    // The library's type comes with the film record. Until that is here, a tap asks for everything
    // again instead of opening a page.
    libraryRow->tapped = [this] {
        if (!m_vipfilmConnData)
            return startGetVipFilmOperation();
        navigationController()->pushViewController(Ways::makeMediaLibrary(m_vipfilmConnData->typeId, text(m_vipfilmConnData->splitItem)));
    };
}

void MemberCenterViewController::viewDidLoad()
{
    SubPage::viewDidLoad(this, "会员中心");
    loadTableData();
    initLoadingView();
}

void MemberCenterViewController::viewWillAppear(bool animated)
{
    SubPage::viewWillAppear();
    // This is the call that starts loading, by way of loadData.
    MemberListPage::viewWillAppear(animated);
}

void MemberCenterViewController::viewWillDisappear(bool) { SubPage::viewWillDisappear(this); }

void MemberCenterViewController::startGetVipFilmOperation()
{
    const auto failed = [this](const NoAnswer &why) {
        loadingView = false;
        showFailure(why);
    };
    m_httpOperation.askTillAnswered(VipfilmConn::buildOperation, [this](const auto &reply) {
        loadingView = false;
        // An answer without a record leaves an empty one. showFilms can then read it without a
        // check, and the library row no longer takes it for missing.
        m_vipfilmConnData = reply->dataRecord() ? reply->dataRecord() : std::make_shared<VipfilmConnData>();
        showFilms();
    }, failed);
    // A guest whose request is refused gets an empty record here, which sets the count back to 0.
    askForRecords(VIPRecordConn::buildFilmTicketOperation, [this](const VIPRecordData &tickets) {
        m_ticketCount = integer(tickets.ticketCount);
        loadTableData();
    });
    // A refusal isn't shown as a failure: showUser(nullptr) drops the loaded user, and the rows
    // fall back on the stored one. Other failures keep the user from before.
    m_userInfoConnOperation.askTillAnswered(UserInfoConn::buildUserInfoOperation, keepsUser([this](const auto &user) { showUser(user); }),
                                            [=, this](const NoAnswer &why) { why.refusal ? showUser(nullptr) : failed(why); });
}

void MemberCenterViewController::showUser(const std::shared_ptr<UserInfoData> &user)
{
    loadingView = false;
    m_userInfoData = user;
    loadTableData();
    // Of the three successful answers only this one ends the pull to refresh.
    topRefreshView->didLoadComplete();
}

// Drops the words before the number if there is just one: "剩余30天" becomes "30天". A text with two
// numbers, such as "1年20天", doesn't match and stays whole, so that no part of the time is lost. An
// empty text counts as "0天".
QString MemberCenterViewController::remainingTime(const QString &vipExpiretime)
{
    static const QRegularExpression oneNumber(QStringLiteral("^\\D*(\\d+\\D*)$"));
    const auto found = oneNumber.match(vipExpiretime);
    return vipExpiretime.isEmpty() ? "0天" : found.hasMatch() ? found.captured(1) : vipExpiretime;
}

void MemberCenterViewController::loadTableData()
{
    // The stored user stands in before the first answer and after a refusal, so this may run at
    // any time.
    const auto user = m_userInfoData ? m_userInfoData : UserInfoAccesser::getUserInfo();
    isMember = integer(user->isVip) != 0;
    timeRow->isHidden = !isMember;
    timeRow->setCellData("person-vipsmall", "会员有效期剩余:" + remainingTime(text(user->vipExpiretime)), "续费");
    // With no tickets, or before their number is known, the detail stays blank.
    ticketRow->setCellData("person-ticket", "我的观影券", m_ticketCount ? QStringLiteral("剩余%1张").arg(m_ticketCount) : QString());
    orderRow->setCellData("person-order", "我的订单", {});
    libraryRow->setCellData("person-vipfilm", "会员片库", "查看全部");
}

static void openMemberFilm(const VIPThreeVerticalCell::Film &film)
{
    countAs("6");
    Ways::openVideo(integer(film->videoId));
}

void MemberCenterViewController::showFilms()
{
    // An empty address leaves the former banner in place.
    header->setContent(text(m_vipfilmConnData->picUrl));
    // Row 0 takes films 0 to 2, row 1 films 3 to 5. With four films the second row gets one, and
    // with three or fewer it is emptied.
    for (int row = 0; row < 2; ++row)
        posterRows[row]->setContent(m_vipfilmConnData->videoDetailData.all().mid(3 * row, 3), openMemberFilm);
}

void MemberCenterViewController::becomeMemberAction()
{
    IAPCommonUtil::openVIPWithUserId(text(UserInfoAccesser::getUserInfo()->uid), 3, this);
}

#include "moc_MemberCenterViewController.cpp"
