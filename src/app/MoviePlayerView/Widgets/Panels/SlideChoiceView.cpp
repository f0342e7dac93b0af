#include "MoviePlayerView/Widgets/Panels/SlideChoiceView.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/RunLoop.h"

void SlideChoiceView::slideFrom(int from, SheetHost *overView)
{
    direction = from;
    if (from != FromRight && from != FromBottom)
        return;
    DelayedCalls::cancel(this, "leave");
    if (m_overView != overView) {
        removeFromSuperview();
        m_overView = overView;
        overView->sheets.append(this);
        connect(overView, &QObject::destroyed, this, [this] { if (!parent()) deleteLater(); });
    }
    isIn = true;
    KeyWindow::shared().panelChanged();
}

void SlideChoiceView::slideAway()
{
    if (!m_overView)
        return;
    isIn = false;
    KeyWindow::shared().panelChanged();
    DelayedCalls::after(0.2, this, "leave", [this] { removeFromSuperview(); });
}

void SlideChoiceView::removeFromSuperview()
{
    DelayedCalls::cancel(this, "leave");
    isIn = false;
    if (!m_overView)
        return;
    disconnect(m_overView, nullptr, this, nullptr);
    std::exchange(m_overView, nullptr)->sheets.remove(this);
    if (!parent())
        deleteLater();
}

#include "moc_SlideChoiceView.cpp"
