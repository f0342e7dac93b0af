#include "OfflinePages/Store/OfflineStoreDownloadedTableViewController.h"
#include "MainView/SubPage.h"
#include "MoviePlayerView/OfflinePlayer/OfflinePlayerViewController.h"
#include "MoviePlayerView/VODPlayer/Anthology/Chooser/AllAnthologyView.h"
#include "OfflinePages/List/FinishedVideos.h"
#include "OfflinePages/Store/OfflineStoreMoreCell.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/SignIn.h"
#include "StatisticsModel/AuditBxrStatisticsData.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Ways.h"

OfflineStoreDownloadedTableViewController::OfflineStoreDownloadedTableViewController(const QString &id, QObject *parent)
    : OfflineStoreTableViewController(parent), collectionID(id)
{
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
    rows->isFollowing = true;                           // for the player above it
    m_httpOperation.cancel();
    m_userInfoConnOperation.cancel();
    dismissLoadingIndicator();
    SubPage::viewWillDisappear(this);
}

void OfflineStoreDownloadedTableViewController::rowsDidReload()
{
    if (rows->count == 0)
        return leaveWhenEmpty();
    setNavigationBarTitle(text(rows->fileModelAt(0)->collectionName));
    if (m_nextView)
        m_nextView->setCollectionIndexArray(collectionIndexArray());
}

void OfflineStoreDownloadedTableViewController::leave()
{
    if (m_allAnthologyView)
        m_allAnthologyView->clickBackButton();
    OfflineStoreTableViewController::leave();
}

void OfflineStoreDownloadedTableViewController::openRow(int row)
{
    if (auto *const player = OfflinePlayerViewController::open(this, rows->fileModelAt(row), collectionIndexArray()))
        m_nextView = player;
}

void OfflineStoreDownloadedTableViewController::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender,
                                                                      const QVariant &object, const Error &error)
{
    if (m_httpOperation.accepts(sender))
        downloadListAnswered(object, error);
    else if (m_userInfoConnOperation.accepts(sender) && error)
        topRefreshView->didLoadComplete();
    else if (m_userInfoConnOperation.accepts(sender))
        userInfoAnswered(object);
}

// More episodes

QVariantMap OfflineStoreDownloadedTableViewController::downloadListParameters(const QString &downloadType) const
{
    return {{"videoId", firstKey()}, {"osType", "ios"}, {"downloadType", downloadType}};
}

void OfflineStoreDownloadedTableViewController::authenticateOfDownloadingMoreAnthology()
{
    if (rows->count == 0)
        return;
    if (m_allAnthologyView)
        AllAnthologyView::close();
    showWithLabel("正在加载");
    isModifyButtonEnable = false;
    m_httpOperation.start(DownloadListOperation::getDownloadListByParams(downloadListParameters("1"), this));
}

void OfflineStoreDownloadedTableViewController::dismissLoadingIndicator()
{
    hideHUD();
    isModifyButtonEnable = true;
}

void OfflineStoreDownloadedTableViewController::downloadListAnswered(const QVariant &object, const Error &error)
{
    dismissLoadingIndicator();
    const auto reply = error ? nullptr : record<DownloadListOperation>(object);
    if (const qint64 code = reply ? integer(reply->err_code) : 0; code == 10007 || code == 10100)
        return askForMembership(code == 10007);

    // Without episodes to offer, the chooser asks for the trailers.
    const bool isEmpty = reply && (!reply->dataRecord() || reply->dataRecord()->list.count() == 0);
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
    if (!isEmpty)
        choice.reply = EpisodeChoice::Reply{m_httpOperation.operation(), object, error};
    OrvoStatisticsConn::postPageViewStatisticsWithNumber("60", {}, {}, {}, "0");
    AllAnthologyView::open(choice);
    m_allAnthologyView = AllAnthologyView::current();
}

// Membership

void OfflineStoreDownloadedTableViewController::askForMembership(bool isGuest)
{
    auto *const alert = isGuest ? new AlertView({}, "VIP专享视频，登录会员账号就可以缓存哦！", "取消", "登录", nullptr, 1)
                                : new AlertView({}, "VIP专享视频，开通会员就可以缓存啦！", "取消", "开通会员", nullptr, 2);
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
    Ways::openPurchasePage(firstKey().toLongLong(), "VIPOnly", "VOD", 6, [self = QPointer(this)](BaseViewController *, bool isBought) {
        if (self && isBought)
            self->startUserInfoConnOperation();
    });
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
    m_userInfoConnOperation.start(UserInfoConn::buildUserInfoOperation(this));
}

void OfflineStoreDownloadedTableViewController::userInfoAnswered(const QVariant &object)
{
    if (const QString refusal = announceRefreshedUser(object); !refusal.isEmpty())
        (new AlertView({}, refusal, "确定"))->show();
}

#include "moc_OfflineStoreDownloadedTableViewController.cpp"
