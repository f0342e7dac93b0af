#include "LoginView/WebSignOn/SSOLoginWebView.h"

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
    m_indicatorStop.cancel();
    isIndicatorTurning = true;
}

void SSOLoginWebView::webViewDidFinishLoad()
{
    webivew->evaluate("document.getElementsByTagName('body')[0].style.textAlign = 'center';");
    m_indicatorStop(500, [this] { isIndicatorTurning = false; });
}

#include "moc_SSOLoginWebView.cpp"
