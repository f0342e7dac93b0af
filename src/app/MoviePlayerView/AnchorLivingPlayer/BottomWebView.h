#pragma once
#include "MoviePlayerView/Widgets/Pages/CommentViewControllerDelegate.h"
#include "MoviePlayerView/Widgets/Pages/PageDrag.h"
#include "WebPages/Bridge/CommonJSWebView.h"

// The room's own web page under its picture. It may switch the room, give votes and share; the viewer drags the page away by it.
class BottomWebView : public QObject, public CommonJSWebViewDelegatge
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(CommonJSWebView, webView)
    OWNS(PageDrag, pageDrag)
public:
    explicit BottomWebView(QObject *parent = nullptr);
    Weak<CommentViewControllerDelegate> delegate;

    void setParams(const QVariantMap &parameters);      // loads their "hUrl"
    void loadUrl() { webView->loadAgain(); }
    void removeFromSuperview();                         // the page is being left; its looks stay until it has gone

    QVariant processJSFromMethod(const QString &name, const QVariantList &args, Error *error) override;
    void webViewDidFailLoad() override;

private:
    QUrl m_roomPage;
};
