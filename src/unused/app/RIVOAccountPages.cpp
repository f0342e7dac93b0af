/*
 * Signs users in or registers them with an e-mail address and a password. Each form checks its
 * fields and hands submit a function that builds its request; submit waits for the key, encrypts
 * the password, sends the request, and then either closes the page or shows an alert. isBusy holds
 * from the tap to the answer, so that a page has one request under way at a time.
 */
#include "unused/app/RIVOAccountPages.h"
#include "MainView/SubPage.h"
#include "NetworkModel/NetworkConfig.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/SignIn.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "UIHelpper/Ways.h"
#include "platform/UserDefaults.h"

static void tellOfAccount(const QString &message) { (new AlertView({}, message, "确定"))->show(); }

RIVOAccountPage::RIVOAccountPage(const QString &title)
{
    setNavigationBarTitle(title);
    passwordTextField->placeholder = "密码";
    passwordTextField->secureTextEntry = true;
    passwordTextField->keyboardType = TextInputField::Latin;
}

void RIVOAccountPage::viewDidLoad() { SubPage::viewDidLoad(this, navigationBar->titleLabel); }

// The conditions are worked out when the caller builds the list, before any is looked at, so none
// may rely on an earlier one having passed. Their order only decides which message is shown.
bool RIVOAccountPage::passes(std::initializer_list<Check> checks)
{
    const auto failed = std::ranges::find_if(checks, &Check::fails);
    if (failed != checks.end())
        tellOfAccount(failed->message);
    return failed == checks.end();
}

RIVOAccountPage::Check RIVOAccountPage::passwordLength() const
{
    // Both ends are allowed: 6 and 16 pass, 5 and 17 fail. QString counts UTF-16 code units, so a
    // character outside the basic plane counts as two.
    const qsizetype length = passwordTextField->get_text().size();
    return {length < 6 || length > 16, "密码长度为6-16位"};
}

void RIVOAccountPage::submit(const QString &label, const QString &account, std::function<OperationPtr(const QString &)> build)
{
    if (isBusy)
        return;
    resignAll();
    isBusy = true;
    showWithLabel(label);
    // The password is copied now, so typing while the key is awaited doesn't change what is sent.
    m_key.whenReady([=, this, password = passwordTextField->get_text()] {
        m_request.ask(build(ServiceKey::encrypt(password)), [=, this](const auto &reply) {
            // Each way out has to do this, or isBusy would stay true and submit would ignore
            // further taps.
            giveFormBack();
            // A reply that doesn't complete the sign-in is handled like a refusal, with an alert
            // and refused().
            if (completeSignIn(SignInPath::OlderPages, record<UserInfoData>(reply->data), account))
                return dismissViewController();
            tellOfAccount(signInFailedMessage);
            refused();
        }, [this](const NoAnswer &why) {
            giveFormBack();
            tellOfAccount(refusalMessage(why));
            // Other failures leave the form alone, so the same captcha can be sent again.
            if (why.refusal)
                refused();
        });
    }, [this] {
        giveFormBack();
        tellOfAccount(networkBusyMessage);
    });
}

void RIVOAccountPage::giveFormBack()
{
    isBusy = false;
    hideHUD();
}

RIVOLoginViewController::RIVOLoginViewController() : RIVOAccountPage("登录")
{
    usernameTextField->placeholder = "邮箱";
    usernameTextField->text = text(UserDefaults::value("RIVO_UserAccount"));
}

void RIVOLoginViewController::doLogin()
{
    TextInputField::commit();
    const QString account = usernameTextField->text;
    // The test for an empty password stands before the one for its length, which would fail as
    // well and show the less fitting message.
    if (!passes({{account.isEmpty(), "请输入邮箱"}, {passwordTextField->get_text().isEmpty(), "请输入密码"}, passwordLength()}))
        return;
    submit("登录中", account, [this, account](const QString &password) {
        return UserLoginConn::buildOperation({{"username", account}, {"password", password}}, false);
    });
}

void RIVOLoginViewController::toRegister()
{
    if (PhoneNavigationViewController *stack = navigationController())
        stack->pushViewController(new RIVORegisterViewController);
}

void RIVOLoginViewController::toFindPwd()
{
    presentViewController(
        new PhoneNavigationViewController(Ways::makeWebPage(ZoderiJsonHttpOperation::buildPath("user/findpwd"), "忘记密码", {})));
}

RIVORegisterViewController::RIVORegisterViewController() : RIVOAccountPage("注册")
{
    emailTextField->placeholder = "邮箱";
    nickNameTextField->placeholder = "昵称";
    captchaTextField->placeholder = "验证码";
    captchaTextField->keyboardType = TextInputField::Latin;
    captchaButton->hasIndicator = true;
    captchaButton->baseUrl = text(NetworkConfig::sharedConfig()->baseUrl);
    // The return key leads from the address to the password, the nickname and the captcha, and
    // from there submits the form.
    connect(emailTextField, &TextInputField::returnPressed, passwordTextField, &TextInputField::becomeFirstResponder);
    connect(passwordTextField, &TextInputField::returnPressed, nickNameTextField, &TextInputField::becomeFirstResponder);
    connect(nickNameTextField, &TextInputField::returnPressed, captchaTextField, &TextInputField::becomeFirstResponder);
    connect(captchaTextField, &TextInputField::returnPressed, this, &RIVORegisterViewController::reg);
}

void RIVORegisterViewController::viewDidLoad()
{
    RIVOAccountPage::viewDidLoad();
    DelayedCalls::after(0.5, this, "refreshCAPTCHA", [this] { captchaButton->load(); });
}

void RIVORegisterViewController::reg()
{
    resignAll();
    const QString email = emailTextField->text, nickname = nickNameTextField->text, captcha = captchaTextField->text;
    if (!passes({{email.isEmpty(), "请输入邮箱"},
                 {passwordTextField->get_text().isEmpty(), "请输入密码"},
                 {nickname.isEmpty(), "请输入昵称"},
                 {captcha.isEmpty(), "请填写验证码"},
                 passwordLength(),
                 {nickname.size() < 4 || nickname.size() > 20, "昵称长度为4-20位字符"}}))
        return;
    // The texts are captured by value because the request is built only when the key has come. The
    // form has a single password field, so the same encrypted text serves as its confirmation.
    submit({}, email, [=, this](const QString &password) {
        return UserRegistrationConn::buildOperation({{"username", email}, {"password", password}, {"passwordConfirm", password},
                                                     {"nickname", nickname}, {"captcha", captcha}});
    });
}

// The typed code belongs to the old picture, so it is cleared when a new one is loaded.
void RIVORegisterViewController::refused()
{
    captchaTextField->text = QString();
    captchaButton->load();
}
