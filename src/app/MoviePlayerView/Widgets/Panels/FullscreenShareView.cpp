#include "MoviePlayerView/Widgets/Panels/FullscreenShareView.h"
#include "ServiceApi/Videos.h"
#include "UIHelpper/Pages/KeyWindow.h"

FullscreenShareView::FullscreenShareView(QObject *parent) : SlideChoiceView(parent)
{
    connect(this, &SlideChoiceView::isInChanged, this, [this] {
        KeyWindow::shared().setPanelOpen(this, isIn, [this] { slideAway(); });
    });
}

FullscreenShareView *FullscreenShareView::shareViewWithContent(const QString &content, const QString &title, const QString &shareImg,
                                                               const QString &shareUrl, const QString &videoId)
{
    auto *panel = new FullscreenShareView;
    panel->m_item = {content, title, shareImg, shareUrl, videoId};
    return panel;
}

void FullscreenShareView::setShareInfo(const std::shared_ptr<PhoneVideoInfo> &info)
{
    if (info)
        m_item = {"岚朵TV分享", text(info->videoName), text(info->imageUrl), text(info->pcUrl), QString::number(integer(info->videoId))};
}

void FullscreenShareView::onButtonClicked(int tag)
{
    if (tag < 0 || tag >= Sharing::targetCount || std::exchange(m_isSharing, true))
        return;
    Sharing::share(m_item, Sharing::Target(tag), Sharing::Fullscreen, [panel = QPointer(this)] {
        if (panel) {
            panel->m_isSharing = false;
            panel->removeFromSuperview();
        }
    });
}

#include "moc_FullscreenShareView.cpp"
