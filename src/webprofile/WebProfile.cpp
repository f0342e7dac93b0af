#include <QtWebEngineCore/QWebEngineCookieStore>
#include <QtWebEngineQuick/QQuickWebEngineProfile>

// What QML can't do for pages that are open.
extern "C" Q_DECL_EXPORT void forgetCookies(QObject *profile)
{
    qobject_cast<QQuickWebEngineProfile *>(profile)->cookieStore()->deleteAllCookies();
}
