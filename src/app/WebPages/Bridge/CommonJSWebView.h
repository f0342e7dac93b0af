#pragma once
#include "WebPages/Bridge/BridgeHost.h"

// Whoever embeds a CommonJSWebView.
class CommonJSWebViewDelegatge : public Delegate
{
public:
    // A function that the view doesn't know, and "getIap". The answer for the page; an invalid one is none.
    // BridgeArguments.h reads name and arguments. `error` may be null.
    virtual QVariant processJSFromMethod(const QString & /*name*/, const QVariantList & /*args*/, Error * /*error*/) { return {}; }
    virtual void webViewDidStartLoad() {}
    virtual void webViewDidFinishLoad() {}
    virtual void webViewDidFailLoad() {}
};

// A web view with the bridge built in, for pages inside other views.
class CommonJSWebView : public WebView, public BridgeHost
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit CommonJSWebView(QObject *parent = nullptr);
    Weak<CommonJSWebViewDelegatge> commonJSWebViewDelegate;
    int loginPageOrientation = 0;                       // 1: signing in doesn't turn a player to portrait first
    void removeFromSuperview() { delegate = nullptr; }  // the page calls nobody any more

    QVariant processFunctionFromJS(const QString &name, const QVariantList &args, Error *error) override;
    void showInAppAppStoreWithUrl(const QString &url) override;
    void webViewDidStartLoad() override;
    void webViewDidFinishLoad() override;
    void webViewDidFailLoad() override;

private:
    void login();
    void loginSuccess();
};
