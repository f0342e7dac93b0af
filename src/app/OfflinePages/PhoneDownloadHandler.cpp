/*
 * Passes what the download engine reports on to the viewer: notifications become toasts on the key
 * window, and the engine's alert hook gets an AlertView. Setup registers the observers under this
 * object, and stopping removes them by that same owner. The hook is static and stays set after
 * stopping.
 */
#include "OfflinePages/PhoneDownloadHandler.h"
#include "DownloadModel/Classes/BaseFilesDownManage.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/NotificationCenter.h"

PhoneDownloadHandler &PhoneDownloadHandler::singleton()
{
    static PhoneDownloadHandler one;
    return one;
}

void PhoneDownloadHandler::setupNotificationHandler()
{
    // Removing first lets setup run twice without showing each toast twice.
    stopNotificationHandler();
    const auto say = [this](const QString &name, QString (*message)(const FileModel &, const QVariantMap &)) {
        NotificationCenter::observe(this, name, [message](const Notification &notice) {
            // A notice that leads to no record is dropped without a toast.
            if (const FileModelPtr record = fileInfoOf(notice.userInfo))
                showToastWithMessage(&KeyWindow::shared(), message(*record, notice.userInfo));
        });
    };
    say(notEnoughDiskSizeNotification, [](auto &record, auto &) -> QString { return "剩余空间不足:" + text(record.fileName); });
    say(downloadFailedNotification, [](auto &, auto &notice) -> QString { return "缓存错误 " + text(notice.value("errorType")); });
    say(downloadSuccessNotification, [](auto &record, auto &) -> QString { return record.shortName() + " 缓存完成"; });
    say(downloadBeginNotification, [](auto &, auto &) -> QString { return "开始缓存!"; });

    BaseFilesDownManage::showAlert = [](const QString &message, const QString &button, int tag, std::function<void(int)> clicked) {
        auto *const alert = new AlertView({}, message, button, {}, nullptr, tag);
        // The alert has a single button, so its click is reported as index 0.
        alert->cancelHandler = [clicked = std::move(clicked)] { clicked(0); };
        alert->show();
    };
}

void PhoneDownloadHandler::stopNotificationHandler() { NotificationCenter::remove(this); }
