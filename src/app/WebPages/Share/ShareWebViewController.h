#pragma once
#include "UIHelpper/Pages/BaseViewController.h"
#include "WebPages/Share/Sharing.h"
#include <QPointer>

// The sheet of a page that has an address: a row to share it, and one to refresh it, copy its link or open it outside.
class ShareWebViewController : public BaseViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(ShareWebViewController, int, shareNote, BothRows)
    SHOWS(ShareWebViewController, bool, isLeaving)
public:
    enum Note { ShareOnly = 0, RefreshOnly = 1, BothRows = 2 };
    enum Tag { FirstTarget = 1, LastTarget = Sharing::targetCount, Refresh, CopyLink, OpenInBrowser };
    Q_ENUM(Note)
    Q_ENUM(Tag)
    using RefreshBlock = std::function<void(bool reload)>;      // true at a tap on refresh; false when the sheet has gone

    explicit ShareWebViewController(QObject *parent = nullptr) : BaseViewController(parent) {}
    ShareWebViewController(int shareNote, const QString &title, const QString &shareImageUrl, const QString &shareUrl,
                           RefreshBlock block);
    void showOver(BaseViewController *host);            // over everything, as long as that page is on display

    Q_INVOKABLE void shareAction(int tag);
    Q_INVOKABLE void removeAction();                    // 0.3 s
    Q_INVOKABLE void goBack() { removeAction(); }
    Q_INVOKABLE void makeWay() { removeAction(); }

private:
    Sharing::Item m_item;
    QPointer<BaseViewController> m_host;
    RefreshBlock m_refreshBlock;
};
