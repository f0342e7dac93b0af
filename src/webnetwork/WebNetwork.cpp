#include <QtWebEngineCore/QWebEngineUrlRequestInterceptor>
#include <QtWebEngineQuick/QQuickWebEngineProfile>

namespace {
class Barrier : public QWebEngineUrlRequestInterceptor
{
public:
    using QWebEngineUrlRequestInterceptor::QWebEngineUrlRequestInterceptor;
    void interceptRequest(QWebEngineUrlRequestInfo &request) override { request.block(true); }
};
}

// Of all pages with that profile, those that are open, too.
extern "C" Q_DECL_EXPORT void switchWebNetwork(QObject *profile, bool isOn)
{
    static Barrier barrier;
    if (auto *const web = qobject_cast<QQuickWebEngineProfile *>(profile))
        web->setUrlRequestInterceptor(isOn ? nullptr : &barrier);
}
