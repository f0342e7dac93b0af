#include "UIHelpper/Alerts/BottomPanel.h"
#include "UIHelpper/Views/After.h"
#include "UIHelpper/Pages/KeyWindow.h"

static bool isAnyUp()
{
    for (QObject *view : KeyWindow::shared().findChildren<BottomPanel *>())
        if (static_cast<BottomPanel *>(view)->isUp)
            return true;
    return false;
}

void BottomPanel::showAnimation()
{
    KeyWindow &window = KeyWindow::shared();
    window.addSubview(this);
    isUp = true;
    window.isRootShrunk = true;
}

void BottomPanel::dismissAnimation()
{
    if (!isUp)
        return;
    isUp = false;
    KeyWindow &window = KeyWindow::shared();
    window.isRootShrunk = isAnyUp();
    afterMovement(this, 300, [this, &window] { window.removeSubview(this); });
}
