#pragma once
#include "WebPages/Bridge/WebViewInterface.h"
#include "WebPages/Engine/WebView.h"

// Who is to be answered: a document, and the function that it named.
struct PageCallback
{
    WebDocument document;
    QString name;                                       // none: it named none
};

// The bridge between a web view and its host. A page calls the host by opening
//     js2ios://{"functionname": NAME, "args": [...], "success": FUNCTION, "error": FUNCTION}
// percent-encoded, and gets the answer as the argument of one of the two functions.
class WebViewDelegate : public UIWebViewDelegate
{
public:
    WebViewDelegate(WebView *webView, WebViewInterface *webInterface);     // the host keeps both

    void loadPage(const QString &url) { webView->loadRequest(url); }
    bool processURL(const QString &url);                // whether to load it
    void callFunction(const QString &name, const QVariantList &args, const QString &onSuccess, const QString &onError);
    void callSuccessCallback(const PageCallback &callback, const QVariant &retValue, const QString &function);
    void callErrorCallback(const PageCallback &callback, const QString &message);
    static void createError(Error *error, const QString &message);
    static void createError(Error *error, int code, const QString &message);

    // For a host that answers by itself, now or later: the calling document with the last "success" that it gave.
    PageCallback successCallback() const;

    bool webViewShouldStartLoadWithRequest(const QString &url) override { return processURL(url); }
    void webViewDidStartLoad() override;
    void webViewDidFinishLoad() override;
    void webViewDidFailLoad() override;

private:
    WebView *const webView;
    const Weak<WebViewInterface> webInterface;
    PageCallback m_lastNamed;
};
