#pragma once
#include "ServiceApi/SignIn.h"
#include "UIHelpper/Views/RowList.h"
#include "UserPages/UserSubPage.h"

// The viewer's settings on this device, and signing out. Until the service says that this release isn't under review,
// the rows about cellular networks stay out.
class SettingsViewController : public UserSubPage
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SettingsViewController, bool, hasNew)
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT)    // "kind", "title", and "isOn" or "subTitle"
public:
    enum Row { Header, LogOut, Footer, NonWifiAlter, NonWifiDownload, Definition, Push, ClearCache, Rate, About };
    Q_ENUM(Row)
    using UserSubPage::UserSubPage;
    RowList *rows() { return &m_rows; }
    void viewDidLoad() override;
    void viewWillDisappear(bool animated) override;
    Q_INVOKABLE void didSelect(int kind);               // a switch changes
    Q_INVOKABLE void logOut();
    void checkUpdateButtonClick();
    static void registeNotification();

private:
    void reloadData();
    void enterForeground();
    void measureCache();
    static bool isSettingPushSwitchAllowed();
    void nonPushNotificationClickSwitch(bool on);
    void askForPushPermission();
    void selectButton();
    void clearCache();
    void assessClick();
    void updateChecked(const UserCheckUpdateData &data);
    void signOut();
    void loggedOut();

    RowList m_rows{this};
    Ask<UserCheckUpdateConn> userCheckUpdateConnOperation;
    bool isReview = true;
    bool pushSwitch = false;
    QString m_downloadPath, m_cacheSize;
    QString m_ticketToEnd;                              // while the service is asked to sign out
};
