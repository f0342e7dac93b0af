#include <QtWebEngineCore/QWebEngineCookieStore>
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

// What QML can't do for pages that are open. Each takes their `WebEngineProfile`.

static QQuickWebEngineProfile &web(QObject *profile) { return *qobject_cast<QQuickWebEngineProfile *>(profile); }

extern "C" Q_DECL_EXPORT void closeNetwork(QObject *profile)
{
    static Barrier barrier;
    web(profile).setUrlRequestInterceptor(&barrier);
}

extern "C" Q_DECL_EXPORT void openNetwork(QObject *profile) { web(profile).setUrlRequestInterceptor(nullptr); }

extern "C" Q_DECL_EXPORT void forgetCookies(QObject *profile) { web(profile).cookieStore()->deleteAllCookies(); }
