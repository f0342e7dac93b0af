#include "WebPages/Share/ShareWebViewController.h"
#include "BaseKit/Addresses.h"
#include "UIHelpper/Pages/KeyWindow.h"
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
    m_host = host;
    KeyWindow::shared().addSubview(this);
    connect(host, &BaseViewController::isOnDisplayChanged, this, &ShareWebViewController::removeAction);
}

void ShareWebViewController::shareAction(int tag)
{
    if (isLeaving)
        return;
    if (tag >= FirstTarget && tag <= LastTarget) {
        Sharing::share(m_item, Sharing::Target(tag - FirstTarget), Sharing::WebSheet);
    } else if (tag == Refresh && m_host && m_refreshBlock) {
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
    if (isLeaving)
        return;
    isLeaving = true;
    DelayedCalls::after(0.3, this, [this] {
        if (m_host && m_refreshBlock)
            m_refreshBlock(false);
        KeyWindow::shared().removeSubview(this);
    });
}

#include "moc_ShareWebViewController.cpp"
