#pragma once
#include "WebPages/Bridge/BridgeArguments.h"
#include "WebPages/Bridge/WebViewDelegate.h"

class BaseViewController;

// What both hosts of the bridge do alike: the functions they share, and where links lead.
class BridgeHost : public WebViewInterface
{
public:
    explicit BridgeHost(WebView *webView) : webViewDelegate(webView, this), m_webView(webView) {}
    WebView *webView() const { return m_webView; }
    WebViewDelegate webViewDelegate;

    bool webViewShouldStartLoadWithURL(const QString &url) override;
    virtual void showInAppAppStoreWithUrl(const QString &url) = 0;

    static QVariantMap getDeviceInfo();
    static QString getJsonWithDic(const QVariantMap &dic);      // empty for an empty one

protected:
    // None: it isn't one of the shared functions.
    std::optional<QVariant> processSharedFunction(const QString &name, const QVariantList &args);
    void getIap(const QVariantMap &wanted);
    static bool hasTicketObject();                      // in the user's record, even an empty one
    void answerWithUserInfo(const PageCallback &callback);      // a stranger's page hears of nobody
    void answerWithNobody(const PageCallback &callback);
    PageCallback m_userFunction;                        // what a page named last for the user; it hears of each sign-in and sign-out

private:
    void jumpOtherApp(const QVariantMap &app);
    WebView *const m_webView;
};
