#pragma once
#include "platform/Error.h"
#include "platform/Weak.h"
#include <QVariantList>

// The native side of a web page: what the bridge hands the page's calls, links and load events to.
class WebViewInterface : public Delegate
{
public:
    // The answer for the page; an invalid one is none. `error` may be null.
    virtual QVariant processFunctionFromJS(const QString &name, const QVariantList &args, Error *error) = 0;
    virtual bool webViewShouldStartLoadWithURL(const QString &url) = 0;
    virtual void webViewDidStartLoad() = 0;
    virtual void webViewDidFinishLoad() = 0;
    virtual void webViewDidFailLoad() = 0;
};
