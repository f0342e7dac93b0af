#pragma once
#include "LoginView/Form/ServiceKey.h"
#include "ServiceApi/SignIn.h"
#include "UIHelpper/Views/Shows.h"
#include "platform/Weak.h"
#include <QtQml/qqmlregistration.h>

class LoginViewClickDelegate : public Delegate
{
public:
    enum Event { Account = 0, QQ = 1, WeChat = 2, Weibo = 3, Close = 4, Register = 5, ForgotPassword = 101, BackFromError = 201 };
    virtual void controlEvent(int event) = 0;
    virtual void loginError(const QString &message) = 0;
};

// A panel of the sign-in page. Its looks say how large it is (implicitWidth, implicitHeight); the page moves it.
class LoginBaseView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(LoginBaseView, bool, isLeaving)               // it falls out of the screen
    SHOWS(LoginBaseView, bool, isHidden)                // behind the error panel
    SHOWS(LoginBaseView, bool, isBusy)                  // signing in or registering, or a code is checked, until it has worked or an error is told
public:
    explicit LoginBaseView(LoginViewClickDelegate *delegate = nullptr) : loginViewClickDelegate(delegate) {}
    Weak<LoginViewClickDelegate> loginViewClickDelegate;
    void showErrorMsg(const QString &message);          // in the next turn
    Q_INVOKABLE virtual void click(int tag);            // closing and the forgotten password go to the page
protected:
    enum Refusal { WrongAccount = 10002, CaptchaWanted = 10012, WrongCode = 10013, ExpiredCode = 10014 };
    void sendEvent(int event);
    // After the service's yes: completes the sign-in and closes the page, or says that it has failed after all.
    void finishSignIn(SignInPath path, const std::shared_ptr<UserInfoData> &user, const QString &account = {},
                      const QString &password = {});
};
