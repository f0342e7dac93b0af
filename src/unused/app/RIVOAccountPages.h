#pragma once
#include "LoginView/Form/CaptchaButton.h"
#include "LoginView/Form/ServiceKey.h"
#include "UIHelpper/Input/TextInputField.h"
#include "UIHelpper/Pages/PhoneCategoryViewController.h"

// What the two older full-screen pages share, which know accounts by their e-mail address.
class RIVOAccountPage : public PhoneCategoryViewController
{
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("a base")
    OWNS(TextInputField, passwordTextField)
    SHOWS(RIVOAccountPage, bool, isBusy)                // the spinner turns, the button is dead
public:
    bool shouldAutorotate() const override { return false; }
    void viewDidLoad() override;
    Q_INVOKABLE void resignAll() { TextInputField::endEditing(); }
protected:
    explicit RIVOAccountPage(const QString &title);
    struct Check { bool fails; const char *message; };
    bool passes(std::initializer_list<Check> checks);   // tells of the first that fails
    Check passwordLength() const;
    // Waits for the key, then sends what `build` makes of the encrypted password.
    void submit(const QString &label, const QString &account, std::function<OperationPtr(const QString &password)> build);
    virtual void refused() {}
    ServiceKey m_key;
private:
    void giveFormBack();
    Ask<JsonData> m_request;
};

class RIVOLoginViewController : public RIVOAccountPage
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(TextInputField, usernameTextField)
public:
    RIVOLoginViewController();
    Q_INVOKABLE void doLogin();
    Q_INVOKABLE void toRegister();
    Q_INVOKABLE void toFindPwd();
};

class RIVORegisterViewController : public RIVOAccountPage
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(TextInputField, emailTextField)
    OWNS(TextInputField, nickNameTextField)
    OWNS(TextInputField, captchaTextField)
    OWNS(CaptchaButton, captchaButton)
public:
    RIVORegisterViewController();
    void viewDidLoad() override;
    Q_INVOKABLE void reg();
private:
    void refused() override;
};
