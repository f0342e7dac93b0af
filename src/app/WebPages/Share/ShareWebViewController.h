#pragma once
#include "UIHelpper/Pages/BaseViewController.h"
#include "WebPages/Share/Sharing.h"

// The sheet of a page that has an address: a row to share it, and one to refresh it, copy its link or open it outside.
class ShareWebViewController : public BaseViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(ShareWebViewController, int, shareNote, BothRows)
    SHOWS(ShareWebViewController, bool, isUp)
public:
    enum Note { ShareOnly = 0, RefreshOnly = 1, BothRows = 2 };
    enum Tag { FirstTarget = 1, LastTarget = Sharing::targetCount, Refresh, CopyLink, OpenInBrowser };
    Q_ENUM(Note)
    Q_ENUM(Tag)
    using RefreshBlock = std::function<void(bool reload)>;      // true at a tap on refresh; false when the sheet has gone

    explicit ShareWebViewController(QObject *parent = nullptr) : BaseViewController(parent) {}
    ShareWebViewController(int shareNote, const QString &title, const QString &shareImageUrl, const QString &shareUrl,
                           RefreshBlock block);
    // Over the page and its bar. The page owns the sheet, which deletes itself when it has gone.
    void showOver(BaseViewController *host);

    Q_INVOKABLE void shareAction(int tag);
    Q_INVOKABLE void removeAction();                    // 0.3 s

private:
    Sharing::Item m_item;
    RefreshBlock m_refreshBlock;
};
