#include "MoviePlayerView/Widgets/ControlView/InteractionTipsView.h"
#include "platform/RunLoop.h"

void InteractionTipsView::setCurrentTipsInfo(const std::shared_ptr<InteractionTipsModel> &tip)
{
    if (tip == m_current)
        return;
    m_current = tip;
    tipsIcon = text(tip->iconUrl);
    tipsLabel = text(tip->tips);
    expand();
}

void InteractionTipsView::slideIn()
{
    if (!isHidden)
        return;
    expand();
    isHidden = false;
    isIn = true;
}

void InteractionTipsView::slideOut()
{
    if (!isIn)
        return;
    isIn = false;
    DelayedCalls::after(0.2, this, "hide", [this] { isHidden = true; });
}

void InteractionTipsView::expand()
{
    DelayedCalls::cancel(this, "fold");
    DelayedCalls::after(shrinkDelay, this, "fold", [this] { shrink(); });
    isExpanded = true;
    isDimmed = false;
}

void InteractionTipsView::shrink()
{
    DelayedCalls::after(dimDelay, this, "fold", [this] { isDimmed = true; });
    isExpanded = false;
}

#include "moc_InteractionTipsView.cpp"
