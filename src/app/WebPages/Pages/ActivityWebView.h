#pragma once
#include "PlayerState/OrvoPlayerUtils.h"
#include "UIHelpper/Alerts/BottomPanel.h"
#include "WebPages/Bridge/CommonJSWebView.h"

// An activity's page in a sheet that rises to under the playing picture. Once started it belongs to the window and goes
// when it is closed: whoever keeps it holds a QPointer.
class ActivityWebView : public BottomPanel, public CommonJSWebViewDelegatge
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(CommonJSWebView, webView)
public:
    explicit ActivityWebView(QObject *parent = nullptr);
    void startLoadWithUrl(const QString &url);
    void loadUrl() { webView->loadAgain(); }
    void clickBack();
    void cancel() override { clickBack(); }

    QVariant processJSFromMethod(const QString &name, const QVariantList &args, Error *error) override;

private:
    const Holds::Hold m_rotateLock = OrvoPlayerUtils::turning().hold(Holds::PageOver);
};
