#include "UIHelpper/Alerts/BottomPanel.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/RunLoop.h"

static bool arePagesBehindAPanel()
{
    for (const BottomPanel *panel : KeyWindow::shared().findChildren<BottomPanel *>())
        if (!panel->isLeaving && panel->shrinksPages)
            return true;
    return false;
}

void BottomPanel::showAnimation()
{
    KeyWindow &window = KeyWindow::shared();
    window.addSubview(this);
    window.isRootShrunk = arePagesBehindAPanel();
}

void BottomPanel::dismissAnimation()
{
    if (isLeaving)
        return;
    isLeaving = true;
    KeyWindow &window = KeyWindow::shared();
    window.isRootShrunk = arePagesBehindAPanel();
    DelayedCalls::after(duration / 1000.0, this, [this, &window] { window.removeSubview(this); });
}
