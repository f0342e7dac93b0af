/*
 * Declares the page of one collection's finished episodes. The id given at construction is fixed
 * and decides the rows, while questions to the service go by the key of the first row. The chooser
 * and the player above the page are watched, not owned.
 */
#pragma once
#include "NetworkModel/Ask.h"
#include "OfflinePages/List/OfflineStoreTableViewController.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/Episodes.h"
#include <QPointer>

class AllAnthologyView;
class OfflinePlayerViewController;

// The downloaded episodes of one collection, under the way to more of them. It leaves with the last one.
class OfflineStoreDownloadedTableViewController : public OfflineStoreTableViewController
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit OfflineStoreDownloadedTableViewController(const QString &collectionID = {}, QObject *parent = nullptr);
    const QString collectionID;
    // It is built from the current rows at each call, so a caller holds a snapshot that later
    // reloads don't change.
    QStringList collectionIndexArray() const;           // the episodes' keys, in playing order

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void deleteAction() override { deleteSelectedFinishedFiles(); }
    void authenticateOfDownloadingMoreAnthology();

protected:
    void openRow(int row) override;
    void rowsDidReload() override;
    void leave() override;

private:
    // Without rows this is the key of a default row, because value(0) doesn't fail on an empty
    // list.
    QString firstKey() const { return rows->all().value(0).key; }
    QVariantMap downloadListParameters(const QString &downloadType) const;
    void dismissLoadingIndicator();
    void openChooser(const std::shared_ptr<DownloadListOperation> &list, const NoAnswer &failure);
    void askForMembership(bool isGuest);
    void openVipCommonUtil();
    void postAuditBxrWithType() const;
    void startUserInfoConnOperation();

    // Both requests are members so that viewWillDisappear() can cancel them.
    Ask<DownloadListOperation> m_httpOperation;
    Ask<UserInfoConn> m_userInfoConnOperation;
    // It turns null by itself when the chooser is destroyed, so leave() can test it at any time.
    QPointer<AllAnthologyView> m_allAnthologyView;
    QPointer<OfflinePlayerViewController> m_nextView;   // its episodes follow ours
};
