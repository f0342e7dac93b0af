#pragma once
#include "LoginView/LoginFormView.h"

// A new account in two steps: the number with the code sent to it, then a password.
class WQRegistView : public LoginFormView
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(TextInputField, phoneTextField)
    OWNS(TextInputField, SMSTextField)
    SHOWS(WQRegistView, bool, agreeProtocol, true)
    SHOWS(WQRegistView, bool, isRegistButtonEnabled)
    SHOWS(WQRegistView, bool, isPasswordStep)
    SHOWS(WQRegistView, bool, isSetPasswordButtonEnabled)
    SHOWS(WQRegistView, bool, hasClearPasswordButton)
public:
    explicit WQRegistView(LoginViewClickDelegate *delegate = nullptr);
    Q_INVOKABLE void getSMSButtonClick();
    Q_INVOKABLE void pressAgreeButton();
    Q_INVOKABLE void registButtonClick();
    Q_INVOKABLE void hiddenPasswordClick() { passwordTextField->secureTextEntry = !passwordTextField->secureTextEntry; }
    Q_INVOKABLE void clearPasswordClick() { passwordTextField->edit({}); }
    Q_INVOKABLE void setPasswordClick();
    void reg(bool submit) override;
    QString isCheckedRegInput() const;                  // what is missing

private:
    void getVerifysmsContent();
    void codeChecked(const std::shared_ptr<VerifysmsData> &proof);
    void regAction();

    QString content;                                    // the service's proof that the code was right
    QString m_sentNumber;
    Ask<UserVerifysmsConn> getVerifysmsOperation;
    Ask<UserRegistrationConn> userRegConnOperation;
};
