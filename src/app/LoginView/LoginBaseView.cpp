#include "LoginView/LoginBaseView.h"
#include "platform/RunLoop.h"

void LoginBaseView::showErrorMsg(const QString &message)
{
    isBusy = false;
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

void LoginBaseView::finishSignIn(SignInPath path, const std::shared_ptr<UserInfoData> &user, const QString &account,
                                 const QString &password)
{
    if (completeSignIn(path, user, account, password))
        sendEvent(LoginViewClickDelegate::Close);
    else
        showErrorMsg(signInFailedMessage);
}
