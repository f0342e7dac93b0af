#include "UIHelpper/Alerts/BottomPanel.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/RunLoop.h"

static bool arePagesBehindAPanel()
{
    for (const BottomPanel *panel : KeyWindow::shared().findChildren<BottomPanel *>())
        if (panel->isUp && panel->shrinksPages)
            return true;
    return false;
}

void BottomPanel::showAnimation()
{
    KeyWindow &window = KeyWindow::shared();
    window.addSubview(this);
    isUp = true;
    window.isRootShrunk = arePagesBehindAPanel();
}

void BottomPanel::dismissAnimation()
{
    if (!isUp)
        return;
    isUp = false;
    KeyWindow &window = KeyWindow::shared();
    window.isRootShrunk = arePagesBehindAPanel();
    DelayedCalls::after(duration / 1000.0, this, [this, &window] { window.removeSubview(this); });
}
