#include "LoginView/LoginBaseView.h"
#include "platform/RunLoop.h"

void LoginBaseView::showErrorMsg(const QString &message)
{
    onNextTurn(this, [this, message] {
        if (loginViewClickDelegate)
            loginViewClickDelegate->loginError(message);
    });
}

void LoginBaseView::click(int tag)
{
    if (tag == LoginViewClickDelegate::Close || tag == LoginViewClickDelegate::ForgotPassword)
        sendEvent(tag);
}

void LoginBaseView::sendEvent(int event)
{
    if (loginViewClickDelegate)
        loginViewClickDelegate->controlEvent(event);
}
