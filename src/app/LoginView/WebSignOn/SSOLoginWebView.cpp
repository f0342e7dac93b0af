#include "LoginView/WebSignOn/SSOLoginWebView.h"
#include "platform/RunLoop.h"

SSOLoginWebView::SSOLoginWebView(LoginViewClickDelegate *delegate)
    : LoginBaseView(delegate),
      m_signOn([this](const QString &failure) { failure.isEmpty() ? sendEvent(LoginViewClickDelegate::Close) : showErrorMsg(failure); })
{
    webivew->delegate = this;
    webivew->scalesPageToFit = true;
}

bool SSOLoginWebView::webViewShouldStartLoadWithRequest(const QString &url)
{
    m_signOn.catchRedirect(url);
    return true;
}

void SSOLoginWebView::webViewDidStartLoad()
{
    DelayedCalls::cancel(this, "stopIndicator");
    isIndicatorTurning = true;
}

void SSOLoginWebView::webViewDidFinishLoad()
{
    webivew->evaluate("document.getElementsByTagName('body')[0].style.textAlign = 'center';");
    DelayedCalls::after(0.5, this, "stopIndicator", [this] { isIndicatorTurning = false; });
}

void SSOLoginWebView::webViewDidFailLoad()
{
    DelayedCalls::after(0.8, this, "stopIndicator", [this] { isIndicatorTurning = false; });
}

#include "moc_SSOLoginWebView.cpp"
