#include "UIHelpper/Toast.h"
#include "UIHelpper/After.h"
#include "UIHelpper/Face.h"

void showToastWithMessage(QObject *view, const QString &text)
{
    if (!view || text.isEmpty())
        return;
    if (Toast *old = view->findChild<Toast *>({}, Qt::FindDirectChildrenOnly))
        removeCover(old);
    auto *toast = new Toast(view);
    toast->message = text;
    coverView(view, toast);
    afterMovement(toast, 3200, [toast] {
        toast->isLeaving = true;
        afterMovement(toast, 300, [toast] { removeCover(toast); });
    });
}

QString toastOn(const QObject *view)
{
    const Toast *toast = view->findChild<Toast *>({}, Qt::FindDirectChildrenOnly);
    return toast ? toast->message.value() : QString();
}
