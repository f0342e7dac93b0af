#include "WebPages/Bridge/CommonJSWebView.h"
#include "MainView/AppStoreUtil.h"
#include "MainView/MainViewController.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "UIHelpper/Ways.h"
#include "platform/NotificationCenter.h"

static void holdPlayersForPage()
{
    NotificationCenter::post("VODVIEW_ROTATE_NOTIFICATION", 1);
    NotificationCenter::post("enter_fake_background");
}

CommonJSWebView::CommonJSWebView(QObject *parent) : WebView(parent), BridgeHost(static_cast<WebView *>(this))
{
    NotificationCenter::observe(this, "turnOnUpload", [this](const Notification &) { loginSuccess(); });
}

QVariant CommonJSWebView::processFunctionFromJS(const QString &name, const QVariantList &args, Error *error)
{
    if (isFunction(name, "login")) {
        login();
        return {};
    }
    if (const auto result = processSharedFunction(name, args))
        return *result;
    if (isFunction(name, "getIap")) {
        if (args.isEmpty())
            return {};
        if (const auto wanted = objectArgument(args)) {
            holdPlayersForPage();
            getIap(*wanted);
        }
    }
    if (!commonJSWebViewDelegate || (isFunction(name, "showShareMenus") && !mayOpen()))     // it opens them at once
        return {};
    return commonJSWebViewDelegate->processJSFromMethod(name, args, error);
}

void CommonJSWebView::login()
{
    m_userFunction = webViewDelegate.successCallback();
    if (hasTicketObject())
        loginSuccess();
    else
        Ways::openLogin(loginPageOrientation == 1 ? 0 : 2, false);
}

void CommonJSWebView::loginSuccess()
{
    answerWithUserInfo(m_userFunction);
}

void CommonJSWebView::showInAppAppStoreWithUrl(const QString &url)
{
    if (commonJSWebViewDelegate)                        // what lies over the player makes way
        commonJSWebViewDelegate->processJSFromMethod("finish", {}, nullptr);
    holdPlayersForPage();
    const auto hold = std::make_shared<Holds::Hold>(OrvoPlayerUtils::players().hold(Holds::PageOver));
    AppStoreUtil::shareInstance().openInAppAppStoreWithUrl(url, MainViewController::singleton()->frontPresenter(), [hold] {
        hold->reset();
        NotificationCenter::post("exit_fake_background");
    });
}

void CommonJSWebView::webViewDidStartLoad()
{
    if (commonJSWebViewDelegate)
        commonJSWebViewDelegate->webViewDidStartLoad();
}

void CommonJSWebView::webViewDidFinishLoad()
{
    if (commonJSWebViewDelegate)
        commonJSWebViewDelegate->webViewDidFinishLoad();
}

void CommonJSWebView::webViewDidFailLoad()
{
    if (commonJSWebViewDelegate)
        commonJSWebViewDelegate->webViewDidFailLoad();
}

#include "moc_CommonJSWebView.cpp"
