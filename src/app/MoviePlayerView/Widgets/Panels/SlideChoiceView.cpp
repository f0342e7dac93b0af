#include "MoviePlayerView/Widgets/Panels/SlideChoiceView.h"

void SlideChoiceView::slideFrom(int from, SheetHost *overView)
{
    direction = from;
    if (from != FromRight && from != FromBottom)
        return;
    m_leaving.cancel();
    if (m_overView != overView) {
        removeFromSuperview();
        m_overView = overView;
        overView->sheets.append(this);
        connect(overView, &QObject::destroyed, this, [this] { if (!parent()) deleteLater(); });
    }
    isIn = true;
}

void SlideChoiceView::slideAway()
{
    if (!m_overView)
        return;
    isIn = false;
    m_leaving(200, [this] { removeFromSuperview(); });
}

void SlideChoiceView::removeFromSuperview()
{
    m_leaving.cancel();
    isIn = false;
    if (!m_overView)
        return;
    disconnect(m_overView, nullptr, this, nullptr);
    std::exchange(m_overView, nullptr)->sheets.remove(this);
    if (!parent())
        deleteLater();
}

#include "moc_SlideChoiceView.cpp"
