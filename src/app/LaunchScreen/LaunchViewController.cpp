#include "LaunchScreen/LaunchViewController.h"
#include "LaunchScreen/LaunchTargets.h"
#include "MainView/AppDelegate.h"
#include "MainView/LaunchAd/LaunchADDataManager.h"
#include "MainView/MainViewController.h"
#include "UIHelpper/Pictures/ImageDownloader.h"
#include "Vast/AdPing.h"
#include "platform/Device.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/Url.h"
#include "platform/UserDefaults.h"

void LaunchViewController::viewDidLoad()
{
    static const QHash<int, QString> pictures{
        {568, "LaunchImage-700-568h"}, {667, "LaunchImage-800-667h"}, {736, "LaunchImage-800-Portrait-736h"}};
    launchPicture = pictures.value(int(Device::screenSize().height()), "LaunchImage-700");
    NotificationCenter::observe(this, QStringLiteral("ADLoadFinished"), [this](const Notification &) { action(); });
}

void LaunchViewController::action()
{
    NotificationCenter::remove(this);                   // a request that is repeated is for the next launch
    const QString url = AppDelegate::shared()->launchAd.launchAdUrlString;
    double seconds = 0;
    if (!url.isEmpty() && LaunchADDataManager::isContainLocalURLString(url) && loadLaunchImage()) {
        hasSkipButton = true;
        hasDetailButton = !text(m_launchDic["jumpType"]).isEmpty() && !m_launchDic["jumpValue"].toList().isEmpty();
        postADMonitor(m_launchDic["impression"]);
        seconds = qBound(3.0, number(m_launchDic["duration"]), 10.0);
    }
    DelayedCalls::after(seconds, this, "dismissAnimation", [this] { dismissAnimation(); });
}

bool LaunchViewController::loadLaunchImage()
{
    m_launchDic = LaunchADDataManager::shareInstance().dataDictionary;
    const QString url = ImageDownloader::escaped(text(m_launchDic["url"]));
    if (url.isEmpty())
        return false;
    if (ImageDownloader::imageFromDiskCache(url, {16, 16}).isNull()) {     // the looks read it whole, off this thread
        ImageDownloader::download(url, [](const QImage &, const Error &) {});
        return false;
    }
    launchImageView = url;
    LaunchADDataManager::postADEvent(QStringLiteral("s"), m_launchDic["impression"]);
    return true;
}

void LaunchViewController::postADMonitor(const QVariant &urls) const
{
    for (const QVariant &entry : urls.toList()) {
        if (entry.typeId() != QMetaType::QString && entry.typeId() != QMetaType::QUrl)
            continue;
        const QString url = ImageDownloader::escaped(entry.toString());
        sendAdPing(urlFromText(url), 5, [url, impression = m_launchDic["impression"]](int status, const Error &error) {
            LaunchADDataManager::postADExceptionWithErrorCode(
                status ? QStringLiteral("53.100%1").arg(status) : QStringLiteral("53.100001"),
                status ? QString() : error.description, url, impression);
        });
    }
}

void LaunchViewController::skipButtonClick()
{
    if (isLeaving)
        return;
    LaunchADDataManager::postADEvent(QStringLiteral("sk"), m_launchDic["impression"]);
    dismissAnimation();
}

void LaunchViewController::detailButtonClick()
{
    const QString jumpType = text(m_launchDic["jumpType"]);
    if (isLeaving || jumpType.isEmpty())
        return;
    postADMonitor(m_launchDic["click"]);
    LaunchADDataManager::postADEvent(QStringLiteral("c"), m_launchDic["impression"]);
    dismissAnimation();
    openLaunchTarget(jumpType, m_launchDic["jumpValue"].toList());
}

// From now on the ads' events belong to the request of this launch.
static void coverADSession()
{
    if (const QVariant session = UserDefaults::value(QStringLiteral("ADSessionIDRequest")); session.isValid()) {
        UserDefaults::set(QStringLiteral("ADSessionIDEvent"), session);
        UserDefaults::synchronize();
    }
}

void LaunchViewController::dismissAnimation()
{
    if (isLeaving)
        return;
    NotificationCenter::remove(this);
    DelayedCalls::cancel(this);
    coverADSession();
    hasSkipButton = false;
    isBlurred = Device::systemVersionNumber() >= 8;
    isLeaving = true;
    DelayedCalls::after(1, this, "leave", [this] { leave(); });
}

void LaunchViewController::clean()
{
    dismissAnimation();
    leave();
}

void LaunchViewController::leave()
{
    DelayedCalls::cancel(this);
    MainViewController::singleton()->removeLaunchScreen();
}

#include "moc_LaunchViewController.cpp"
