#include "WebPages/Pages/ActivityWebView.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "WebPages/Share/ShareView.h"
#include "platform/NotificationCenter.h"

ActivityWebView::ActivityWebView(QObject *parent) : BottomPanel(parent)
{
    webView->commonJSWebViewDelegate = this;
    webView->scalesPageToFit = true;
}

void ActivityWebView::startLoadWithUrl(const QString &url)
{
    showAnimation();
    if (!url.isEmpty())
        webView->loadRequest(url);
}

void ActivityWebView::clickBack()
{
    if (isLeaving)
        return;
    webView->removeFromSuperview();
    dismissAnimation();
    OrvoStatisticsConn::comeBackFromPage("56");
}

QVariant ActivityWebView::processJSFromMethod(const QString &name, const QVariantList &args, Error *)
{
    if (isFunction(name, "finish") || isFunction(name, "getIap")) {
        clickBack();
    } else if (const auto shared = textArguments(args, 3); shared && isFunction(name, "showShareMenus")) {
        ShareView::showVerticalShareView("", shared->at(0), shared->at(2), shared->at(1), "");
    } else if (const auto video = objectArgument(args); video && isFunction(name, "changeVideo")) {
        NotificationCenter::post("WEBVIEW_CHANGEVIDEO_NOTIFICATION", *video);
        clickBack();
    }
    return {};
}

#include "moc_ActivityWebView.cpp"
