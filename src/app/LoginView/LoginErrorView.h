#pragma once
#include "LoginView/LoginBaseView.h"

class LoginErrorView : public LoginBaseView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(LoginErrorView, QString, errorLable)
public:
    using LoginBaseView::LoginBaseView;
    void setErrorString(const QString &message) { errorLable = message; }
    void click(int tag) override
    {
        if (tag == LoginViewClickDelegate::BackFromError)
            sendEvent(tag);
    }
};
