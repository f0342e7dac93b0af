#pragma once
#include "LoginView/LoginFormView.h"

// Signing in with account and password; turned over, with a number and the code sent to it.
class WQLoginView : public LoginFormView
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(TextInputField, usernameTextField)
    SHOWS(WQLoginView, bool, isSMSLogin)
    SHOWS(WQLoginView, bool, isSendSMS)                 // a code was asked for: its row shows
    SHOWS(WQLoginView, bool, isLoginButtonEnabled)
public:
    explicit WQLoginView(LoginViewClickDelegate *delegate = nullptr);
    Q_INVOKABLE void loginButtonClick();
    Q_INVOKABLE void selectloginButtonClick() { changeView(!isSMSLogin); }
    Q_INVOKABLE void getcheckCodeClick();
    void reg(bool submit) override;
    QString isCheckedLoginInput() const;                // what is missing

signals:
    void flip(bool fromLeft);

private:
    void setViewWithCheckCode(bool isNeeded);
    void changeView(bool isSMS);
    void showMode();
    void textFieldShouldReturn(TextInputField *field);
    void loginAction();
    void loginRefused(const NoAnswer &why);

    QString passwordLoginString, SMSLoginString;
    Ask<UserLoginConn> userLoginOperation;
};
