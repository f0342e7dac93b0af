#pragma once
#include "LoginView/WebSignOn/WebSignOn.h"
#include "unused/app/RedirectViewController.h"

// The service's web page for an account of QQ or Weibo, as a page of its own. It is dismissed however the sign-in ends.
class SSOLoginWebViewController : public RedirectViewController
{
    Q_OBJECT
public:
    SSOLoginWebViewController();
    QString typeString;
    std::function<void()> block;                        // only kept
    void getBlock(std::function<void()> callback) { block = std::move(callback); }
    static QString errorString(int code);
    void backButtonClick();

    void viewDidLoad() override;
    bool shouldAutorotate() const override { return false; }
    bool webViewShouldStartLoadWithRequest(const QString &url) override;
private:
    void dismiss(const QString &message);
    BaseViewController *hudPage();
    WebSignOn m_signOn;
};
