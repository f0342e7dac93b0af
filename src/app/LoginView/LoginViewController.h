#pragma once
#include "LoginView/LoginErrorView.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "UIHelpper/Views/ViewList.h"

class BaseViewController;

// The sign-in page: one panel at a time over the dimmed window. It is a view of the window, so no page below disappears.
class LoginViewController : public QObject, public LoginViewClickDelegate
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(LoginViewController, LoginBaseView *, currectView)
    SHOWS(LoginViewController, LoginErrorView *, loginErrorView)
    SHOWS(LoginViewController, bool, isLeaving)
    SHOWS(LoginViewController, double, keyboardHeight)
    Q_PROPERTY(QAbstractItemModel *panels READ panels CONSTANT)        // the current one and those that still fall
public:
    LoginViewController();
    QAbstractItemModel *panels() { return &m_panels; }
    void show();                                        // the window owns it from now on
    void removeFromSuperview();                         // at once

    void controlEvent(int event) override;
    void loginError(const QString &message) override;
    Q_INVOKABLE void goBack();                          // closes the error panel, or else the page
    Q_INVOKABLE void makeWay() { controlEvent(Close); }
    Q_INVOKABLE void touchesEnded();
    void addNewView(LoginBaseView *panel);
    static BaseViewController *topViewControllerFor(BaseViewController *controller);
    Holds::Hold playersHold;                            // none: what plays below plays on

private:
    void removeOldview(LoginBaseView *panel);
    void dismissViewController();
    void removeErrorView();
    void openForgottenPassword();
    ViewList m_panels{this};
    Holds::Hold m_rotateLock = OrvoPlayerUtils::turning().hold(Holds::PageOver);
};
