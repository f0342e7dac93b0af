#pragma once
#include "UIHelpper/Pages/BaseViewController.h"
#include "WebPages/Engine/WebView.h"

// A plain web page, without the bridge, over a bar to go back, go forward and reload.
class RedirectViewController : public BaseViewController, public UIWebViewDelegate
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(WebView, webView)                              // the buttons follow its history
    SHOWS(RedirectViewController, bool, isLoadingIconTurning)
    SHOWS(RedirectViewController, bool, isLoadingLabelShown)
    SHOWS(RedirectViewController, bool, isImageViewShown, true)         // in the page's place until one has loaded
    SHOWS(RedirectViewController, bool, hasDarkToolBar)
public:
    explicit RedirectViewController(QObject *parent = nullptr);
    void setRedirectUrl(const QString &url, bool shouldClearCache = false);     // before it shows
    void clearCache() { emit webView->clearCache(); }   // no new one is kept, as by every web view
    void getHtmlSource(std::function<void(const QString &html)> answered);
    Q_INVOKABLE void toolBarAction(int tag);            // 1 back, 2 forward, 3 reload

    void viewDidLoad() override;
    void viewDidAppear(bool) override { standUpright(); }
    bool webViewShouldStartLoadWithRequest(const QString &url) override;
    void webViewDidStartLoad() override;
    void webViewDidFinishLoad() override;
    void webViewDidFailLoad() override;
private:
    void orientationChanged();
    void standUpright();
    QString m_urlRequest;
};
