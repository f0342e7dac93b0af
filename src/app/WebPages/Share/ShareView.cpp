#include "WebPages/Share/ShareView.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/RunLoop.h"
#include <QPointer>

void ShareView::showVerticalShareView(const QString &content, const QString &title, const QString &shareImageUrl,
                                      const QString &shareUrl, const QString &videoId)
{
    show({content, title, shareImageUrl, shareUrl, videoId}, true);
}

void ShareView::showHorizontalShareView(const QString &content, const QString &title, const QString &shareImageUrl,
                                        const QString &shareUrl, const QString &videoId)
{
    show({content, title, shareImageUrl, shareUrl, videoId}, false);
}

void ShareView::show(const Sharing::Item &item, bool isVertical)
{
    onMainThreadAndWait([=] {
        auto *panel = new ShareView;
        panel->m_item = item;
        panel->isVer = isVertical;
        if (isVertical)
            panel->m_rotateLock = OrvoPlayerUtils::turning().hold(Holds::PageOver);
        panel->showAnimation();
    });
}

void ShareView::clickShareButton(int tag)
{
    if (isLeaving || tag < 0 || tag >= Sharing::targetCount || std::exchange(m_isSharing, true))
        return;
    Sharing::share(m_item, Sharing::Target(tag), Sharing::Strip, [panel = QPointer(this)] {
        if (panel)
            panel->isVer ? panel->hide() : panel->close();
    });
}

void ShareView::hide()
{
    m_rotateLock.reset();
    dismissAnimation();
}

void ShareView::close()
{
    isLeaving = true;
    KeyWindow::shared().removeSubview(this);
}

#include "moc_ShareView.cpp"
