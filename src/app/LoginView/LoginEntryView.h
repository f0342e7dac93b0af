#pragma once
#include "LoginView/Form/ServiceKey.h"
#include "LoginView/LoginBaseView.h"
#include "LoginView/SocialSignIn.h"

// The first panel: the ways to sign in, or a card that offers the saved account.
class LoginEntryView : public LoginBaseView
{
    Q_OBJECT
    QML_ELEMENT
public:
    enum Card { MainCard, KeyChainCard, Changing };
    Q_ENUM(Card)
private:
    SHOWS(LoginEntryView, Card, card)
    SHOWS(LoginEntryView, QString, keyChainLoginButton)
    SHOWS(LoginEntryView, QString, keyChainReturnButton)
    SHOWS(LoginEntryView, bool, hasSocialButtons)
public:
    explicit LoginEntryView(LoginViewClickDelegate *delegate = nullptr);
    void click(int tag) override;
    Q_INVOKABLE void keyChainLogin();
    Q_INVOKABLE void keyChainReturn();
    void showKeyChainView();                            // changes to the main card unless the other is still wanted
    void ssoOutButtonPressed();                         // signs out of Weibo

private:
    void loginAction();
    SocialKit::Reply replyOf(SocialKit::Platform platform);
    void qqButtonPressed();
    void weixinButtonPress();
    void weiboButtonPressed();

    QVariantMap keyChainDic;
    bool isShowKeyChainView = false;
    bool qqPress = true;
    Ask<UserLoginConn> userLoginOperation;
    ServiceKey m_key;
    SocialSignIn m_social;
};
