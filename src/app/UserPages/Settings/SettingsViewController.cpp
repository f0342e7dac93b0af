/*
 * Builds the settings list from the current state and acts on the row chosen. Actions change a
 * setting or a field and then call reloadData(), which makes all rows anew, so the rows themselves
 * hold no state. Answers that come later, such as the cache size, the update check and the push
 * switch, do the same. Signing out centres on m_ticketToEnd: it is set while the service is asked,
 * and whichever comes first of answer, timer, leaving the page or program end uses it up in
 * signOut().
 */
#include "UserPages/Settings/SettingsViewController.h"
#include "MainView/AppStoreUtil.h"
#include "MainView/GTPush.h"
#include "MainView/LaunchAd/LaunchADDataManager.h"
#include "MainView/SubPage.h"
#include "NetworkModel/JsonDataCache.h"
#include "OrvoPlayer/JXNetManager.h"
#include "OrvoPlayer/OrvoPlayer.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/ReviewStateAccesser.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Alerts/HUDLoading.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pictures/ImageDownloader.h"
#include "UserPages/Settings/AboutViewController.h"
#include "UserPages/Settings/DefinitionView.h"
#include "platform/Device.h"
#include "platform/NotificationCenter.h"
#include "platform/OtherApps.h"
#include "platform/PushPermission.h"
#include "platform/RunLoop.h"
#include "platform/Url.h"
#include <QPointer>

// 1048576 bytes are one megabyte: 1572864 bytes give "1.50M".
static QString megabytesText(qint64 bytes) { return QString::number(double(bytes) / 1048576, 'f', 2) + u'M'; }

static void askToConfirm(QObject *page, const QString &message, const QString &yes, Call confirmed)
{
    auto *alert = new AlertView({}, message, "取消", yes);
    // The page may be gone by the time the viewer confirms. The callers' lambdas use the page's
    // this, so they may run only while it exists.
    alert->otherHandler = [page = QPointer(page), confirmed] {
        if (page)
            confirmed();
    };
    alert->show();
}

void SettingsViewController::viewDidLoad()
{
    SubPage::viewDidLoad(this, "设置");
    for (const QString &name : {willEnterForegroundNotification, PushPermission::changedNotification})
        NotificationCenter::observe(this, name, [this](const Notification &) { enterForeground(); });
    NotificationCenter::observe(this, willTerminateNotification, [this](const Notification &) { signOut(); });
    showVipButtonIfWanted();
    // The list appears at once with what is known; the cache size and the update check reload it
    // when they arrive.
    enterForeground();
    measureCache();
    // The failure handler is empty: without an answer isReview stays true and the rows about
    // cellular networks stay out.
    userCheckUpdateConnOperation.ask(UserCheckUpdateConn::buildOperation(), [this](const auto &reply) {
        updateChecked(reply->dataRecord() ? *reply->dataRecord() : UserCheckUpdateData());
    }, {});
}

void SettingsViewController::viewWillDisappear(bool animated)
{
    UserSubPage::viewWillDisappear(animated);
    signOut();                                          // who doesn't wait for the service is out all the same
}

void SettingsViewController::enterForeground()
{
    // The switch shows on only when both the system's permission and the user's own choice allow
    // it.
    pushSwitch = isSettingPushSwitchAllowed() && isUserPushSwitchAllowed();
    reloadData();
}

void SettingsViewController::reloadData()
{
    const auto toggle = [](Row kind, const char *title, bool isOn) { return QVariantMap{{"kind", int(kind)}, {"title", title}, {"isOn", isOn}}; };
    const auto value = [](Row kind, const char *title, const QString &subTitle) {
        return QVariantMap{{"kind", int(kind)}, {"title", title}, {"subTitle", subTitle}};
    };
    struct Section { QString title; QList<QVariantMap> rows; };
    QList<Section> sections{
        {"离线缓存设置", {value(Definition, "缓存清晰度", DefinitionView::names()[DefinitionView::storedRow()])}},
        {"推送设置", {toggle(Push, "热门内容推送", pushSwitch)}},
        {"其他", {value(ClearCache, "清理图片缓存", m_cacheSize), value(Rate, "给我们评分", hasNew ? "发现新版本" : ""),
                  value(About, "关于我们", {})}},
    };
    if (!isReview) {
        // This must come before the next prepend: first() is still the offline section here, but
        // would be the playback section afterwards.
        sections.first().rows.prepend(toggle(NonWifiDownload, "3G/4G流量离线缓存", ApplicationConfig::singleton().isNonWifiDownload));
        sections.prepend({"播放设置", {toggle(NonWifiAlter, "3G/4G流量播放时提醒我", ApplicationConfig::getNonWifiAlter())}});
    }
    const bool canSignOut = ReviewStateAccesser::hasOwnAccount();
    // An empty section, which exists only so that its header can become the sign-out button.
    if (canSignOut)
        sections << Section();

    QList<QVariantMap> rows;
    for (int index = 0; index < sections.size(); ++index) {
        const bool hasButton = index == sections.size() - 1 && canSignOut;
        // Each section turns into a header row followed by its own rows. With an account and no
        // review there are five sections, and the header at index 4 has the kind LogOut.
        rows << QVariantMap{{"kind", int(hasButton ? LogOut : Header)}, {"title", sections[index].title}} << sections[index].rows;
    }
    if (canSignOut && !isReview)
        rows << QVariantMap{{"kind", int(Footer)}};
    m_rows.setRows(rows);
}

void SettingsViewController::didSelect(int kind)
{
    ApplicationConfig &config = ApplicationConfig::singleton();
    switch (kind) {
    case NonWifiAlter:
        ApplicationConfig::saveNonWifiAlter(!ApplicationConfig::getNonWifiAlter());
        break;
    case NonWifiDownload:
        config.isNonWifiDownload = !config.isNonWifiDownload;
        NotificationCenter::post("NetworkStatusChanged", QVariant::fromValue<QObject *>(this));
        break;
    case Definition: selectButton(); break;
    case Push: nonPushNotificationClickSwitch(!pushSwitch); break;
    case ClearCache: clearCache(); break;
    case Rate: assessClick(); break;
    case About: push(new AboutViewController); break;
    }
    // Also needed where nothing changed yet, as when the push switch only led to a question about
    // permission: the row shows pushSwitch again.
    reloadData();
}

void SettingsViewController::selectButton()
{
    auto *sheet = new DefinitionView;
    // The sheet may outlive the page, so the callback checks for it.
    sheet->clickIndexBlock([self = QPointer(this)](const QString &) {
        if (self)
            self->reloadData();
    });
    sheet->showView();
}

bool SettingsViewController::isSettingPushSwitchAllowed() { return PushPermission::isRegisteredForRemoteNotifications(); }

void SettingsViewController::registeNotification() { registerForRemoteNotifications(); }

void SettingsViewController::nonPushNotificationClickSwitch(bool on)
{
    // Only turning on needs the system's permission; turning off goes straight on. pushSwitch is
    // left alone here.
    if (on && !isSettingPushSwitchAllowed())
        return askForPushPermission();
    // Set ahead of the answer; the callback below confirms it or takes it back.
    pushSwitch = on;
    ::showWithLabel(&KeyWindow::shared(), "设置中,请稍候...");
    setPushSwitch(on, [self = QPointer(this), on](bool success, bool isOn) {
        if (success) {
            ::showWithToast(&KeyWindow::shared(), on ? "开启成功" : "设置成功");
            postIndividualityPushWithAction(on ? "switchon" : "switchoff");
        } else {
            ::showErrorToast(&KeyWindow::shared(), on ? "开启失败" : "设置失败,请重试");
        }
        // The toasts above belong to the window and appear even if the page has been left; only
        // what follows needs the page.
        if (!self)
            return;
        // On success the reported state counts, even if it differs from the wish; on failure the
        // switch returns to its former position.
        self->pushSwitch = success ? isOn : !on;
        self->reloadData();
    });
}

void SettingsViewController::askForPushPermission()
{
    if (Device::systemVersionNumber() < 8)
        return (new AlertView({}, "请前往手机的“设置-通知”中找到岚朵TV并打开“通知中心”。", "我知道了"))->show();
    askToConfirm(this, "请前往手机的“设置-通知”中找到岚朵TV并打开“允许通知”。", "前往设置", [] {
        if (OtherApps::openSettings)
            OtherApps::openSettings();
    });
}

void SettingsViewController::measureCache()
{
    // Measuring may take long, so it runs off the main thread. The page is only touched back on
    // the main thread, where the pointer is checked.
    onGlobalQueue([self = QPointer(this)] {
        const QString size = megabytesText(ImageDownloader::diskSize() + JsonDataCache::singleton().cacheSize());
        onMainThread([self, size] {
            if (!self || !self->m_cacheSize.isEmpty())  // it was cleared meanwhile
                return;
            self->m_cacheSize = size;
            self->reloadData();
        });
    });
}

void SettingsViewController::clearCache()
{
    askToConfirm(this, "确定要清理图片缓存吗?\n(不会删除已缓存好的视频)", "清理", [this] {
        OrvoPlayer::shareInstance().clearAllCache();
        ImageDownloader::clearDisk();
        LaunchADDataManager::clearAdData();
        JsonDataCache::clean();
        JXNetManager::clearP2PCache();
        // "0.00M" isn't empty, so a measurement still under way finds the size set and doesn't
        // bring back the old one.
        m_cacheSize = megabytesText(0);
        reloadData();
    });
}

void SettingsViewController::assessClick()
{
    const QString store = "itms-apps://" + userPagesSetting("StoreHost"), id = userPagesSetting("StoreId");
    const QString page = store + "/us/app/" + userPagesSetting("StoreName") + "/id" + id + "?l=zh&ls=1&mt=8";
    const QUrl link(Device::systemVersionNumber() >= 7
                        ? page : store + "/WebObjects/MZStore.woa/wa/viewContentsUserReviews?type=Purple+Software&id=" + id);
    // If the system can't open the link, the store page is shown inside the app, for older systems
    // too.
    if (!OtherApps::canOpen(link) || !OtherApps::open(link))
        AppStoreUtil::shareInstance().openInAppAppStoreWithUrl(page, this);
}

void SettingsViewController::checkUpdateButtonClick()
{
    if (!hasNew)
        (new AlertView({}, "已经是最新版本", "确定"))->show();
    else if (!m_downloadPath.isEmpty())
        OtherApps::open(urlFromText(m_downloadPath));
}

void SettingsViewController::logOut()
{
    askToConfirm(this, "确定要退出吗？", "退出", [this] {
        showWithLabel("正在登出");
        // Remembered before asking, so that leaving the page or ending the program can finish the
        // sign-out without the answer.
        m_ticketToEnd = UserInfoAccesser::getUserTicket();
        const auto answered = [self = QPointer(this)](const auto &) {
            if (self)
                self->loggedOut();
        };
        const auto failed = [self = QPointer(this)](const NoAnswer &why) {
            if (!self)
                return;
            if (why.refusal)                            // a user whom the service doesn't know any more
                return self->loggedOut();
            // The user stays signed in, so the timer must not fire later and the ticket must be
            // cleared; otherwise leaving the page would still sign out.
            DelayedCalls::cancel(self, "loggedOut");
            self->m_ticketToEnd.clear();
            self->hideHUD();
            showToastWithMessage(self, networkBusyMessage);
        };
        ask<UserLogoutConn>(UserLogoutConn::buildOperation(), answered, failed);
        DelayedCalls::after(5, this, "loggedOut", [this] { loggedOut(); });         // it hangs
    });
}

void SettingsViewController::signOut()
{
    // Emptied at once, so that a second call does nothing. The comparison protects a user who has
    // signed in since: only the one who asked is signed out.
    const QString ticket = std::exchange(m_ticketToEnd, {});
    if (ticket.isEmpty() || UserInfoAccesser::getUserTicket() != ticket)
        return;
    signOutLocally();
    if (ReviewStateAccesser::getReviewStatus() == "1")
        ReviewStateAccesser::reWriteReviewTicket();
    // Posted after the local sign-out, because the observer in showVipButtonIfWanted() reads the
    // user's data again.
    NotificationCenter::post("turnOnUpload");
}

void SettingsViewController::updateChecked(const UserCheckUpdateData &data)
{
    hasNew = integer(data.hasNew) == 1;
    // Any value but 1 counts as not under review and lets the cellular rows in.
    isReview = integer(data.reviewState) == 1;
    m_downloadPath = text(data.downloadPath);
    reloadData();
}

void SettingsViewController::loggedOut()
{
    // Comes before the page is popped, so that the signOut() in viewWillDisappear() finds nothing
    // left to do.
    signOut();
    hideHUD();
    reloadData();
    SubPage::popSelf(this);
}
