/*
 * Lays a guide over a view and, a second after the first touch, records it as seen and removes it.
 */
#include "unused/app/GuideView.h"
#include "UIHelpper/Views/Face.h"
#include "platform/RunLoop.h"
#include "platform/UserDefaults.h"

void GuideView::showOver(QObject *view)
{
    setParent(view);
    coverView(view, this);
}

void GuideView::touchesEnded()
{
    onNextTurn(this, [this] {
        // Tested in the later turn, so a second touch queued before the fading starts no second
        // countdown.
        if (isFading)
            return;
        isFading = true;
        DelayedCalls::after(1, this, [this] {
            UserDefaults::set(QStringLiteral("Version4_4_3_NewFunction"), QStringLiteral("Y"));
            removeCover(this);
        });
    });
}

#include "moc_GuideView.cpp"
