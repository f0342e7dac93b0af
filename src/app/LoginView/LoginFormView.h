#pragma once
#include "LoginView/Form/CaptchaButton.h"
#include "LoginView/Form/CodeCountdown.h"
#include "LoginView/Form/ServiceKey.h"
#include "LoginView/LoginBaseView.h"
#include "UIHelpper/Input/TextInputField.h"

// What the panels for signing in and registering share: the password, the captcha row, and asking for a code by SMS.
class LoginFormView : public LoginBaseView
{
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("a base")
    OWNS(TextInputField, passwordTextField)
    OWNS(TextInputField, checkCodeTextField)
    OWNS(CaptchaButton, getcheckCodeButton)
    OWNS(CodeCountdown, countdown)
    SHOWS(LoginFormView, bool, isNeedCheckCode)
    SHOWS(LoginFormView, bool, isSMSButtonEnabled)
public:
    explicit LoginFormView(LoginViewClickDelegate *delegate);
    virtual void reg(bool submit) = 0;                  // checks the inputs; with `submit` it says what is missing, or goes on

protected:
    void checkButtonClick() { getcheckCodeButton->load(); }
    void loadCaptchaSoon();                             // for a panel that opens with its captcha row
    bool isCaptchaMissing() const { return isNeedCheckCode && checkCodeTextField->get_text().isEmpty(); }
    void setSMSButton(bool enabled);                    // nothing during the countdown
    bool requestCode(const QString &number, const QString &type);      // false: the viewer was told what is missing
    void refused(const NoAnswer &why);                  // says so; a captcha is good for one answer
    ServiceKey m_key;

private:
    Ask<JsonData> getMobileCodeOperation;
};
