#pragma once
#include "NetworkModel/Ask.h"
#include "UIHelpper/Pages/BaseViewController.h"
#include "WebPages/Bridge/BridgeHost.h"

class UserInfoConn;

// A page of the web as a page of the application, under the title of its document, and until that is there the given one.
// An opener that has given it a close button before it shows decides by that button how it goes.
class WebViewController : public BaseViewController, public BridgeHost
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(WebView *webView READ webView CONSTANT)
public:
    explicit WebViewController(const QString &url = {}, const QString &title = {}, const QString &picUrl = {});
    static void fillWays();                             // those to a web page
    static void changeUserAgent();                      // of all web views; the engine isn't started for it

    const QString url;                                  // the first one
    int shareStyle = 1;                                 // 2 once the page has said what to share
    QString shareTitle, shareUrl, sharePicUrl;

    void shareButtonAction();
    void popSelf();                                     // a step back in the page, or out of it
    void closeWebView();

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    bool shouldAutorotate() const override { return false; }

    QVariant processFunctionFromJS(const QString &name, const QVariantList &args, Error *error) override;
    void showInAppAppStoreWithUrl(const QString &url) override;
    void webViewDidStartLoad() override { showTitle(); }
    void webViewDidFinishLoad() override;
    void webViewDidFailLoad() override { showTitle(); }

private:
    void setNavigationBar();
    void showTitle() { setNavigationBarTitle(m_title); }
    bool isOnATab() const;
    void login();
    void startUserInfoConnOperation();
    QString m_title;
    bool m_isClosedByOpener = false;
    Ask<UserInfoConn> m_userInfoConnOperation;
};
