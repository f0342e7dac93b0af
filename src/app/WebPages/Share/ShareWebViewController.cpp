#include "WebPages/Share/ShareWebViewController.h"
#include "BaseKit/Addresses.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/PageStack.h"
#include "UIHelpper/Views/Face.h"
#include "platform/OtherApps.h"
#include "platform/RunLoop.h"
#include <QClipboard>
#include <QGuiApplication>

ShareWebViewController::ShareWebViewController(int shareNote, const QString &title, const QString &shareImageUrl,
                                               const QString &shareUrl, RefreshBlock block)
    : m_item{{}, title, shareImageUrl, shareUrl, {}}, m_refreshBlock(std::move(block))
{
    this->shareNote = shareNote;
}

void ShareWebViewController::showOver(BaseViewController *host)
{
    setParent(host);
    isUp = true;
    if (auto *stack = qobject_cast<PageStack *>(host->parent())) {       // it draws the page's bar
        coverView(stack, this);
        connect(stack, &PageStack::topViewControllerChanged, this, &ShareWebViewController::removeAction);
    } else {
        coverView(host, this);
    }
    connect(host, &BaseViewController::isOnDisplayChanged, this, &ShareWebViewController::removeAction);
    KeyWindow::shared().setPanelOpen(this, true, [this] { removeAction(); });
    KeyWindow::shared().panelChanged();
}

void ShareWebViewController::shareAction(int tag)
{
    if (!isUp)
        return;
    if (tag >= FirstTarget && tag <= LastTarget) {
        Sharing::share(m_item, Sharing::Target(tag - FirstTarget), Sharing::WebSheet);
    } else if (tag == Refresh && m_refreshBlock) {
        m_refreshBlock(true);
    } else if (tag == CopyLink) {
        QGuiApplication::clipboard()->setText(m_item.url);
    } else if (tag == OpenInBrowser) {
        if (const QUrl url = webAddress(m_item.url); !url.isEmpty())        // the page chose it
            OtherApps::open(url);
    }
    removeAction();
}

void ShareWebViewController::removeAction()
{
    if (!isUp)
        return;
    isUp = false;
    KeyWindow::shared().setPanelOpen(this, false, {});
    KeyWindow::shared().panelChanged();
    DelayedCalls::after(0.3, this, [this] {
        removeCover(this);
        if (m_refreshBlock)
            m_refreshBlock(false);
    });
}

#include "moc_ShareWebViewController.cpp"
