#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Views/Face.h"
#include "platform/RunLoop.h"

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
    DelayedCalls::after(3.2, toast, [toast] {
        toast->isLeaving = true;
        DelayedCalls::after(0.3, toast, [toast] { removeCover(toast); });
    });
}

QString toastOn(const QObject *view)
{
    const Toast *toast = view->findChild<Toast *>({}, Qt::FindDirectChildrenOnly);
    return toast ? toast->message.value() : QString();
}
