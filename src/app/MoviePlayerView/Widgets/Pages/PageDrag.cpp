#include "MoviePlayerView/Widgets/Pages/PageDrag.h"
#include "UIHelpper/Pages/KeyWindow.h"

void PageDrag::handlePan(double x)
{
    if (m_isDraggedAway || KeyWindow::shared().topView())         // a sheet over the page lets drags through
        return;
    isPageDragged = true;
    pageX = std::max(holdsFurthest ? pageX.value() : 0.0, x);
}

void PageDrag::handlePanEnded(double width)
{
    isPageDragged = false;
    if (m_isDraggedAway || pageX <= 0)
        return;
    if (pageX < width / 3) {
        pageX = 0;
        return;
    }
    m_isDraggedAway = true;
    emit draggedAway();
}

#include "moc_PageDrag.cpp"
