/*
 * Lists the finished episodes of one collection and plays them offline. The header cell starts the
 * way to more: the download list is asked for, and then the chooser opens or an alert leads to
 * login or purchase. A completed purchase refreshes the user's data. Both requests belong to the
 * page and are cancelled when it disappears, while handlers that may outlive it hold it through a
 * QPointer.
 */
#include "OfflinePages/Store/OfflineStoreDownloadedTableViewController.h"
#include "MainView/SubPage.h"
#include "MoviePlayerView/OfflinePlayer/OfflinePlayerViewController.h"
#include "MoviePlayerView/VODPlayer/Anthology/Chooser/AllAnthologyView.h"
#include "OfflinePages/List/FinishedVideos.h"
#include "OfflinePages/Store/OfflineStoreMoreCell.h"
#include "ServiceApi/SignIn.h"
#include "StatisticsModel/AuditBxrStatisticsData.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Ways.h"

OfflineStoreDownloadedTableViewController::OfflineStoreDownloadedTableViewController(const QString &id, QObject *parent)
    : OfflineStoreTableViewController(parent), collectionID(id)
{
    // The id is captured by value, and each call sorts the finished list anew, so deleted or newly
    // finished episodes show up. An id without finished episodes gives no rows.
    rows->source = [id] { return OfflineRow::each(OfflineRow::Finished, FinishedVideos::classifyFinishList().collections.value(id)); };
    auto *const more = new OfflineStoreMoreCell(this);
    connect(more, &OfflineStoreMoreCell::tapped, this, [this] { authenticateOfDownloadingMoreAnthology(); });
    headerView = more;
}

QStringList OfflineStoreDownloadedTableViewController::collectionIndexArray() const
{
    QStringList keys;
    for (const OfflineRow &row : rows->all())
        keys << row.key;
    return keys;
}

void OfflineStoreDownloadedTableViewController::viewDidLoad()
{
    setBackButton([this] { back(); });
    setRightButtonWithTarget();
}

void OfflineStoreDownloadedTableViewController::viewWillAppear(bool animated)
{
    OfflineStoreTableViewController::viewWillAppear(animated);
    SubPage::viewWillAppear();
}

void OfflineStoreDownloadedTableViewController::viewWillDisappear(bool animated)
{
    OfflineStoreTableViewController::viewWillDisappear(animated);
    // This stands after the base's own part so that it has the last word. Reloads then still reach
    // rowsDidReload() while the player covers the page.
    rows->isFollowing = true;                           // for the player above it
    m_httpOperation.cancel();
    m_userInfoConnOperation.cancel();
    // This also enables the edit button again, which a request under way had disabled.
    dismissLoadingIndicator();
    SubPage::viewWillDisappear(this);
}

void OfflineStoreDownloadedTableViewController::rowsDidReload()
{
    // The title below needs the record of row 0, so an empty list must return first.
    if (rows->count == 0)
        return leaveWhenEmpty();
    setNavigationBarTitle(text(rows->fileModelAt(0)->collectionName));
    if (m_nextView)
        m_nextView->setCollectionIndexArray(collectionIndexArray());
}

void OfflineStoreDownloadedTableViewController::leave()
{
    // The chooser goes before the page it was opened from.
    if (m_allAnthologyView)
        m_allAnthologyView->clickBackButton();
    OfflineStoreTableViewController::leave();
}

void OfflineStoreDownloadedTableViewController::openRow(int row)
{
    // Where no player comes back, the earlier pointer is left as it is.
    if (auto *const player = OfflinePlayerViewController::open(this, rows->fileModelAt(row), collectionIndexArray()))
        m_nextView = player;
}

// More episodes

QVariantMap OfflineStoreDownloadedTableViewController::downloadListParameters(const QString &downloadType) const
{
    return {{"videoId", firstKey()}, {"osType", "ios"}, {"downloadType", downloadType}};
}

void OfflineStoreDownloadedTableViewController::authenticateOfDownloadingMoreAnthology()
{
    // The request names the collection by its first episode, so it can't be made without one.
    if (rows->count == 0)
        return;
    if (m_allAnthologyView)
        AllAnthologyView::close();
    showWithLabel("正在加载");
    // Editing stays off until dismissLoadingIndicator(), which a reply, a failure and the page's
    // disappearing all reach.
    isModifyButtonEnable = false;
    m_httpOperation.ask(DownloadListOperation::getDownloadListByParams(downloadListParameters("1")),
                        [this](const auto &reply) { openChooser(reply, {}); }, [this](const NoAnswer &why) {
        // NeedsLogin leads to the login alert and 10100 to the membership one. Other failures go
        // to the chooser, which shows the reason.
        if (why.code() != JsonData::NeedsLogin && why.code() != 10100)
            return openChooser({}, why);
        dismissLoadingIndicator();
        askForMembership(why.code() == JsonData::NeedsLogin);
    });
}

void OfflineStoreDownloadedTableViewController::dismissLoadingIndicator()
{
    hideHUD();
    isModifyButtonEnable = true;
}

// It shows the list, or why there is none. Without episodes to offer, it asks for the trailers.
void OfflineStoreDownloadedTableViewController::openChooser(const std::shared_ptr<DownloadListOperation> &list, const NoAnswer &failure)
{
    dismissLoadingIndicator();
    // A refusal counts as an empty list, but a failure without one doesn't. With 12 episodes the
    // type is "1" and the reply is handed on; with 0 episodes or a refusal it is "2" and no reply
    // goes along.
    const bool isEmpty = list ? list->count() == 0 : failure.refusal != nullptr;
    EpisodeChoice choice;
    choice.videoId = firstKey().toLongLong();
    choice.url = ZoderiJsonHttpOperation::buildPath("v3/video/getDownloadList");
    choice.parameters = downloadListParameters(isEmpty ? "2" : "1");
    choice.isDownload = true;
    choice.couldShowPlayingTips = false;
    choice.downloadOpenVip = [self = QPointer(this)] {
        if (self)
            self->openVipCommonUtil();
    };
    // The answer at hand is passed on, list or failure. Left unset, it makes the chooser ask with
    // the parameters above.
    if (!isEmpty)
        choice.reply = EpisodeChoice::Reply{m_httpOperation.operation(), list, failure};
    OrvoStatisticsConn::postPageViewStatisticsWithNumber("60", {}, {}, {}, "0");
    AllAnthologyView::open(choice);
    m_allAnthologyView = AllAnthologyView::current();
}

// Membership

void OfflineStoreDownloadedTableViewController::askForMembership(bool isGuest)
{
    auto *const alert = isGuest ? new AlertView({}, "VIP专享视频，登录会员账号就可以缓存哦！", "取消", "登录", nullptr, 1)
                                : new AlertView({}, "VIP专享视频，开通会员就可以缓存啦！", "取消", "开通会员", nullptr, 2);
    // Login needs nothing from this page and works even when it has gone. The purchase needs the
    // first episode's key, hence the check.
    alert->otherHandler = [isGuest, self = QPointer(this)] {
        if (isGuest)
            Ways::openLogin(0, false);
        else if (self)
            self->openVipCommonUtil();
    };
    alert->show();
}

void OfflineStoreDownloadedTableViewController::openVipCommonUtil()
{
    // The purchase may end after this page has closed. Only a completed one refreshes the user.
    Ways::openPurchasePage(firstKey().toLongLong(), "VIPOnly", "VOD", 6, [self = QPointer(this)](BaseViewController *, bool isBought) {
        if (self && isBought)
            self->startUserInfoConnOperation();
    });
    // This counts the way into the purchase page, whether or not anything is bought afterwards.
    postAuditBxrWithType();
}

void OfflineStoreDownloadedTableViewController::postAuditBxrWithType() const
{
    AuditBxrStatisticsData audit;
    audit.vid = firstKey();
    audit.plid = collectionID;
    audit.act = "vip";
    audit.pt = "0";
    audit.pagename = "D";
    audit.postAsEntrance({{"sovid", ""}, {"cid", ""}});
}

void OfflineStoreDownloadedTableViewController::startUserInfoConnOperation()
{
    // Success needs no further step here. A refusal is shown only when it brings a message.
    refreshUser(m_userInfoConnOperation, [] {}, [this](const NoAnswer &why) {
        if (!why.refusal)
            topRefreshView->didLoadComplete();
        else if (!why.message.isEmpty())
            (new AlertView({}, why.message, "确定"))->show();
    });
}

#include "moc_OfflineStoreDownloadedTableViewController.cpp"
