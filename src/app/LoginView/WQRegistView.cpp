#include "LoginView/WQRegistView.h"
#include "BaseKit/Regex.h"
#include "LoginView/Form/PhoneNumber.h"
#include "ServiceApi/ModuleConfig.h"
#include "ServiceApi/UserInfoAccesser.h"

WQRegistView::WQRegistView(LoginViewClickDelegate *delegate) : LoginFormView(delegate)
{
    phoneTextField->placeholder = "输入手机号码";
    phoneTextField->keyboardType = TextInputField::Numbers;
    setGroupsPhoneNumber(phoneTextField, true);
    SMSTextField->placeholder = "校验码";
    SMSTextField->keyboardType = TextInputField::Numbers;
    SMSTextField->maximumLength = 6;
    passwordTextField->placeholder = "6-20 位数字、字母、下划线";
    passwordTextField->keyboardType = TextInputField::Latin;
    passwordTextField->maximumLength = 20;
    isNeedCheckCode = flag(UserInfoAccesser::getUserSignConfig()->isRegisterCaptcha);
    if (isNeedCheckCode)
        loadCaptchaSoon();

    connect(phoneTextField, &TextInputField::edited, this, [this] { setSMSButton(!phoneTextField->get_text().isEmpty()); });
    connect(passwordTextField, &TextInputField::edited, this, [this] {
        isSetPasswordButtonEnabled = passwordTextField->get_text().size() >= 6;
        hasClearPasswordButton = !passwordTextField->get_text().isEmpty();
    });
    for (TextInputField *field : {phoneTextField, checkCodeTextField, SMSTextField})
        connect(field, &TextInputField::edited, this, [this] { reg(false); });

    const auto onReturn = [this](TextInputField *field, Call call) { connect(field, &TextInputField::returnPressed, this, call); };
    onReturn(phoneTextField, [this] { (isNeedCheckCode ? checkCodeTextField : SMSTextField)->becomeFirstResponder(); });
    onReturn(checkCodeTextField, [this] { SMSTextField->becomeFirstResponder(); });
    onReturn(SMSTextField, [this] { registButtonClick(); });
    onReturn(passwordTextField, [this] {
        TextInputField::endEditing();
        setPasswordClick();
    });
    phoneTextField->becomeFirstResponder();
}

void WQRegistView::getSMSButtonClick()
{
    TextInputField::commit();
    if (requestCode(withoutSpaces(phoneTextField->text), "reg"))
        SMSTextField->becomeFirstResponder();
}

void WQRegistView::pressAgreeButton()
{
    agreeProtocol = !agreeProtocol;
    reg(false);
}

QString WQRegistView::isCheckedRegInput() const
{
    const QString number = withoutSpaces(phoneTextField->text);
    if (number.isEmpty())
        return "请输入手机号";
    if (!isTelephone(number))
        return "请输入正确手机号码";
    if (SMSTextField->get_text().isEmpty())
        return "请输入手机校验码";
    return isCaptchaMissing() ? "请输入验证码" : "";
}

void WQRegistView::reg(bool submit)
{
    const QString missing = isCheckedRegInput();
    isRegistButtonEnabled = missing.isEmpty() && agreeProtocol;
    if (submit && isRegistButtonEnabled)
        getVerifysmsContent();
    else if (submit && !missing.isEmpty())
        showErrorMsg(missing);
}

void WQRegistView::registButtonClick()
{
    TextInputField::endEditing();
    reg(true);
}

void WQRegistView::getVerifysmsContent()
{
    if (isBusy)
        return;
    isBusy = true;
    m_sentNumber = withoutSpaces(phoneTextField->text);
    const QVariantMap params{{"mobile", m_sentNumber}, {"code", SMSTextField->get_text()}};
    getVerifysmsOperation.ask(UserVerifysmsConn::getVerifysmsOperation(params),
                              [this](const auto &reply) { codeChecked(reply->dataRecord()); }, [this](const NoAnswer &why) {
        if (why.code() == WrongCode || why.code() == ExpiredCode)
            SMSTextField->edit({});
        refused(why);
    });
}

void WQRegistView::codeChecked(const std::shared_ptr<VerifysmsData> &proof)
{
    isBusy = false;
    content = proof ? text(proof->content) : QString();
    isPasswordStep = true;
    clearPasswordClick();
    if (!isHidden && !isLeaving)
        passwordTextField->becomeFirstResponder();
}

void WQRegistView::setPasswordClick()
{
    TextInputField::commit();
    if (isPassword(passwordTextField->text))
        regAction();
    else
        showErrorMsg("密码设置有误:密码为 6-20 位数字、字母、下划线");
}

void WQRegistView::regAction()
{
    if (isBusy)
        return;
    isBusy = true;
    m_key.whenReady([this, password = passwordTextField->get_text()] {
        const QVariantMap params{{"mobile", m_sentNumber}, {"password", ServiceKey::encrypt(password)}, {"content", content}};
        userRegConnOperation.ask(UserRegistrationConn::buildOperation(params), [this, password](const auto &reply) {
            finishSignIn(SignInPath::Registration, reply->dataRecord(), m_sentNumber, password);
        }, [this](const NoAnswer &why) {
            showErrorMsg(refusalMessage(why));
            if (why.refusal && isNeedCheckCode)
                checkButtonClick();
        });
    }, [this] { showErrorMsg(networkBusyMessage); });
}
