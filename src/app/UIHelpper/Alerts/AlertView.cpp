#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/RunLoop.h"

AlertView::AlertView(const QString &title, const QString &message, const QString &cancelButtonTitle,
                     const QString &otherButtonTitle, AlertViewDelegate *delegate, int tag)
    : tag(tag), delegate(delegate)
{
    this->title = title;
    this->message = message;
    this->cancelButtonTitle = cancelButtonTitle;
    this->otherButtonTitle = otherButtonTitle;
}

void AlertView::show()
{
    KeyWindow::shared().addSubview(this);
}

void AlertView::dismiss()
{
    if (isLeaving)
        return;
    isLeaving = true;
    DelayedCalls::after(0.2, this, [this] { KeyWindow::shared().removeSubview(this); });
}

void AlertView::clickButtonAtIndex(int index)
{
    if (isLeaving)
        return;
    dismiss();
    const Weak<AlertViewDelegate> asked = delegate;     // the handler may change it
    if (const auto &handler = index ? otherHandler : cancelHandler)
        handler();
    if (asked)
        asked->alertView(this, index);
    if (asked)
        index ? asked->otherButtonClickedOnAlertView(this) : asked->cancelButtonClickedOnAlertView(this);
}
