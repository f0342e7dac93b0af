#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Views/After.h"
#include "UIHelpper/Views/Face.h"

void showToastWithMessage(QObject *view, const QString &text)
{
    if (!view || text.isEmpty())
        return;
    static QPointer<Toast> latest;                      // two would hide one another, whatever views they belong to
    if (latest)
        removeCover(latest);
    auto *toast = new Toast(view);
    latest = toast;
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
