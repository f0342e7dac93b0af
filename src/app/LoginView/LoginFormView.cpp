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
    getMobileCodeOperation.start(UserRegistrationConn::getMobileCodeOperation(
        this, {{"mobile", number}, {"type", type}, {"captcha", checkCodeTextField->get_text()}}));
    setSMSButton(false);
    countdown->start();
    return true;
}

void LoginFormView::codeArrived(const QVariant &object, const Error &error)
{
    const auto reply = error ? nullptr : record<JsonData>(object);
    if (reply && integer(reply->err_code) == 200)
        return;
    showErrorMsg(reply ? refusalMessage(object) : networkBusyMessage);
    countdown->stop();
    if (!reply)
        return;
    if (integer(reply->err_code) == CaptchaWanted)
        isNeedCheckCode = true;
    checkButtonClick();
}
