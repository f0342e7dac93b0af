#include "LoginView/WQLoginView.h"
#include "LoginView/Form/PhoneNumber.h"
#include "ServiceApi/ModuleConfig.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/UserDefaults.h"

WQLoginView::WQLoginView(LoginViewClickDelegate *delegate) : LoginFormView(delegate)
{
    showMode();
    if (!flag(UserDefaults::value("needHiddenUserName")))
        usernameTextField->text = text(UserDefaults::value("RIVO_UserAccount"));
    UserDefaults::remove("needHiddenUserName");
    UserDefaults::synchronize();
    setViewWithCheckCode(flag(UserInfoAccesser::getUserSignConfig()->isLoginCaptcha));
    if (isNeedCheckCode)
        loadCaptchaSoon();

    connect(usernameTextField, &TextInputField::edited, this, [this] {
        if (isSMSLogin)
            setSMSButton(!usernameTextField->get_text().isEmpty());
    });
    for (TextInputField *field : {usernameTextField, passwordTextField, checkCodeTextField}) {
        connect(field, &TextInputField::edited, this, [this] { reg(false); });
        connect(field, &TextInputField::returnPressed, this, [=, this] { textFieldShouldReturn(field); });
    }
    (usernameTextField->get_text().isEmpty() ? usernameTextField : passwordTextField)->becomeFirstResponder();
}

void WQLoginView::setViewWithCheckCode(bool isNeeded)
{
    isNeedCheckCode = isNeeded;
    if (isNeeded)
        checkButtonClick();
}

void WQLoginView::showMode()
{
    usernameTextField->placeholder = isSMSLogin ? "输入手机号码" : "手机号码或邮箱";
    usernameTextField->keyboardType = isSMSLogin ? TextInputField::Numbers : TextInputField::Latin;
    setGroupsPhoneNumber(usernameTextField, isSMSLogin);
    passwordTextField->text = QString();
    passwordTextField->placeholder = isSMSLogin ? "校验码" : "密码";
    passwordTextField->keyboardType = isSMSLogin ? TextInputField::Numbers : TextInputField::Latin;
    passwordTextField->secureTextEntry = !isSMSLogin;
}

void WQLoginView::changeView(bool isSMS)
{
    TextInputField::commit();
    const bool wasEditing = usernameTextField->isEditing || passwordTextField->isEditing || checkCodeTextField->isEditing;
    emit flip(isSMS);
    KeyWindow::shared().panelChanged();
    if (isSMS)
        isSendSMS = countdown->get_isCountDown();       // the code that is on its way can still be typed
    isSMSLogin = isSMS;
    const auto config = UserInfoAccesser::getUserSignConfig();
    setViewWithCheckCode(flag(isSMS ? config->isMobileLoginCaptcha : config->isLoginCaptcha));
    (isSMS ? passwordLoginString : SMSLoginString) = usernameTextField->get_text();
    usernameTextField->text = isSMS ? SMSLoginString : passwordLoginString;
    showMode();
    if (isSMS)
        setSMSButton(!SMSLoginString.isEmpty());
    reg(false);
    if (wasEditing)
        usernameTextField->becomeFirstResponder();
}

QString WQLoginView::isCheckedLoginInput() const
{
    if (isCaptchaMissing())
        return "请输入验证码";
    if (passwordTextField->get_text().isEmpty())
        return isSMSLogin ? "请输入校验码" : "请输入密码";
    return withoutSpaces(usernameTextField->text).isEmpty() ? "请输入邮箱" : "";
}

void WQLoginView::reg(bool submit)
{
    const QString missing = isCheckedLoginInput();
    isLoginButtonEnabled = missing.isEmpty();
    if (submit)
        missing.isEmpty() ? loginAction() : showErrorMsg(missing);
}

void WQLoginView::textFieldShouldReturn(TextInputField *field)
{
    TextInputField *next = nullptr;
    if (field == usernameTextField)
        next = isSMSLogin && isNeedCheckCode ? checkCodeTextField : passwordTextField;
    else if (field == passwordTextField && !isSMSLogin && isNeedCheckCode)
        next = checkCodeTextField;
    else if (field == checkCodeTextField && isSMSLogin)
        next = passwordTextField;

    const bool isRowHidden = next == passwordTextField && isSMSLogin && !isSendSMS;
    if (next && !isRowHidden)
        next->becomeFirstResponder();
    else
        field->resignFirstResponder();
    if (!next)
        reg(true);
}

void WQLoginView::loginButtonClick()
{
    TextInputField::endEditing();
    reg(true);
}

void WQLoginView::loginAction()
{
    if (isBusy)
        return;
    const bool isSMS = isSMSLogin;
    const QString account = withoutSpaces(usernameTextField->text), secret = passwordTextField->text, captcha = checkCodeTextField->text;
    const auto send = [=, this] {
        QVariantMap params = isSMS ? QVariantMap{{"mobile", account}, {"code", secret}}
                                   : QVariantMap{{"username", account}, {"password", ServiceKey::encrypt(secret)}};
        params["captcha"] = captcha;
        userLoginOperation.ask(UserLoginConn::buildOperation(params, isSMS), [=, this](const auto &reply) {
            finishSignIn(isSMS ? SignInPath::SMSCode : SignInPath::Password, reply->dataRecord(), account, secret);
        }, [this](const NoAnswer &why) { loginRefused(why); });
    };
    isBusy = true;
    if (isSMS)
        send();
    else
        m_key.whenReady(send, [this] { showErrorMsg(networkBusyMessage); });
}

void WQLoginView::getcheckCodeClick()
{
    TextInputField::commit();
    if (!requestCode(withoutSpaces(usernameTextField->text), "login"))
        return;
    isSendSMS = true;
    passwordTextField->becomeFirstResponder();
}

void WQLoginView::loginRefused(const NoAnswer &why)
{
    refused(why);
    if (why.code() == WrongAccount)
        UserInfoAccesser::deleteAccountInKeyChain();
    if (why.code() == WrongCode)
        passwordTextField->text = QString();
    reg(false);
}
