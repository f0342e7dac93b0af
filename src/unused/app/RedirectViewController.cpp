/*
 * Shows one web page from a given address and keeps the loading signs in step with it. The
 * address, and the wish to clear the cache, are given before viewDidLoad, because that is where
 * loading starts. From then on the web view reports through the delegate methods: one decides
 * whether an address may load, the others switch the spinner, the label and the placeholder image.
 * They share one delayed call, "stopIcon", which lets the spinner turn a little longer than the
 * load.
 */
#include "unused/app/RedirectViewController.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "platform/NotificationCenter.h"
#include "platform/OtherApps.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include "platform/Url.h"
#include <QRegularExpression>

RedirectViewController::RedirectViewController(QObject *parent) : BaseViewController(parent)
{
    webView->delegate = this;
    webView->scalesPageToFit = true;
}

void RedirectViewController::setRedirectUrl(const QString &url, bool shouldClearCache)
{
    m_urlRequest = url;
    if (shouldClearCache)
        clearCache();
}

void RedirectViewController::viewDidLoad()
{
    if (!m_urlRequest.isEmpty())
        webView->loadRequest(m_urlRequest);
    NotificationCenter::observe(this, orientationNotification, [this](const Notification &) { orientationChanged(); });
}

void RedirectViewController::orientationChanged()
{
    const auto phone = Surroundings::phone().orientation();
    if (isOnDisplay && (phone == Surroundings::Portrait || phone == Surroundings::PortraitUpsideDown))
        standUpright();
}

void RedirectViewController::standUpright()
{
    // Does nothing when the root page is not a ModalStack, since the cast then gives null.
    if (auto *pages = qobject_cast<ModalStack *>(KeyWindow::shared().rootViewController.value()))
        pages->interfaceOrientation = Surroundings::Portrait;
}

void RedirectViewController::getHtmlSource(std::function<void(const QString &)> answered)
{
    webView->evaluate("document.getElementsByTagName('html')[0].innerHTML", [answered](const QVariant &html) { answered(html.toString()); });
}

void RedirectViewController::toolBarAction(int tag)
{
    if (tag == 1)
        emit webView->goBack();
    else if (tag == 2)
        emit webView->goForward();
    else if (tag == 3)
        emit webView->reload();
}

bool RedirectViewController::webViewShouldStartLoadWithRequest(const QString &url)
{
    static const QRegularExpression separators(QStringLiteral("[:?&]"));
    if (const QStringList pieces = url.split(separators); pieces.size() == 4 && pieces[0] == QLatin1String("zoderi"))
        return false;
    if (const QStringList pieces = url.split(u':'); pieces.size() == 2 && pieces[0] == QLatin1String("orvotvapp")) {
        OtherApps::open(urlFromText("http:" + pieces[1]));
        return false;
    }
    return true;
}

void RedirectViewController::webViewDidStartLoad()
{
    // A page that starts within the delay after another ended would otherwise lose its spinner to
    // the earlier page's call.
    DelayedCalls::cancel(this, "stopIcon");
    isLoadingIconTurning = true;
    isLoadingLabelShown = true;
}

void RedirectViewController::webViewDidFinishLoad()
{
    isImageViewShown = false;
    isLoadingLabelShown = false;
    // Pins the page to its present width at scale 1, so it can't be zoomed. A page without a
    // viewport element is left as it is.
    webView->evaluate(R"(for (const viewport of document.getElementsByName("viewport"))
        viewport.content = `width=${innerWidth.toFixed(6)}, initial-scale=1.0, minimum-scale=1.0, maximum-scale=1.0, user-scalable=no`)");
    DelayedCalls::after(0.5, this, "stopIcon", [this] { isLoadingIconTurning = false; });
}

void RedirectViewController::webViewDidFailLoad()
{
    // The placeholder image is not touched, so it stays up when the very first load fails.
    isLoadingLabelShown = false;
    DelayedCalls::after(0.8, this, "stopIcon", [this] { isLoadingIconTurning = false; });
}

#include "moc_RedirectViewController.cpp"
