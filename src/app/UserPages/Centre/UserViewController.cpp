#include "UserPages/Centre/UserViewController.h"
#include "LoginView/CommonActionUtil.h"
#include "MainView/AppLinks.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/ReviewStateAccesser.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Alerts/BottomAlertView.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Ways.h"
#include "UserPages/Feedback/FeedbackViewController.h"
#include "UserPages/IAPCommonUtil.h"
#include "UserPages/Member/MemberCenterViewController.h"
#include "UserPages/Profile/ProfileViewController.h"
#include "UserPages/Records/RecordLists.h"
#include "UserPages/Settings/SettingsViewController.h"
#include "platform/Bundle.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/UserDefaults.h"
#include <QPointer>

static constexpr int settingsEntryType = 8, helpEntryType = 9;

static QList<std::shared_ptr<UserSectionData>> localUserEntries()
{
    const auto entry = [](const QString &title, const QString &image, int type, const QString &url) {
        const auto made = std::make_shared<UserSectionData>();
        made->title = title;
        made->imageURL = image;
        made->type = type;
        made->webURL = url;
        return made;
    };
    return {entry("设置", "UserSet", settingsEntryType, {}),
            entry("帮助反馈", "UserFeedback", helpEntryType, ZoderiJsonHttpOperation::buildPath("help/feedback.html"))};
}

static QVariantMap rowOfUserEntry(const UserSectionData &entry)
{
    QString image = text(entry.imageURL);
    if (image.isEmpty())
        image = QStringList{"UserActivity", "UserFlowRate"}.value(integer(entry.type));
    return {{"title", text(entry.title)},
            {image.startsWith("http") ? "iconUrl" : "iconName", image},
            {"subicon", integer(entry.isSubIcon) > 0 ? text(entry.subIconUrl) : QString()}};
}

UserViewController::UserViewController(QObject *parent) : PhoneTableViewController(parent)
{
    replaceView(bottomRefreshView, static_cast<CustomPullToRefreshView *>(nullptr));
    headerView = userTableHeaderView;
    connect(topView, &UserTopView::wholeBtnClicked, this, &UserViewController::topViewTapAction);
    connect(topView, &UserTopView::tipBtnClicked, this, &UserViewController::tipButtonAction);
    connect(userTableHeaderView, &UserTableHeaderView::topBtnClicked, this, &UserViewController::playRecordBtnAction);
    connect(userTableHeaderView, &UserTableHeaderView::itemBtnClicked, this, [](qint64 videoId) {
        countAs("1");
        Ways::openVideo(videoId);
    });
}

void UserViewController::viewDidLoad()
{
    setNavigationBarTitle("个人中心");
    showSections({});
    NotificationCenter::observe(this, "turnOnUpload", [this](const Notification &) { refreshUI(); });
    NotificationCenter::observe(this, userUpdatedNotification, [this](const Notification &) { refreshLoginStatus(); });
    NotificationCenter::observe(this, recordsChangedNotification, [this](const Notification &) {
        if (isOnDisplay)
            refreshRecentRecords(false);
    });
    NotificationCenter::observe(this, playRecordsDeletedNotification, [this](const Notification &deleted) {
        userTableHeaderView->drop(deleted.object.value<QList<qint64>>());
        refreshRecentRecords(false);
    });
}

void UserViewController::viewDidAppear(bool)
{
    if (!m_hasSections)
        loadData(topRefreshView);
    refreshRecentRecords();
    refreshLoginStatus();
    if (!ReviewStateAccesser::hasOwnAccount())
        return;
    startUserInfoConnOperation();
    onNextTurn(this, [this] {                           // a link may open a page at once, or an alert wait to be read
        if (KeyWindow::shared().isInFront(this) && std::exchange(isSynchronizeLocalInfo, false))
            localInfoMerge();
    });
}

void UserViewController::refreshUI()
{
    isSynchronizeLocalInfo = true;
    userTableHeaderView->setContent({});                // somebody else's
    userTableHeaderView->isKnown = false;
    if (!isOnDisplay)
        return;                                         // all of this is looked at when it appears
    if (!UserInfoAccesser::isLogin())
        KeyWindow::shared().clearForNewPage();          // the question was for the account that has gone
    refreshLoginStatus();
    refreshRecentRecords();
    if (UserInfoAccesser::isLogin() && !MainViewController::singleton()->topViewController())
        offerToBindPhone();
}

void UserViewController::refreshLoginStatus()
{
    if (ReviewStateAccesser::hasOwnAccount())
        topView->showUser(*UserInfoAccesser::getUserInfo());
    else
        topView->showDefault();
}

void UserViewController::showSections(const Sections &ofService)
{
    QList<QVariantMap> rows;
    m_entries.clear();
    const auto addSection = [&](const QList<std::shared_ptr<UserSectionData>> &entries) {
        for (const auto &entry : entries) {
            rows << rowOfUserEntry(*entry);
            rows.last()["isFirst"] = entry == entries.first();
            rows.last()["isLast"] = entry == entries.last();
        }
        m_entries << entries;
    };
    for (const auto &section : ofService)
        addSection(section->sections.all());
    addSection(localUserEntries());
    m_rows.setRows(rows);
}

// Requests

void UserViewController::loadData(CustomPullToRefreshView *)
{
    userSectionOperation.askTillAnswered(UserSection::buildOperation, [this](const auto &reply) {
        if (!reply->isValid())
            return topRefreshView->didLoadComplete();
        complete("refreshComplete", std::exchange(m_hasSections, true), [this, reply] { showSections(reply->items()); });
    }, [this](const NoAnswer &why) {
        if (!why.error && !why.isToldAlready)
            processJsonResponse(why);
        topRefreshView->didLoadComplete();
    });
}

void UserViewController::startUserInfoConnOperation()
{
    refreshUser(userInfoConnOperation, [this] { refreshLoginStatus(); }, [this](const NoAnswer &why) {
        if (!why.refusal)
            return topRefreshView->didLoadComplete();
        if (!UserInfoAccesser::isLogin())
            refreshRecentRecords();
        if (!why.message.isEmpty())
            (new AlertView({}, why.message, "确定"))->show();
        refreshLoginStatus();
    });
}

void UserViewController::iapSuccess()
{
    if (UserInfoAccesser::isLogin())                    // the proof may outlast him
        startUserInfoConnOperation();
}

void UserViewController::refreshRecentRecords(bool isFailureTold)
{
    DelayedCalls::cancel(this, "lastPlayRefreshComplete");
    if (UserInfoAccesser::isLogin()) {
        const QString ticket = UserInfoAccesser::getUserTicket();
        const auto show = [this, ticket](const auto &videos, bool isReply) {
            if (UserInfoAccesser::getUserTicket() != ticket)        // another viewer
                return;
            const bool isShownAlready = std::exchange(m_lastPlayTicket, isReply ? ticket : QString()) == ticket;
            complete("lastPlayRefreshComplete", isShownAlready, [=, this] { userTableHeaderView->setContent(videos); });
        };
        return lastPlayRecordOperation.ask(UserLastPlayRecord::buildOperation(),
                                           [=](const auto &reply) { show(reply->dataRecords(), true); }, [=, this](const NoAnswer &why) {
            topRefreshView->didLoadComplete();
            if (isFailureTold)
                processJsonResponse(why);
            if (why.refusal || m_lastPlayTicket != ticket)          // else the records from before stay
                show(QList<std::shared_ptr<UserPlayRecordVideo>>(), why.refusal != nullptr);
        }, [this] { refreshRecentRecords(false); });
    }
    lastPlayRecordOperation.cancel();
    m_lastPlayTicket.clear();
    const ZodeRIPlayRecords &store = ZodeRIPlayRecords::singleton();
    auto latest = store.getObjectsByStartPos(std::max(store.count() - UserTableHeaderView::itemCount, 0), store.count());
    std::ranges::reverse(latest);
    userTableHeaderView->setContent(latest);
}

// What is on display already stays for a moment, so that a refresh can be seen.
void UserViewController::complete(const QByteArray &action, bool isShownAlready, std::function<void()> show)
{
    const Call call = [this, show] {
        topRefreshView->didLoadComplete();
        show();
    };
    DelayedCalls::cancel(this, action);
    isShownAlready ? DelayedCalls::after(0.8, this, action, call) : call();
}

// Offers

void UserViewController::offerToBindPhone()
{
    const auto user = UserInfoAccesser::getUserInfo();
    const QString key = QStringLiteral("hadShowBindAlert_%1_%2").arg(text(user->uuid), Bundle::shortVersion());
    if (flag(UserDefaults::value(key)) || text(user->relateMobile).size() > 2)
        return;
    UserDefaults::set(key, true);
    auto *alert = new AlertView({}, "绑定手机号，可以更好地保护您的帐号安全，保护个人信息和记录不被侵害。", "取消", "去绑定");
    alert->otherHandler = [self = QPointer(this)] {
        if (self)
            self->topViewTapAction();
    };
    alert->show();
}

void UserViewController::localInfoMerge()
{
    if (ZodeRIPlayRecords::singleton().count() + ZodeRIMyFavorites::singleton().count() == 0)
        return;
    const auto giveUp = [](const QVariant &) {
        ZodeRIPlayRecords::singleton().clear();
        ZodeRIMyFavorites::singleton().clear();
        ZodeRIPlayRecords::singleton().save();          // or a killed program would ask again
        ZodeRIMyFavorites::singleton().save();
    };
    BottomAlertView::showBottomAlertView("你在未登录时产生了播放/收藏记录，是否将这些记录合并到当前登录账号中？", "放弃", giveUp, "合并",
                                         [self = QPointer(this)](const QVariant &) {
        if (self)
            self->merge();
    });
}

void UserViewController::merge()
{
    syncResult = 0;
    showWithLabel("同步中...");
    DelayedCalls::after(10, this, "hideHUD", [this] { hideHUD(); });        // the records go on being sent
    const auto finished = [self = QPointer(this)](bool isUploaded, bool isHistory) {
        if (!self)
            return;
        if (++self->syncResult >= 2)
            DelayedCalls::after(0.8, self, "hideHUD", [self] { self->hideHUD(); });
        if (!isUploaded)
            self->isSynchronizeLocalInfo = true;        // offered again: the records are still here alone
        else if (isHistory)
            self->refreshRecentRecords();
    };
    MainViewController::singleton()->restartUserSynchronizePlayRecord([=](bool isUploaded) { finished(isUploaded, true); });
    MainViewController::singleton()->restartUserSynchronizeFavorite([=](bool isUploaded) { finished(isUploaded, false); });
}

// Ways on

void UserViewController::topViewTapAction()
{
    if (ReviewStateAccesser::hasOwnAccount())
        navigationController()->pushViewController(new ProfileViewController);
    else
        CommonActionUtil::userLoginWithTag(0, MainViewController::singleton(), false);
}

void UserViewController::tipButtonAction()
{
    IAPCommonUtil::openVIPWithUserId(text(UserInfoAccesser::getUserInfo()->uid), 3, this);
}

void UserViewController::playRecordBtnAction() { navigationController()->pushViewController(new PlayRecordViewController); }
void UserViewController::favoriteBtnAction() { navigationController()->pushViewController(new FavoriteViewController); }
void UserViewController::commentBtnAction() { navigationController()->pushViewController(Ways::makeMyComments()); }
void UserViewController::vipBtnAction() { navigationController()->pushViewController(new MemberCenterViewController); }
void UserViewController::feedbackItemAction() { navigationController()->pushViewController(new FeedbackViewController); }

void UserViewController::didSelectRow(int row)
{
    const auto entry = m_entries.value(row);
    if (!entry)
        return;
    if (integer(entry->jumpType) == 1)
        MainViewController::singleton()->contentController()->pushViewController(
            Ways::makeTopicPage(entry->libId, text(entry->title), integer(entry->subjectId)));
    else if (integer(entry->type) == settingsEntryType)
        navigationController()->pushViewController(new SettingsViewController);
    else
        navigationController()->pushViewController(Ways::makeWebPage(text(entry->webURL), text(entry->title), {}));
}
