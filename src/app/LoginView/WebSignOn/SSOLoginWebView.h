#pragma once
#include "LoginView/LoginBaseView.h"
#include "LoginView/WebSignOn/WebSignOn.h"
#include "WebPages/Engine/WebView.h"

// A panel of the sign-in page with the service's web page for an account of QQ or Weibo.
class SSOLoginWebView : public LoginBaseView, public UIWebViewDelegate
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(WebView, webivew)
    SHOWS(SSOLoginWebView, bool, isIndicatorTurning)
public:
    explicit SSOLoginWebView(LoginViewClickDelegate *delegate = nullptr);
    QString typeString;                                 // "QQ" or "sina"
    void setRedirectUrl(const QString &url) { webivew->loadRequest(url); }

    bool webViewShouldStartLoadWithRequest(const QString &url) override;
    void webViewDidStartLoad() override;
    void webViewDidFinishLoad() override;
    void webViewDidFailLoad() override;
private:
    WebSignOn m_signOn;
};
