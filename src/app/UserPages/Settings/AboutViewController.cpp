/*
 * Fills the about page and copies a contact to the clipboard. The long press flips the environment
 * flag before configBaseUrl() gets both addresses, and the toast reads the resulting host after
 * that.
 */
#include "UserPages/Settings/AboutViewController.h"
#include "MainView/MainViewController.h"
#include "MainView/SubPage.h"
#include "NetworkModel/NetworkConfig.h"
#include "NetworkModel/ZoderiJsonHttpOperationConfig.h"
#include "UIHelpper/Alerts/Toast.h"
#include "platform/Bundle.h"
#include <QClipboard>
#include <QGuiApplication>

void AboutViewController::viewDidLoad()
{
    SubPage::viewDidLoad(this, "关于我们");
    itemArray = QStringList{"官方微信：" + userPagesSetting("WeChatAccount"), "联系邮箱：" + userPagesSetting("ContactMail")};
    versionLabel = u'v' + Bundle::shortVersion();
}

// Both labels are five characters long with their full-width colon, so mid(5) leaves the bare
// contact. A label of another length would break this.
void AboutViewController::copy(int row) { QGuiApplication::clipboard()->setText(get_itemArray().value(row).mid(5)); }

void AboutViewController::longGestureAction()
{
    PhoneJsonHttpOperationConfig &config = PhoneJsonHttpOperationConfig::singleton();
    config.isProductEnvironment = !config.isProductEnvironment;
    config.configBaseUrl(text(NetworkConfig::sharedConfig()->baseUrl), text(NetworkConfig::sharedConfig()->developmentBaseUrl));
    showToastWithMessage(MainViewController::singleton(), "已切换至" + config.base_url.host());
}
