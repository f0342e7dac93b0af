#include "LoginView/LoginViewController.h"
#include "LoginView/LoginEntryView.h"
#include "LoginView/WQLoginView.h"
#include "LoginView/WQRegistView.h"
#include "LoginView/WebSignOn/SSOLoginWebView.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "UIHelpper/Ways.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include <QRectF>

static constexpr double loginFallDuration = 0.25;

LoginViewController::LoginViewController()
{
    NotificationCenter::observe(this, keyboardWillShowNotification, [this](const Notification &notice) {
        keyboardHeight = notice.userInfo[keyboardFrameKey].toRectF().height();
    });
    NotificationCenter::observe(this, keyboardWillHideNotification, [this](const Notification &) { keyboardHeight = 0; });
    addNewView(new LoginEntryView(this));
}

void LoginViewController::show()
{
    TextInputField::endEditing();
    KeyWindow::shared().addSubview(this);
    if (BaseViewController::pageViewHook)
        BaseViewController::pageViewHook(this, QStringLiteral("viewDidAppear:"));
}

void LoginViewController::removeFromSuperview()
{
    isLeaving = true;
    m_rotateLock.reset();
    KeyWindow::shared().removeSubview(this);
}

void LoginViewController::controlEvent(int event)
{
    if (isLeaving)
        return;
    switch (event) {
    case Account:
        TextInputField::endEditing();
        addNewView(new WQLoginView(this));
        break;
    case QQ:
    case Weibo: {
        auto *panel = new SSOLoginWebView(this);
        panel->typeString = event == QQ ? "QQ" : "sina";
        panel->setRedirectUrl(ZoderiJsonHttpOperation::buildPath(event == QQ ? "user/QQ3rd" : "user/Weibo3rd"));
        addNewView(panel);
        break;
    }
    case Register:
        TextInputField::endEditing();
        addNewView(new WQRegistView(this));
        break;
    case Close:
        TextInputField::endEditing();
        dismissViewController();
        SourceStatisticsConn::sharedInstance().setFromPageSourceWithDic(OrvoStatisticsConn::getFromPage());
        OrvoStatisticsConn::postPageViewBackStatisticsWithNumber(QStringLiteral("20"));
        break;
    case ForgotPassword:
        openForgottenPassword();
        break;
    case BackFromError:
        removeErrorView();
        if (auto *entry = qobject_cast<LoginEntryView *>(currectView.value()))
            entry->showKeyChainView();
        else if (TextInputField *field = TextInputField::lastResponder(); field && field->parent() == currectView.value())
            DelayedCalls::after(0.3, field, [field] {   // to be corrected; a second Return would only send it again
                if (!TextInputField::firstResponder())
                    field->becomeFirstResponder();
            });
        break;
    }
}

void LoginViewController::loginError(const QString &message)
{
    if (isLeaving)
        return;
    removeErrorView();
    TextInputField::endEditing();
    auto *panel = new LoginErrorView(this);
    panel->setParent(this);
    panel->setErrorString(message);
    loginErrorView = panel;
    if (currectView)
        currectView->isHidden = true;
}

void LoginViewController::removeErrorView()
{
    KeyWindow::shared().panelChanged();
    replaceView(loginErrorView, static_cast<LoginErrorView *>(nullptr));
    if (currectView)
        currectView->isHidden = false;
}

void LoginViewController::goBack() { controlEvent(loginErrorView ? BackFromError : Close); }

void LoginViewController::touchesEnded() { TextInputField::endEditing(); }

void LoginViewController::addNewView(LoginBaseView *panel)
{
    removeErrorView();
    removeOldview(currectView);
    currectView = panel;
    if (!panel)
        return;
    panel->setParent(this);
    m_panels.append(panel);
}

void LoginViewController::removeOldview(LoginBaseView *panel)
{
    if (!panel)
        return;
    panel->loginViewClickDelegate = nullptr;            // a second tap on its way down opens nothing
    panel->isLeaving = true;
    DelayedCalls::after(loginFallDuration, this, [this, panel] {
        m_panels.remove(panel);
        panel->deleteLater();
    });
}

void LoginViewController::dismissViewController()
{
    isLeaving = true;
    playersHold.reset();
    if (currectView)
        currectView->isLeaving = true;
    DelayedCalls::after(loginFallDuration, this, [this] { removeFromSuperview(); });
}

BaseViewController *LoginViewController::topViewControllerFor(BaseViewController *controller)
{
    while (controller && controller->presentedViewController())
        controller = controller->presentedViewController();
    return controller;
}

void LoginViewController::openForgottenPassword()
{
    TextInputField::endEditing();
    removeFromSuperview();
    KeyWindow::shared().clearForNewPage();              // the page would open under a sheet
    const auto *pages = qobject_cast<ModalStack *>(KeyWindow::shared().get_rootViewController());
    if (BaseViewController *top = topViewControllerFor(pages ? pages->rootViewController() : nullptr)) {
        BaseViewController *page = Ways::makeWebPage(ZoderiJsonHttpOperation::buildPath("user/findpwd"), "忘记密码", {});
        top->presentViewController(new PhoneNavigationViewController(page));
    }
}
