#include "UIHelpper/Alerts/BottomAlertView.h"
#include "platform/RunLoop.h"

void BottomAlertView::showBottomAlertView(const QString &message, const QString &cancelButtonTitle, Answer cancelBlock,
                                          const QString &confirmButtonTitle, Answer confirmBlock,
                                          const QVariant &userObject)
{
    const Call show = [=] {
        auto *alert = new BottomAlertView;
        alert->message = message;
        alert->cancelButtonTitle = cancelButtonTitle;
        alert->confirmButtonTitle = confirmButtonTitle;
        alert->cancelBlock = cancelBlock;
        alert->confirmBlock = confirmBlock;
        alert->userObject = userObject;
        alert->showAnimation();
    };
    if (isMainThread())
        show();
    else
        onMainThread(show);
}

void BottomAlertView::answer(const Answer &block)
{
    if (isLeaving)
        return;                                         // a second tap while it goes down
    dismissAnimation();
    if (block)
        block(userObject);
}
