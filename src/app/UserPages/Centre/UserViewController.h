#pragma once
#include "NetworkModel/Ask.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/PlayHistory.h"
#include "ServiceApi/UserSection.h"
#include "UIHelpper/Pages/PhoneTableViewController.h"
#include "UserPages/Centre/UserTableHeaderView.h"
#include "UserPages/Centre/UserTopView.h"
#include "UserPages/IAPUtil.h"

// The viewer's own tab: the account, shortcuts, what was watched last, and the entries of the service and the application.
class UserViewController : public PhoneTableViewController, public IAPResultDelegate
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(UserTopView, topView)
    OWNS(UserTableHeaderView, userTableHeaderView)
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT)
public:
    explicit UserViewController(QObject *parent = nullptr);
    RowList *rows() { return &m_rows; }
    int tableViewStyle() const override { return Grouped; }
    bool shouldAutorotate() const override { return false; }

    void viewDidLoad() override;
    void viewWillAppear(bool) override { refreshLoginStatus(); }
    void viewDidAppear(bool animated) override;
    void loadData(CustomPullToRefreshView *sender) override;
    void didStartLoading(CustomPullToRefreshView *view) override { loadData(view), refreshRecentRecords(); }
    void iapSuccess() override;

    void topViewTapAction();
    void tipButtonAction();
    Q_INVOKABLE void playRecordBtnAction();
    Q_INVOKABLE void favoriteBtnAction();
    Q_INVOKABLE void commentBtnAction();
    Q_INVOKABLE void vipBtnAction();
    Q_INVOKABLE void didSelectRow(int row);
    void feedbackItemAction();

private:
    using Sections = QList<std::shared_ptr<UserSectionItem>>;
    void showSections(const Sections &ofService);
    void refreshUI();
    void refreshLoginStatus();
    void refreshRecentRecords(bool isFailureTold = true);
    void startUserInfoConnOperation();
    void offerToBindPhone();
    void localInfoMerge();
    void merge();
    void complete(const QByteArray &action, bool isShownAlready, std::function<void()> show);

    Ask<UserSection> userSectionOperation;
    Ask<UserInfoConn> userInfoConnOperation;
    Ask<UserLastPlayRecord> lastPlayRecordOperation;
    QList<std::shared_ptr<UserSectionData>> m_entries;  // by row
    RowList m_rows{this};
    bool m_hasSections = false;
    QString m_lastPlayTicket;                           // of the user whose recent records are shown
    bool isSynchronizeLocalInfo = true;
    int syncResult = 0;
};
