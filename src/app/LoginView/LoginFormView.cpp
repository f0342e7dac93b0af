#include "LoginView/LoginFormView.h"
#include "BaseKit/Regex.h"
#include "ServiceApi/Account.h"

LoginFormView::LoginFormView(LoginViewClickDelegate *delegate) : LoginBaseView(delegate)
{
    checkCodeTextField->placeholder = "图片验证码";
    checkCodeTextField->keyboardType = TextInputField::Latin;
    connect(getcheckCodeButton, &CaptchaButton::outdated, this, [this] {
        checkCodeTextField->text = QString();
        reg(false);
    });
    connect(countdown, &CodeCountdown::ended, this, [this] { setSMSButton(true); });
}

void LoginFormView::loadCaptchaSoon()
{
    getcheckCodeButton->hasIndicator = true;
    DelayedCalls::after(0.5, this, "checkButtonClick", [this] { checkButtonClick(); });
}

void LoginFormView::setSMSButton(bool enabled)
{
    if (!countdown->isCountDown)
        isSMSButtonEnabled = enabled;
}

bool LoginFormView::requestCode(const QString &number, const QString &type)
{
    const QString problem = number.isEmpty() ? "请输入手机号码"
        : !isTelephone(number)               ? "请输入正确手机号码"
        : isCaptchaMissing()                 ? "请输入验证码"
                                             : "";
    if (!problem.isEmpty()) {
        showErrorMsg(problem);
        return false;
    }
    const QVariantMap params{{"mobile", number}, {"type", type}, {"captcha", checkCodeTextField->get_text()}};
    getMobileCodeOperation.ask(UserRegistrationConn::getMobileCodeOperation(params), {}, [this](const NoAnswer &why) {
        countdown->stop();
        refused(why);
    });
    setSMSButton(false);
    countdown->start();
    return true;
}

void LoginFormView::refused(const NoAnswer &why)
{
    showErrorMsg(refusalMessage(why));
    if (why.code() == CaptchaWanted)
        isNeedCheckCode = true;
    if (!why.refusal || !isNeedCheckCode)
        return;
    checkButtonClick();
    if (!isLeaving)
        checkCodeTextField->becomeFirstResponder();     // back to it once the message is closed
}
